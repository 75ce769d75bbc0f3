/*
 * Builds the popover's element tree and hands back its parts, so that callers can fill and place
 * them without searching the page. Nothing is attached to the document here, and the close button
 * is the only part that gets its text.
 */
import type { PopoverDom } from '../types'

function make<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  name: string,
  ...children: Node[]
) {
  const element = document.createElement(tag)
  element.className = `waymark-popover-${name}`
  element.append(...children)
  return element
}

function makeButton(name: string) {
  const button = make('button', name)
  // A button's default type is submit, which would send a form that happens to enclose the
  // popover.
  button.type = 'button'
  return button
}

export function buildPopover(): PopoverDom {
  const arrow = make('div', 'arrow')
  const title = make('div', 'title')
  const description = make('div', 'description')
  const instruction = make('p', 'instruction')
  const feedback = make('p', 'feedback')
  const closeButton = makeButton('close-btn')
  const progress = make('span', 'progress-text')
  const previousButton = makeButton('prev-btn')
  const nextButton = makeButton('next-btn')
  const buttons = make('span', 'navigation-btns', previousButton, nextButton)
  const footer = make('div', 'footer', progress, buttons)
  const wrapper = document.createElement('div')
  wrapper.append(closeButton, arrow, title, description, instruction, feedback, footer)
  // The ids are fixed, so the ARIA references below are only unambiguous while a single popover is
  // in the document.
  wrapper.id = 'waymark-popover-content'
  title.id = 'waymark-popover-title'
  description.id = 'waymark-popover-description'
  instruction.id = 'waymark-popover-instruction'
  closeButton.textContent = '×'
  wrapper.role = 'dialog'
  wrapper.setAttribute('aria-labelledby', title.id)
  wrapper.setAttribute('aria-describedby', `${description.id} ${instruction.id}`)
  return {
    wrapper,
    arrow,
    title,
    description,
    instruction,
    feedback,
    closeButton,
    footer,
    progress,
    previousButton,
    nextButton,
  }
}
