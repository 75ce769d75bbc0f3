/**
 * With each letter React also writes a text area's `defaultValue`, its content as an element. To the browser
 * that ends what was being typed, and Ctrl+Z took back one letter at a time. React leaves a default alone
 * that is what the field holds.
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
