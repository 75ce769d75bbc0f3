/*
 * Draws one row with a switch for each feature module, in the order of `FEATURE_MODULE_IDS`. The
 * state and the changes both go through `useModuleSwitches`.
 */
import { Switch } from '@pages/foundation/kit/fields/switch'
import { useTranslation } from '@pages/foundation/texts/translate'
import { SettingRow } from '@pages/workspace/settings/setting-row'
import { settingsItemAnchorId } from '@pages/workspace/settings/settings-anchor'
import { useModuleSwitches } from '@pages/workspace/settings/use-module-switches'
import { FEATURE_MODULE_IDS } from '@shared/preferences/feature-modules'
import { DisabledGrammarRules } from './disabled-grammar-rules'

export function FeatureModuleList() {
  const { t } = useTranslation()
  // `projectId` is undefined without a loaded project, and `isDisabled` then locks the switches.
  // The Harper rule list needs the id, because its preferences belong to a project, and it shows
  // only while that module is on.
  const { projectId, flags, isDisabled, switchModule } = useModuleSwitches()
  return FEATURE_MODULE_IDS.map(id => {
    // A new module id needs three texts: `label`, `description` and `disabledDescription`.
    const label = t(`modules.items.${id}.label`)
    return (
      <div key={id} id={settingsItemAnchorId(id)} className="scroll-mt-4 pb-4">
        <SettingRow title={label} description={t(`modules.items.${id}.description`)}>
          <Switch
            aria-label={t('modules.toggleAria', { module: label })}
            checked={flags[id]}
            disabled={isDisabled}
            onCheckedChange={isOn => switchModule(id, isOn)}
          />
        </SettingRow>
        <p className="-mt-3 text-pretty pe-16 text-muted-foreground text-xs">
          {t(`modules.items.${id}.disabledDescription`)}
        </p>
        {id === 'harper' && flags.harper && projectId && (
          <DisabledGrammarRules projectId={projectId} />
        )}
      </div>
    )
  })
}
