export type EndReason = 'close' | 'done' | 'api' | 'overlay' | 'replaced'
export type Side = 'top' | 'bottom' | 'left' | 'right' | 'over'
export type Align = 'start' | 'center' | 'end'
export type TourButton = 'next' | 'previous' | 'close'

export type HookContext = {
  readonly config: TourConfig
  readonly state: TourState
  readonly waymark: Waymark
  readonly index: number | undefined
  /** Why the tour ends. */
  readonly reason?: EndReason
  /** Aborted when the step is left. */
  readonly signal?: AbortSignal
  /** What may have completed the step. */
  readonly event?: Event
  readonly cause?: 'removed'
}

/** The element is left out for a step that has none. */
export type Hook<Answer = void> = (
  element: Element | undefined,
  step: WaymarkStep,
  context: HookContext,
) => Answer

type EventTypes = string | readonly string[]

/** The events on the highlighted element that complete a step. */
export type AdvanceOn =
  | EventTypes
  | {
      readonly event: EventTypes
      readonly when?: Hook<boolean>
      /** Clicks elsewhere point the reader back to the popover. */
      readonly strict?: boolean
    }

export type ElementSource = string | Element | (() => Element | null | undefined)
export type ElementsSource =
  string | Element | readonly ElementsSource[] | (() => ElementsSource | null | undefined)

/** Options that a step may give for itself, or the configuration for all. */
type StepOptions = {
  readonly disableActiveInteraction?: boolean
  /** The whole page stays usable. */
  readonly allowPageInteraction?: boolean
  readonly advanceOn?: AdvanceOn | false
  readonly advanceOnClick?: boolean
  readonly advanceDelay?: number
  /** Milliseconds in which an element has to appear, or its step is skipped. */
  readonly waitForElement?: number
  readonly waitForRemovedElement?: number
  /** Elements that stay visible and usable beside the highlighted one. */
  readonly allowedElements?: ElementsSource
  readonly scrollIntoView?: false | Pick<ScrollIntoViewOptions, 'block' | 'inline'>
  readonly onElementReplaced?: Hook
  /** Anything but a function or "stay" goes on with the next step. */
  readonly onElementRemoved?: Hook | 'stay' | 'next'
  readonly onHighlightStarted?: Hook
  readonly onHighlighted?: Hook
  readonly onDeselected?: Hook
}

/** Options that a step's popover may give for itself, or the configuration for all. */
export type PopoverOptions = {
  readonly showProgress?: boolean
  /** May hold `{{current}}` and `{{total}}`. */
  readonly progressText?: string
  readonly showButtons?: readonly TourButton[]
  readonly disableButtons?: readonly TourButton[]
  readonly nextBtnText?: string
  readonly prevBtnText?: string
  readonly doneBtnText?: string
  readonly closeBtnLabel?: string
  /** Shown after the first press on Next while the step's action is not done; the second press goes on. */
  readonly skipHint?: string
  /** Says that the next step's element takes its time, and that Next goes on without it. */
  readonly waitHint?: string
  readonly popoverClass?: string
  readonly onPopoverRender?: (popover: PopoverDom, context: HookContext) => void
  readonly onNextClick?: Hook
  readonly onPrevClick?: Hook
  readonly onCloseClick?: Hook
}

export type StepPopover = PopoverOptions & {
  readonly title?: string
  readonly description?: string
  readonly side?: Side
  readonly align?: Align
  /** Says which action completes the step. */
  readonly instruction?: string
}

export type WaymarkStep = StepOptions & {
  /** A step without element stands in the middle of the window. */
  readonly element?: ElementSource
  readonly popover?: StepPopover
}

export type WaymarkConfig = StepOptions &
  PopoverOptions & {
    readonly steps?: readonly WaymarkStep[]
    /** Moves the stage from one element to the next over `duration` milliseconds. */
    readonly animate?: boolean
    readonly duration?: number
    readonly allowClose?: boolean
    readonly overlayClickBehavior?: 'close' | 'nextStep' | 'none' | Hook
    readonly overlayOpacity?: number
    readonly overlayColor?: string
    readonly smoothScroll?: boolean
    /** Passes over steps whose element is not there and that don't wait for it. */
    readonly skipMissingElement?: boolean
    readonly stagePadding?: number
    readonly stageRadius?: number
    readonly popoverOffset?: number
    /** Is asked to end the tour, and does so with `destroy` if it agrees. */
    readonly onDestroyStarted?: Hook
    readonly onDestroyed?: Hook
  }

