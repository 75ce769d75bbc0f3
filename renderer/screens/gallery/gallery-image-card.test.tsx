// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { GalleryImageCard } from './gallery-image-card'

it('says so when a picture can’t be shown, and still shows the next one', () => {
  const image = { id: 1, name: 'Chart', labels: [], width: 4, height: 3, thumbnail_url: 'a.jpg' }
  const card = (url: string) => (
    <GalleryImageCard
      image={{ ...image, thumbnail_url: url } as never}
      ratio={1}
      onOpen={() => {}}
    />
  )
  const { rerender } = render(card('a.jpg'))
  // The error event is fired by hand, which puts the card into its failed state.
  fireEvent.error(screen.getByAltText('Chart'))
  screen.getByText('This image could not be loaded.')
  // A rerender keeps the card's state, so the picture has to come back because its URL differs,
  // not because the card is new.
  rerender(card('b.jpg'))
  expect(screen.getByAltText('Chart')).toHaveProperty('src', expect.stringContaining('b.jpg'))
})
