// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, it } from 'vitest'
import { Button } from '../button'
import { refuseStrayClicks } from './stray-click'

refuseStrayClicks()

function Words(props: { 'data-every-click'?: boolean }) {
  const [words, setWords] = useState(['brig', 'ketch', 'lugger'])
  const remove = (word: string) => setWords(words.filter(other => other !== word))
  return words.map(word => (
    <Button key={word} onClick={() => remove(word)} {...props}>
      {word}
    </Button>
  ))
}

const left = () => screen.queryAllByRole('button').map(({ textContent }) => textContent)
function click(element: Element, detail: number) {
  if (detail > 0) fireEvent.mouseDown(element, { detail })
  fireEvent.click(element, { detail })
}
const clickFirst = (count: number) => click(screen.getAllByRole('button')[0]!, count)

it('removes one row by a double click, and the next one by the next click or key', () => {
  render(<Words />)
  clickFirst(1)
  clickFirst(2)
  expect(left()).toEqual(['ketch', 'lugger'])
  clickFirst(1)
  clickFirst(0)
  expect(left()).toEqual([])
})

it('removes a row by each click where all of them are meant', () => {
  render(<Words data-every-click />)
  for (const count of [1, 2, 3]) clickFirst(count)
  expect(left()).toEqual([])
})

function LongList() {
  const [left, setLeft] = useState(1002)
  return <Button onClick={() => setLeft(left - 2)}>More ({left.toLocaleString()})</Button>
}

it('counts every click on a button that stays', () => {
  render(<LongList />)
  for (const count of [1, 2, 3]) clickFirst(count)
  expect(left()).toEqual(['More (996)'])
})

it('makes one thing by a double click', () => {
  const made: string[] = []
  render(
    <form onSubmit={() => made.push('tag')}>
      <Button type="submit">Create tag</Button>
      <Button data-one-click onClick={() => made.push('map')}>
        Create map
      </Button>
    </form>,
  )
  for (const button of screen.getAllByRole('button'))
    for (const count of [1, 2]) click(button, count)
  expect(made).toEqual(['tag', 'map'])
})

function Chart() {
  const [isOpen, setOpen] = useState(false)
  const name = isOpen ? 'Close the chart' : 'Open the chart'
  return (
    <button type="button" onClick={() => setOpen(!isOpen)}>
      {name}
    </button>
  )
}

it('leaves open what the first click of a double click opened', () => {
  render(<Chart />)
  for (const [count, name] of [
    [1, 'Close the chart'],
    [2, 'Close the chart'],
    [1, 'Open the chart'],
  ] as const) {
    clickFirst(count)
    expect(left()).toEqual([name])
  }
})

it('lets a double click select a word in the summary of details in a text', () => {
  render(
    <div contentEditable suppressContentEditableWarning>
      <details>
        <summary>Ideas for the harbour</summary>
      </details>
    </div>,
  )
  const summary = screen.getByText('Ideas for the harbour')
  const isAllowed = [1, 2, 3].map(detail => fireEvent.mouseDown(summary, { detail }))
  expect(isAllowed).toEqual([true, true, true])
})

function NewMap({ onDraw }: { readonly onDraw: (x: number) => void }) {
  const [isMade, setMade] = useState(false)
  if (!isMade) return <Button onClick={() => setMade(true)}>Create map</Button>
  return <div role="application" onPointerDown={({ clientX }) => onDraw(clientX)} />
}

it('draws nothing on a map that has come in place of the button', () => {
  const marks: number[] = []
  render(<NewMap onDraw={x => marks.push(x)} />)
  fireEvent.pointerDown(screen.getByRole('button'), { clientX: 10 })
  clickFirst(1)
  const map = screen.getByRole('application')
  for (const clientX of [10, 80]) fireEvent.pointerDown(map, { clientX })
  expect(marks).toEqual([80])
})
