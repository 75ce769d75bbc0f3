/*
 * Lets the user choose a map size from presets or by typing, and creates a map of that size. The
 * typed texts are the single source: the rounded size, its validity, the chosen preset and the
 * preview are all worked out from them on each render. Presets, the two fields and the swap button
 * therefore only replace those texts. Creating stores a serialized default state, then reports the
 * new id and closes.
 */
import ArrowDataTransferHorizontalIcon from '@hugeicons/core-free-icons/ArrowDataTransferHorizontalIcon'
import { useCreateMap } from '@pages/foundation/data/maps/maps'
import {
  Accordion,
  AccordionContent,
  AccordionItem,
  AccordionTrigger,
} from '@pages/foundation/kit/accordion'
import { Badge } from '@pages/foundation/kit/badge'
import { Button } from '@pages/foundation/kit/button'
import { Captioned } from '@pages/foundation/kit/captioned'
import { NumberInput } from '@pages/foundation/kit/fields/number-input'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { reportAs } from '../document/report-map-failure'
import type { Size } from '../geometry/points'
import { Hint, IconButton } from '../panels/panel-parts'
import { defaultMapState, MAX_MAP_SIDE, MIN_MAP_SIDE } from '../state/defaults'

/**
 * The first entry is the size the dialog starts with. Each id is also part of the translation keys
 * for the label and description, so a new preset needs texts under its id.
 */
const PRESETS = [
  { id: 'spread', width: 2000, height: 1500 },
  { id: 'page', width: 1200, height: 1800 },
  { id: 'town', width: 1000, height: 1000 },
  { id: 'world', width: 2000, height: 1250 },
] as const

/**
 * Sides are kept as text while typing, so that an empty or half-written number can stay in its
 * field.
 */
type TypedSize = Readonly<Record<keyof Size, string>>

const typedOf = ({ width, height }: Size) => ({ width: String(width), height: String(height) })
/**
 * Both limits are included. NaN, from text that is no number, fails both comparisons and so counts
 * as invalid.
 */
const isValidSide = (side: number) => side >= MIN_MAP_SIDE && side <= MAX_MAP_SIDE

type Props = {
  readonly projectId: number
  readonly mapCount: number
  readonly onCreated: (mapId: number) => void
  readonly onClose: () => void
}

