import type {
  AdvanceOn,
  Hook,
  PopoverOptions,
  StepPopover,
  TourButton,
  TourConfig,
  WaymarkConfig,
  WaymarkStep,
} from './types'

export const applyConfig = (options: WaymarkConfig): TourConfig => ({
  animate: true,
  duration: 400,
  allowClose: true,
  overlayClickBehavior: 'close',
  overlayOpacity: 0.7,
  overlayColor: '#000',
  smoothScroll: false,
  waitForElement: 0,
  stagePadding: 10,
  stageRadius: 5,
  popoverOffset: 10,
  ...options,
})

type StepKey = keyof WaymarkStep & keyof TourConfig

/** The step's own value wins whenever it is there, even if it is false. */
export const stepOption = <Key extends StepKey>(config: TourConfig, step: WaymarkStep, key: Key) =>
  (step[key] === undefined ? config[key] : step[key]) as WaymarkStep[Key]

export type StepAction = {
  readonly types: readonly string[]
  readonly when?: Hook<boolean>
  readonly isStrict: boolean
  /** Comes from `advanceOnClick`, and so doesn't count while the highlight still moves. */
  readonly isImplicitClick: boolean
}

const asClick = (isClick: boolean | undefined) => (isClick ? 'click' : undefined)

function chosenAction(config: TourConfig, step: WaymarkStep): AdvanceOn | false | undefined {
  if (step.advanceOn !== undefined) return step.advanceOn
  if (step.advanceOnClick !== undefined) return asClick(step.advanceOnClick)
  return config.advanceOn === undefined ? asClick(config.advanceOnClick) : config.advanceOn
}

export function readAction(config: TourConfig, step: WaymarkStep): StepAction {
  const chosen = chosenAction(config, step) || []
  const action = typeof chosen === 'object' && 'event' in chosen ? chosen : { event: chosen }
  const isFromStep =
    step.advanceOnClick ?? (config.advanceOn === undefined && config.advanceOnClick)
  return {
    types: [action.event].flat(),
    when: action.when,
    isStrict: Boolean(action.strict),
    isImplicitClick: step.advanceOn === undefined && Boolean(isFromStep),
  }
}

/** Whether a step waits for an action of the reader. */
export const isGated = ({ advanceOn, advanceOnClick }: WaymarkStep) =>
  Boolean(advanceOn ?? advanceOnClick)

const ALL_BUTTONS: readonly TourButton[] = ['next', 'previous', 'close']

const plainTexts = (popover: StepPopover, config: PopoverOptions) => ({
  showProgress: popover.showProgress ?? config.showProgress ?? false,
  prevBtnText: popover.prevBtnText ?? (config.prevBtnText || 'Previous'),
  nextBtnText: popover.nextBtnText ?? (config.nextBtnText || 'Next'),
  closeBtnLabel: popover.closeBtnLabel ?? (config.closeBtnLabel || 'Close'),
  popoverClass: popover.popoverClass || config.popoverClass || '',
})

export const doneText = (config: PopoverOptions, popover: StepPopover = {}) =>
  popover.doneBtnText || config.doneBtnText || 'Done'

export type Place = {
  readonly index: number
  readonly total: number
  readonly hasPrevious: boolean
  readonly hasNext: boolean
}

export type PopoverSettings = ReturnType<typeof resolvePopoverOptions>

/** All settings of a popover. Without `place` it belongs to a single highlight, which has no buttons. */
export function resolvePopoverOptions(config: TourConfig, popover: StepPopover, place?: Place) {
  const texts = plainTexts(popover, config)
  if (!place) {
    const alone = { showButtons: [], disableButtons: config.disableButtons ?? [], progressText: '' }
    return { ...texts, ...alone, showProgress: false, ...popover }
  }
  const wanted = config.showButtons ?? ALL_BUTTONS
  const template = popover.progressText || config.progressText || '{{current}} of {{total}}'
  return {
    ...texts,
    nextBtnText: place.hasNext ? texts.nextBtnText : doneText(config, popover),
    showButtons: wanted.filter(button => button !== 'close' || config.allowClose),
    disableButtons: [
      ...(config.disableButtons ?? []),
      ...(place.hasPrevious ? [] : (['previous'] as const)),
    ],
    ...popover,
    progressText: template
      .replaceAll('{{current}}', String(place.index + 1))
      .replaceAll('{{total}}', String(place.total)),
  }
}
