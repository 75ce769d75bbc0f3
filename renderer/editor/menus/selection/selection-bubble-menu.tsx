import { useEffect, useState } from 'react'
import { withoutEdgeSpaces } from '../../extensions/blocks/block-text'
import type { EditorMenuProps } from '../../host/editor-props'
import { CREATE_STEP_EVENT, CreateMenu, type CreateStep } from '../../toolbar/create-menu'
import { FormattingToolbar } from '../../toolbar/formatting-toolbar'
import { CreateStepPanel } from './create-step-panel'
import { QuickLinkMenu } from './quick-link-menu'
import { SelectionStats } from './selection-stats'
import { TextBubbleMenu } from './text-bubble-menu'

type Props = EditorMenuProps & {
  /** Whether the text or one of its menus has the focus. A fixed toolbar opens a step just before the focus returns. */
  readonly isPresent: boolean
  /** False if a fixed toolbar offers the same. The steps that it opens are still rendered here. */
  readonly showFormattingToolbar: boolean
  readonly isHeldBack: boolean
}

/** What can be done with selected words. */
export function SelectionBubbleMenu({
  isPresent,
  showFormattingToolbar,
  isHeldBack,
  ...props
}: Props) {
  const { editor, onSplitSegment } = props
  const [step, setStep] = useState<CreateStep | null>(null)
  useEffect(() => {
    const text = editor.view.dom
    const begin = (event: Event) => {
      const { doc, selection } = editor.state
      editor.commands.setTextSelection(withoutEdgeSpaces(doc, selection))
      setStep((event as CustomEvent<CreateStep>).detail)
    }
    text.addEventListener(CREATE_STEP_EVENT, begin)
    return () => text.removeEventListener(CREATE_STEP_EVENT, begin)
  }, [editor])
  useEffect(() => {
    if (!isPresent) setStep(null)
  }, [isPresent])
  const backToText = () => {
    // before the field is removed, or the focus would go to the surrounding popup
    editor.view.focus()
    setStep(null)
  }
  if (!isPresent || (!showFormattingToolbar && step === null)) return null
  return (
    <TextBubbleMenu
      // a new key, so that a step also opens after Escape has hidden the toolbar
      key={step}
      editor={editor}
      isBelow={step !== null}
      isHeldBack={isHeldBack}
      onClosed={() => setStep(null)}
    >
      {step === null ? (
        <FormattingToolbar {...props}>
          <QuickLinkMenu {...props} />
          <CreateMenu
            editor={editor}
            noteAnchorsLocked={props.noteAnchorsLocked}
            onSplitSegment={onSplitSegment}
          />
          <SelectionStats editor={editor} />
        </FormattingToolbar>
      ) : (
        <CreateStepPanel {...props} step={step} onDone={backToText} />
      )}
    </TextBubbleMenu>
  )
}
