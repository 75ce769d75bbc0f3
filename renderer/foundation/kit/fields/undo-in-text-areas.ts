/**
 * With each letter React also sets `defaultValue` of a textarea, which ends the browser's undo step: Ctrl+Z removed
 * one letter at a time. React skips this if the default equals the value, so the getter returns that.
 * @workaround react-dom 19.3.1
 */
export function keepUndoInTextAreas(): void {
  const defaultValue = Object.getOwnPropertyDescriptor(
    HTMLTextAreaElement.prototype,
    'defaultValue',
  )
  Object.defineProperty(HTMLTextAreaElement.prototype, 'defaultValue', {
    ...defaultValue,
    get(this: HTMLTextAreaElement) {
      return this.value
    },
  })
}
