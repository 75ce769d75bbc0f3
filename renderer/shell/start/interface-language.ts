import {
  readChosenLanguage,
  showInterfaceLanguage,
} from '@pages/foundation/texts/interface-language'
import { timedStep } from './startup-log'

/** Settles the language before anything is drawn: the writer's choice, else the system's. */
export async function settleInterfaceLanguage(): Promise<void> {
  const wanted = await timedStep(
    'Read stored language',
    () => readChosenLanguage() || window.api.getPreferredAppLocale().catch(() => 'en'),
  )
  await timedStep('Change application language', () => showInterfaceLanguage(wanted))
}
