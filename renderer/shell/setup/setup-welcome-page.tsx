/*
 * Greets the user with the theme choice and the ways into a workspace: begin a new one, restore
 * one, or reopen a former one if it is found. A former workspace replaces the checklist and takes
 * over the prominent button. Both restore buttons go through the same entry, so they share its
 * busy state, and its restore error appears at the foot of the page.
 */
import ArrowRight02Icon from '@hugeicons/core-free-icons/ArrowRight02Icon'
import { HugeiconsIcon } from '@hugeicons/react'
import { useFormerWorkspace } from '@pages/foundation/data/backups/backups'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { SetupAlert } from './setup-alert'
import { SetupThemeRow } from './setup-theme-row'
import type { WorkspaceEntry } from './use-workspace-entry'
import { WelcomeTitle } from './welcome-title'

interface SetupWelcomePageProps {
  entry: Pick<WorkspaceEntry, 'isBusy' | 'restore' | 'restoreError'>
  onContinue: () => void
}

export function SetupWelcomePage({ entry, onContinue }: SetupWelcomePageProps) {
  const { t } = useTranslation()
  // Until the lookup answers, former is undefined and the checklist shows, so it may be replaced
  // after a moment.
  const { data: former } = useFormerWorkspace()
  // The lower restore button calls restore through an arrow function with no argument; passed
  // directly, restore would receive the click event where FormerWorkspace gives a folder.
  return (
    <>
      <WelcomeTitle />
      <p className="mt-2 text-center text-base text-balance text-muted-foreground">
        {t('setup.welcome.tagline')}
      </p>
      <SetupThemeRow />
      {former ? <FormerWorkspace {...former} {...entry} /> : <Checklist />}
      <Button
        size="lg"
        variant={former ? 'outline' : 'default'}
        disabled={entry.isBusy}
        onClick={onContinue}
      >
        {t('common.shared.getStarted')}
        <HugeiconsIcon icon={ArrowRight02Icon} size={16} aria-hidden="true" />
      </Button>
      <Button
        variant="ghost"
        className="mt-2"
        focusableWhenDisabled
        disabled={entry.isBusy}
        onClick={() => entry.restore()}
      >
        {t('setup.welcome.restore')}
      </Button>
      {entry.restoreError && <SetupAlert>{entry.restoreError}</SetupAlert>}
    </>
  )
}

function Checklist() {
  const { t } = useTranslation()
  // The texts double as list keys, so they must differ from one another in every language.
  const steps = [t('setup.welcome.step1'), t('setup.welcome.step2'), t('setup.welcome.step3')]
  return (
    <div className="mt-4 mb-6 rounded-lg bg-muted px-5 pt-4 pb-5">
      <h2 className="font-semibold">{t('setup.welcome.checklistTitle')}</h2>
      <ol className="mt-2 grid gap-1.5 text-base text-muted-foreground">
        {steps.map((step, at) => (
          <li key={step} className="flex items-baseline gap-2">
            <span className="w-4 font-serif text-primary-text">{at + 1}.</span>
            {step}
          </li>
        ))}
      </ol>
    </div>
  )
}

/**
 * The folder and name come from the lookup, the rest from the entry. The entry is spread last, so
 * its fields would win over any of the same name in the lookup result.
 */
type FormerWorkspaceProps = SetupWelcomePageProps['entry'] & {
  readonly folder: string
  readonly name: string
}

/** Without its settings, the program would greet a writer of many years as a new one. */
function FormerWorkspace({ folder, name, isBusy, restore }: FormerWorkspaceProps) {
  const { t } = useTranslation()
  return (
    <div className="mt-4 mb-2 grid gap-4 rounded-lg bg-muted p-5">
      <p className="text-pretty wrap-anywhere text-muted-foreground">
        {t('setup.welcome.formerWorkspace', { folder })}
      </p>
      <Button size="lg" disabled={isBusy} onClick={() => restore(folder)}>
        {t('setup.welcome.openFormer', { name })}
      </Button>
    </div>
  )
}
