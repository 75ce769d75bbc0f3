import { RangeInput } from '@pages/foundation/kit/fields/range-input'
import {
  selectedScaleAtom,
  selectedTextScaleAtom,
} from '@pages/foundation/preferences/interface-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useMutation } from '@tanstack/react-query'
import { useAtom } from 'jotai'
import { useEffect, useState } from 'react'
import { applyTextScale, scaleWithin, TEXT_SCALE, UI_SCALE } from './scales'
import { SettingRow } from './setting-row'
import { SettingsSection } from './settings-section'

const toPercent = (factor: number) => Math.round(factor * 100)
const fromPercent = (percent: number) => percent / 100

type ScaleRowProps = {
  readonly testId: string
  readonly title: string
  readonly description: string
  readonly ariaLabel: string
  readonly range: typeof UI_SCALE | typeof TEXT_SCALE
  readonly stored: number
  readonly onCommit: (factor: number) => void
}

function ScaleRow({
  testId,
  title,
  description,
  ariaLabel,
  range,
  stored,
  onCommit,
}: ScaleRowProps) {
  const factor = scaleWithin(stored, range)
  const [shown, setShown] = useState(factor)
  const [known, setKnown] = useState(factor)
  if (factor !== known) {
    setKnown(factor)
    setShown(factor)
  }
  return (
    <SettingsSection>
      <SettingRow title={title} description={description} testId={testId}>
        <RangeInput
          {...range}
          value={shown}
          suffix="%"
          ariaLabel={ariaLabel}
          valueToInput={toPercent}
          inputToValue={fromPercent}
          inputStep={range === TEXT_SCALE ? 5 : 1}
          onValueChange={setShown}
          onValueCommit={value => {
            const next = scaleWithin(Number(value), range)
            setShown(next)
            onCommit(next)
          }}
          className="w-64"
        />
      </SettingRow>
    </SettingsSection>
  )
}

/** The zoom of the whole window. */
export function UiScaleSetting() {
  const { t } = useTranslation()
  const [stored, store] = useAtom(selectedScaleAtom)
  const { mutate: zoom } = useMutation({
    mutationFn: (factor: number) => window.api.setAppZoom(factor),
  })
  return (
    <ScaleRow
      testId="studio-ui-scale"
      title={t('workspace.scale.title')}
      description={t('workspace.scale.description')}
      ariaLabel={t('workspace.scale.ariaLabel')}
      range={UI_SCALE}
      stored={stored}
      onCommit={factor => {
        store(factor)
        zoom(factor)
      }}
    />
  )
}

/** The size of the interface's texts alone. */
export function TextScaleSetting() {
  const { t } = useTranslation()
  const [stored, store] = useAtom(selectedTextScaleAtom)
  useEffect(() => applyTextScale(stored), [stored])
  return (
    <ScaleRow
      testId="studio-ui-text-scale"
      title={t('workspace.textScale.title')}
      description={t('workspace.textScale.description')}
      ariaLabel={t('workspace.textScale.ariaLabel')}
      range={TEXT_SCALE}
      stored={stored}
      onCommit={store}
    />
  )
}