type WithDefault =
  | 'animate'
  | 'duration'
  | 'allowClose'
  | 'overlayClickBehavior'
  | 'overlayOpacity'
  | 'overlayColor'
  | 'smoothScroll'
  | 'waitForElement'
  | 'stagePadding'
  | 'stageRadius'
  | 'popoverOffset'

export type TourConfig = Omit<WaymarkConfig, WithDefault> &
  Required<Pick<WaymarkConfig, WithDefault>>

export type PopoverDom = {
  readonly wrapper: HTMLElement
  readonly arrow: HTMLElement
  readonly title: HTMLElement
  readonly description: HTMLElement
  readonly instruction: HTMLElement
  readonly feedback: HTMLElement
  readonly closeButton: HTMLButtonElement
  readonly footer: HTMLElement
  readonly progress: HTMLElement
  readonly previousButton: HTMLButtonElement
  readonly nextButton: HTMLButtonElement
}

/** One for each step that is shown or awaited. Whatever is delayed acts only while its own is current. */
export type StepActivation = {
  readonly step: WaymarkStep
  readonly controller: AbortController
  /** Its element has yet to appear; the step before is still on the screen. */
  readonly isAwaited: boolean
  /** Its action is being carried out, and counts once. */
  isLatched: boolean
  /** Its action has happened; the tour moves on in a moment. */
  isDone: boolean
  /** An event is between its capture and its bubble phase. */
  isSettling: boolean
  /** The reader knows that Next goes on without the action, or without the element. */
  mayPass: boolean
  feedback?: string
  popoverPatch?: StepPopover
  recheckElement?: () => void
}

export type StageRect = Pick<DOMRect, 'x' | 'y' | 'width' | 'height'>

type Highlight = { readonly step: WaymarkStep; readonly element: Element }

export type TourState = {
  isInitialized?: boolean
  unmount?: () => void
  activeIndex?: number
  activeStep?: WaymarkStep
  activeElement?: Element
  previousStep?: WaymarkStep
  previousElement?: Element
  popover?: PopoverDom
  activation?: StepActivation
  /** The last highlight whose transition has ended. */
  finished?: Highlight
  endReason?: EndReason
  /** Had the focus before the tour took it. */
  returnFocus?: Element | null
  /** The running transition; a callback that is no longer it stops. */
  transition?: () => void
  /** Something has changed during the transition. */
  isStale?: boolean
  stage?: StageRect
  overlay?: SVGPathElement
  allowedElements?: readonly Element[]
  /** Looks for the allowed elements at once, when something depends on one that may just have come. */
  syncAllowedElements?: () => void
  lastAnnouncement?: string
  /** The last pointer event that completed a step; a double click must not complete two. */
  lastAdvance?: MouseEvent
}

export type Waymark = {
  isActive: () => boolean
  refresh: () => void
  drive: (index?: number) => void
  moveNext: () => void
  movePrevious: () => void
  moveTo: (index: number) => void
  /** Shows one element outside of the list of steps. */
  highlight: (step: WaymarkStep) => void
  /** Forgets all earlier options, the steps included. */
  setConfig: (options: WaymarkConfig) => void
  setSteps: (steps: readonly WaymarkStep[]) => void
  getConfig: () => TourConfig
  getState: () => TourState
  getActiveIndex: () => number | undefined
  getActiveStep: () => WaymarkStep | undefined
  getActiveElement: () => Element | undefined
  getPreviousStep: () => WaymarkStep | undefined
  getPreviousElement: () => Element | undefined
  isFirstStep: () => boolean
  isLastStep: () => boolean
  hasNextStep: () => boolean
  hasPreviousStep: () => boolean
  getNextStep: () => WaymarkStep | undefined
  updatePopover: (patch?: StepPopover) => void
  /** Completes the current step as if its action had happened. */
  advance: () => void
  /** Draws attention to the popover, with new settings or a line of feedback. */
  nudge: (message?: string | StepPopover) => void
  destroy: () => void
}

export type TourControls = {
  readonly pressNext: () => void
  readonly pressPrevious: () => void
  readonly pressClose: () => void
  readonly clickOverlay: () => void
  readonly nudge: (message?: string | StepPopover) => void
  /** Tells the reader who waits how to go on. */
  readonly offerToPass: () => void
}

/** What the controller and the layer that draws the tour share. */
export type WaymarkEngine = {
  config: TourConfig
  state: TourState
  readonly waymark: Waymark
  readonly tour: TourControls
  /** Events that the tour has taken for itself; none of them completes a step. */
  readonly consumed: WeakSet<Event>
}
