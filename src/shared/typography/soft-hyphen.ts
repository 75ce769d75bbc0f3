/** Only says where a line may break. */
export const SOFT_HYPHEN = '\u00ad'

export const stripSoftHyphens = (text: string) => text.replaceAll(SOFT_HYPHEN, '')
