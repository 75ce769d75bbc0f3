import type { MouseEvent } from 'react'

let clickedButton = ''

/**
 * All clicks of a double click belong to the button that got the first. When "Remove" takes a row away, the
 * next row's button slides under the pointer, and would get the second.
 */
export function refuseStrayClick(buttonId: string, event: MouseEvent) {
  // a key that presses a button makes a click with a count of 0
  if (event.detail < 2) {
    clickedButton = buttonId
  } else if (clickedButton !== buttonId) {
    event.preventDefault()
    event.stopPropagation()
  }
}
