import { translate } from '@pages/foundation/texts/translate'

/** Says that a document got another name together with its other text; nothing if it kept its name. */
export const newNameNotice = (former: string | undefined, name: string | undefined) =>
  former && name && former !== name
    ? translate('versionHistory.renamed', { former, name })
    : undefined
