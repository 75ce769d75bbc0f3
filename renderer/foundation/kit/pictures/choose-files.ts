/** Opens the file chooser. Its input is not in the page: a menu may close before the writer has chosen. */
export const chooseFiles = (accept: string, { multiple = false } = {}) =>
  new Promise<File[]>(resolve => {
    const field = Object.assign(document.createElement('input'), { type: 'file', accept, multiple })
    field.addEventListener('change', () => resolve([...(field.files ?? [])]))
    field.addEventListener('cancel', () => resolve([]))
    field.click()
  })
