/*
 * Edits the text and look of map labels, both for the next one and for one already placed. The two
 * panels share the fields for text, font and colour, which report partial changes. For the next
 * label these go into the tool settings; for a placed label they become document edits that also
 * pass through withRoom with a measuring context. Another part of the editor can ask for the text
 * field to be focused by setting isTyping in the tool state.
 */
import { Textarea } from '@pages/foundation/kit/fields/input'
import { SwitchRow } from '@pages/foundation/kit/fields/switch-row'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type Ref, useEffect, useRef } from 'react'
import { createContext } from '../drawing/canvases'
import { withRoom } from '../drawing/text-layout'
import { useMapEditor, useToolSetting, useToolState } from '../editing/map-editor'
import type { ToolSettings } from '../editing/tool-settings'
import { TEXT_DEFAULTS } from '../state/defaults'
import { changeElements } from '../state/layer-edits'
import type { MapTextLabel } from '../state/map-state'
import { AngleSlider, FontRow, MapColorPickerRow, MapSlider, PercentSlider } from './fields'
import { DeleteSelectionButton, Hint, PanelSection } from './panel-parts'

/**
 * One small context serves the edits in this module, so none has to create a canvas of its own.
 * Measuring text does not depend on the canvas size, so one pixel is enough.
 */
const measurer = createContext({ width: 1, height: 1 })

/** The text and style of the next label. */
export function TextToolPanel() {
  const { t } = useTranslation()
  const [draft, setDraft] = useToolSetting('draftText')
  const [, setUnplacedText] = useToolSetting('unplacedText')
  const change = (patch: Partial<typeof draft>) => {
    setDraft({ ...draft, ...patch })
    // Compares with undefined and not for truthiness, so clearing the field passes the empty text
    // on too. A change of font or colour has no text and leaves the unplaced text alone.
    if (patch.text !== undefined) setUnplacedText(patch.text)
  }
  return (
    <PanelSection title={t('mapTools.tools.text')}>
      <TextFields label={draft} onChange={change} />
      <Hint>{t('mapTools.hints.text')}</Hint>
    </PanelSection>
  )
}

export function SelectedTextPanel({ label }: { readonly label: MapTextLabel }) {
  const { t } = useTranslation()
  const { document, tools } = useMapEditor()
  const isTyping = useToolState('isTyping')
  const textarea = useRef<HTMLTextAreaElement>(null)
  // isTyping is a request that is used up here: the field gets the focus, its text is selected and
  // the flag goes back to false. If it stayed true, the next request would not change the value
  // and the effect would not run again. An effect is needed because the ref is filled only after
  // the textarea is mounted.
  useEffect(() => {
    if (!isTyping) return
    textarea.current?.focus()
    textarea.current?.select()
    tools.set({ isTyping: false })
  }, [isTyping, tools])
  // The change is merged into the label as the edit finds it, and withRoom receives the state
  // before and after. Changes that leave the text's dimensions alone, such as opacity, take the
  // same path.
  const patch = (change: Partial<MapTextLabel>, gesture?: string) =>
    document.edit(
      changeElements('text', [label.id], before =>
        withRoom(measurer, before, { ...before, ...change }),
      ),
      gesture,
    )
  // The capitals switch changes only textTransform. The typed text keeps its own case, so turning
  // the switch off brings the original spelling back.
  return (
    <PanelSection title={t('mapTools.tools.text')} actions={<DeleteSelectionButton />}>
      <TextFields ref={textarea} label={label} onChange={patch} />
      <MapColorPickerRow
        label={t('mapTools.text.ringColor')}
        ariaLabel={t('mapTools.text.ringColorName')}
        value={label.strokeColorHex}
        defaultColor={TEXT_DEFAULTS.strokeColorHex}
        onChange={strokeColorHex => patch({ strokeColorHex })}
      />
      <PercentSlider
        label={t('mapTools.fields.opacity')}
        ariaLabel={t('mapTools.text.opacityName')}
        value={label.opacity}
        onChange={(opacity, gesture) => patch({ opacity }, gesture)}
      />
      <MapSlider
        label={t('common.shared.size')}
        ariaLabel={t('mapTools.text.sizeName')}
        range={[8, 160, 1]}
        value={label.fontSize}
        onChange={(fontSize, gesture) => patch({ fontSize }, gesture)}
      />
      <MapSlider
        label={t('mapTools.text.tracking')}
        ariaLabel={t('mapTools.text.trackingName')}
        range={[-4, 36, 1]}
        value={label.letterSpacing}
        onChange={(letterSpacing, gesture) => patch({ letterSpacing }, gesture)}
      />
      <MapSlider
        label={t('mapTools.text.halo')}
        ariaLabel={t('mapTools.text.haloName')}
        range={[0, 10, 0.25]}
        value={label.strokeWidth}
        onChange={(strokeWidth, gesture) => patch({ strokeWidth }, gesture)}
      />
      <AngleSlider
        label={t('mapTools.fields.rotation')}
        value={label.rotation}
        onChange={(rotation, gesture) => patch({ rotation }, gesture)}
      />
      <SwitchRow
        label={t('mapTools.text.capitals')}
        checked={label.textTransform === 'uppercase'}
        onChange={isOn => patch({ textTransform: isOn ? 'uppercase' : 'none' })}
      />
      <Hint>{t('mapTools.hints.nodes')}</Hint>
    </PanelSection>
  )
}

type TextFieldsProps = {
  readonly ref?: Ref<HTMLTextAreaElement>
  /**
   * Typed as the draft, the smaller of the two shapes, so a placed label can be passed as well.
   * The fields may therefore use only what both have in common.
   */
  readonly label: ToolSettings['draftText']
  readonly onChange: (patch: Partial<ToolSettings['draftText']>, gesture?: string) => void
}

function TextFields({ ref, label, onChange }: TextFieldsProps) {
  const { t } = useTranslation()
  const { document } = useMapEditor()
  // Keystrokes carry the fixed gesture name 'typing', and leaving the field ends the gesture, so
  // later typing does not join the earlier one. The draft panel ignores the name, as its text is
  // not a document edit.
  return (
    <>
      <Textarea
        ref={ref}
        aria-label={t('mapTools.tools.text')}
        placeholder={t('mapEditor.labels.newLabel')}
        rows={2}
        value={label.text}
        onChange={event => onChange({ text: event.target.value }, 'typing')}
        onBlur={document.endGesture}
      />
      <FontRow value={label.fontFamily} onChange={fontFamily => onChange({ fontFamily })} />
      <MapColorPickerRow
        label={t('common.shared.textColor')}
        ariaLabel={t('mapTools.text.colorName')}
        value={label.colorHex}
        defaultColor={TEXT_DEFAULTS.colorHex}
        onChange={colorHex => onChange({ colorHex })}
      />
    </>
  )
}
