// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { DetentWheel, type DetentWheelProps } from './detent-wheel'

const fruits = ['Apple', 'Banana', 'Blueberry', 'Cherry', 'Date', 'Fig', 'Grape']

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

function showWheel(initial: Partial<DetentWheelProps<string>> = {}) {
  const changes: string[] = []
  const wheel = (props: typeof initial) => (
    <DetentWheel
      label="Fruit"
      items={fruits}
      onChange={item => changes.push(item)}
      {...initial}
      {...props}
    />
  )
  const { rerender } = render(wheel({}))
  return { changes, update: (props: typeof initial) => rerender(wheel(props)) }
}

const root = () => screen.getByRole('listbox')
const selected = () => screen.getByRole('option', { selected: true }).textContent
const rest = () => act(() => void vi.advanceTimersByTime(5000))
const press = (...keys: string[]) => {
  for (const key of keys) fireEvent.keyDown(root(), { key })
}
function drag(...path: number[]) {
  fireEvent.pointerDown(root(), { clientY: 0 })
  for (const clientY of path) fireEvent.pointerMove(window, { clientY, buttons: 1 })
  fireEvent.pointerCancel(window)
}

describe('the keyboard', () => {
  it.each([
    [['ArrowDown', 'ArrowDown', 'ArrowDown'], 'Cherry'],
    [['PageDown'], 'Date'],
    [['End'], 'Fig'],
    [['b'], 'Banana'],
    [['b', 'l'], 'Blueberry'],
  ])('%j reports %s once, when the wheel rests', (keys, item) => {
    const { changes } = showWheel({ isDisabled: fruit => fruit === 'Grape' })
    press(...keys)
    expect(changes).toEqual([])
    rest()
    expect(changes).toEqual([item])
    expect(screen.getByRole('status').textContent).toBe(item)
  })

  it('jumps under reduced motion', () => {
    const calm = { matches: true, addEventListener() {}, removeEventListener() {} }
    vi.spyOn(window, 'matchMedia').mockReturnValue(calm as unknown as MediaQueryList)
    const { changes } = showWheel()
    press('ArrowDown')
    expect(changes).toEqual(['Banana'])
  })

  it('reaches the header, and wraps in a loop', () => {
    const onHeaderRest = vi.fn()
    const { changes, update } = showWheel({ header: 'None', onHeaderRest })
    press('ArrowUp')
    rest()
    expect(onHeaderRest).toHaveBeenCalledOnce()
    update({ loop: true })
    press('ArrowUp')
    rest()
    expect(changes).toEqual(['Fig'])
  })
})

describe('the pointer', () => {
  it('reports every item dragged past when asked to', () => {
    const { changes } = showWheel({ changeOn: 'tick', defaultValue: 'Apple' })
    drag(-5, -5 - 36 * 3)
    rest()
    expect(changes).toEqual(['Banana', 'Blueberry', 'Cherry'])
  })

  it('moves one item a notch, and leaves a sideways swipe to the page', () => {
    showWheel()
    expect(fireEvent.wheel(root(), { deltaX: 4 })).toBe(true)
    cleanup()
    showWheel()
    for (const _ of [1, 2]) fireEvent.wheel(root(), { deltaY: 3, deltaMode: 1 })
    rest()
    expect(selected()).toBe('Blueberry')
  })
})

describe('the value', () => {
  it('is followed without being reported back, and returned to when a change is refused', () => {
    const { changes, update } = showWheel({ value: 'Apple' })
    update({ value: 'Fig' })
    rest()
    expect([selected(), changes]).toEqual(['Fig', []])
    press('ArrowUp')
    rest()
    rest()
    expect([selected(), changes]).toEqual(['Fig', ['Date']])
  })

  it('stays centered while other items come and go, also in mid-glide', () => {
    const { changes, update } = showWheel({ defaultValue: 'Banana' })
    press('ArrowDown')
    update({ items: ['Acorn', 'Almond', ...fruits], itemSize: 48 })
    rest()
    expect(changes).toEqual(['Blueberry'])
    update({ items: ['Acorn', 'Almond'] })
    expect(selected()).toBe('Almond')
  })

  it('renders only the rows near the center, and asks for more once near the end', () => {
    const onEndReached = vi.fn()
    showWheel({ items: Array.from({ length: 5000 }, (_, index) => `Year ${index}`), onEndReached })
    press('End')
    rest()
    expect(screen.getAllByRole('option').length).toBeLessThan(30)
    expect(selected()).toBe('Year 4999')
    expect(onEndReached).toHaveBeenCalledOnce()
  })
})
