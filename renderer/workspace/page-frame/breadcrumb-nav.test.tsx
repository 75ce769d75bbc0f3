// @vitest-environment happy-dom
import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { BreadcrumbNav } from './breadcrumb-nav'

test('a page that is called like its folder leaves no crumb behind', () => {
  const way = (...titles: string[]) => (
    <BreadcrumbNav items={titles.map(title => ({ title, isCurrentPage: true }))} />
  )
  const crumbs = () =>
    screen.getAllByText(/./, { selector: '[title]' }).map(each => each.textContent)
  const { rerender } = render(way('Help', 'Concepts', 'Concepts'))
  rerender(way('Help', 'Maps'))
  expect(crumbs()).toEqual(['Help', 'Maps'])
})
