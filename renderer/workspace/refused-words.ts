import { isLetter } from './keys-for-text'
import { giveBack } from './typed-ahead'
import { FIELD, isProse, LONGEST_PAUSE_MS } from './untaken-words'

/**
 * Gives words back that a field drops: one for numbers, or one that is full, as that of a colour. Whoever believes
 * that Enter has closed it writes on in there. Returns a function that ends this.
 */
export function followRefusedWords(): () => void {
  let pause: ReturnType<typeof setTimeout> | undefined
  let field: EventTarget | null = null
  let words = ''
  let isRefused = false
  /** Whether the last letter left the field as it was. On a busy machine it comes there some time after its key. */
  let isLeftOut = () => false

  const decide = () => {
    isRefused ||= isLeftOut()
    isLeftOut = () => false
  }
  const end = () => {
    clearTimeout(pause)
    decide()
    if (isRefused && isProse(words)) giveBack([words])
    field = null
    words = ''
    isRefused = false
  }
  const onKeyDown = (event: KeyboardEvent) => {
    const { key, target } = event
    decide()
    if (field && field !== target) end()
    if (!(target instanceof HTMLInputElement) || !target.matches(FIELD)) return
    if (['Enter', 'Escape', 'Tab'].includes(key)) return end()
    if (key === 'Backspace') words = words.slice(0, -1)
    // a dead key writes nothing until the next letter
    if ((!isLetter(event) && key !== ' ') || key === 'Dead') return
    field = target
    words += key
    clearTimeout(pause)
    pause = setTimeout(end, LONGEST_PAUSE_MS)
    const { value, selectionStart, selectionEnd } = target
    // a list of choices leaves out a blank before its first letter; no word is lost by that
    if (key === ' ' || selectionStart !== selectionEnd) return
    isLeftOut = () => target.value === value && !event.defaultPrevented
  }
  /** Decided before the field is left, which may trim it. Its owner has seen the letter by then. */
  const onInput = ({ target }: Event) => {
    if (target !== field) return
    const isThisLeftOut = isLeftOut
    // the next key can come first, and its letter after this
    setTimeout(() => isLeftOut === isThisLeftOut && decide())
  }

  window.addEventListener('keydown', onKeyDown, true)
  window.addEventListener('input', onInput, true)
  return () => {
    window.removeEventListener('keydown', onKeyDown, true)
    window.removeEventListener('input', onInput, true)
    end()
  }
}
