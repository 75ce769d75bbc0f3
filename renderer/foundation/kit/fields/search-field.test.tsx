// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, it } from 'vitest'
import { SearchField } from './search-field'

function Search() {
  const [text, setText] = useState('tide')
  return <SearchField value={text} placeholder="Search" onChange={setText} />
}

it('goes on in the field once it is cleared', () => {
  render(<Search />)
  const clear = screen.getByRole('button', { name: 'Clear' })
  clear.focus()
  fireEvent.click(clear)
  expect(clear.isConnected).toBe(false)
  expect(document.activeElement).toBe(screen.getByRole('textbox', { name: 'Search' }))
})
