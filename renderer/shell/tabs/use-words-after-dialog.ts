import { followAnsweredDialogs, isDialogOpen } from '@pages/workspace/after-dialog'
import { giveBack, isTypingAwaited, type Typed, typeOn } from '@pages/workspace/typed-ahead'
import { useEffect, useEffectEvent } from 'react'
import { useGoOnWriting, useOpenText } from './use-go-on-writing'

/** What is typed while an answered dialog stores and fades goes into the open text, or to what it has led to. */
export function useWordsAfterDialog(): void {
  const findOpenText = useOpenText()
  const goOnWriting = useGoOnWriting()
  const goOn = useEffectEvent((typed: Typed) => {
    if (isTypingAwaited()) return typeOn(typed)
    if (!findOpenText() || isDialogOpen()) return giveBack(typed)
    goOnWriting({ takesFocus: true })
    typeOn(typed)
  })
  useEffect(() => followAnsweredDialogs(typed => goOn(typed)), [])
}