export function NewMapDialog({ projectId, mapCount, onCreated, onClose }: Props) {
  const { t } = useTranslation()
  const { mutateAsync, isPending } = useCreateMap(projectId)
  const [typed, setTyped] = useState(typedOf(PRESETS[0]))
  // Rounded before it is checked or stored, so a typed 1200.4 becomes 1200. The caption under the
  // preview shows the typed text instead.
  const size = { width: Math.round(Number(typed.width)), height: Math.round(Number(typed.height)) }
  const isValid = isValidSide(size.width) && isValidSide(size.height)
  // Found by size rather than remembered from a click: typing 1000 by 1000 marks the town preset
  // as chosen. Orientation counts, so 1500 by 2000 matches none and is shown as custom.
  const preset = PRESETS.find(({ width, height }) => width === size.width && height === size.height)

  const create = async () => {
    // The name is numbered from the count of maps, so with three maps the new one gets number 4.
    // Numbers are not looked up in existing names, and a name can repeat after a deletion.
    const { id } = await mutateAsync({
      name: t('mapEditor.labels.numberedMap', { number: mapCount + 1 }),
      editor_state: JSON.stringify(defaultMapState(size)),
    })
    // Reached only once the map is stored. If storing fails, the dialog stays open with its sizes,
    // and the button's `catch` reports the failure.
    toast.success(t('mapEditor.toasts.mapCreated'))
    onCreated(id)
    onClose()
  }

  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent className="max-w-lg">
        <DialogHeader>
          <DialogTitle>{t('mapTools.newMap.title')}</DialogTitle>
          <DialogDescription>{t('mapTools.newMap.help')}</DialogDescription>
        </DialogHeader>
        <figure className="mb-4 grid justify-items-center gap-1">
          <div className="grid size-36 place-items-center rounded-md border border-dashed border-border">
            <Miniature size={size} side={120} isFaint={!isValid} />
          </div>
          <figcaption className="text-xs text-muted-foreground tabular-nums">
            {`${typed.width} × ${typed.height} px`}
          </figcaption>
        </figure>
        <div className="grid grid-cols-2 gap-1">
          {PRESETS.map(each => (
            <PresetButton
              key={each.id}
              preset={each}
              isChosen={each === preset}
              onClick={() => setTyped(typedOf(each))}
            />
          ))}
        </div>
        <CustomSize typed={typed} isCustom={!preset} onChange={setTyped} />
        <DialogFooter>
          <Button variant="outline" onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button
            data-one-click
            disabled={isPending || !isValid}
            onClick={() => create().catch(reportAs('mapEditor.toasts.createMapFailed'))}
          >
            {t('mapTools.newMap.create')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

type MiniatureProps = { readonly size: Size; readonly side: number; readonly isFaint?: boolean }

function Miniature({ size: { width, height }, side, isFaint }: MiniatureProps) {
  // The longer side fills `side` and the other keeps the proportion: 2000 by 1500 in 120 gives a
  // scale of 0.06, so 120 by 90. The 1 keeps an empty or zero size from dividing by zero.
  const scale = side / Math.max(width, height, 1)
  return (
    <span
      className="rounded-xs border border-input bg-muted"
      style={{ width: width * scale, height: height * scale, opacity: isFaint ? 0.5 : 1 }}
    />
  )
}

type PresetButtonProps = {
  readonly preset: (typeof PRESETS)[number]
  readonly isChosen: boolean
  readonly onClick: () => void
}

/**
 * Holds no state: the parent decides which preset is chosen by comparing sizes, and `aria-pressed`
 * passes that on to assistive technology.
 */
function PresetButton({ preset, isChosen, onClick }: PresetButtonProps) {
  const { t } = useTranslation()
  return (
    <button type="button" aria-pressed={isChosen} className="map-row gap-3 p-2" onClick={onClick}>
      <span className="grid size-6 flex-none place-items-center">
        <Miniature size={preset} side={24} />
      </span>
      <span className="grid text-xs font-normal text-muted-foreground">
        <span className="text-sm font-semibold text-foreground">
          {t(`mapTools.newMap.presets.${preset.id}.label`)}
        </span>
        <span className="truncate">{t(`mapTools.newMap.presets.${preset.id}.description`)}</span>
        <span className="tabular-nums">{`${preset.width} × ${preset.height}`}</span>
      </span>
    </button>
  )
}

type CustomSizeProps = {
  readonly typed: TypedSize
  readonly isCustom: boolean
  readonly onChange: (typed: TypedSize) => void
}

function CustomSize({ typed, isCustom, onChange }: CustomSizeProps) {
  const { t } = useTranslation()
  // A plain function that returns elements, not a component: as a component defined here it would
  // be a new type on each render, and its input would be remounted and lose focus while typing.
  // Each change replaces one side and keeps the other's text.
  const field = (side: keyof Size, label: string) => (
    <Captioned caption={label}>
      <NumberInput
        aria-label={label}
        className="w-full"
        format
        suffix="px"
        min={MIN_MAP_SIDE}
        max={MAX_MAP_SIDE}
        value={typed[side]}
        onChange={event => onChange({ ...typed, [side]: event.target.value })}
      />
    </Captioned>
  )
  // The swap button exchanges the raw texts, so even an unfinished entry moves to the other field
  // unchanged.
  return (
    <Accordion className="mt-2">
      <AccordionItem>
        <AccordionTrigger>
          <span className="flex items-center gap-2">
            {t('mapTools.newMap.custom')}
            {isCustom && <Badge>{t('common.shared.custom')}</Badge>}
          </span>
        </AccordionTrigger>
        <AccordionContent className="grid gap-2">
          <div className="grid grid-cols-[1fr_auto_1fr] items-end gap-2">
            {field('width', t('mapTools.fields.width'))}
            <IconButton
              size="icon"
              icon={ArrowDataTransferHorizontalIcon}
              tooltip={t('mapTools.newMap.swap')}
              onClick={() => onChange({ width: typed.height, height: typed.width })}
            />
            {field('height', t('mapTools.newMap.height'))}
          </div>
          <Hint>{t('mapTools.newMap.limits', { min: MIN_MAP_SIDE, max: MAX_MAP_SIDE })}</Hint>
        </AccordionContent>
      </AccordionItem>
    </Accordion>
  )
}
