/*
 * Checks which pages null flags offer, and that stored flags change the modules they name while
 * the unnamed map stays.
 */
import { expect, test } from 'vitest'
import { translate } from '../texts/translate'
import { projectNavigationItems } from './project-pages'

test.each([
  [null, ['dashboard', 'outline', 'gallery', 'chronology', 'map']],
  ['{"timeline":false,"kanban":true}', ['dashboard', 'outline', 'gallery', 'map', 'kanban']],
])('a project with the modules %j offers %j', (flags, pages) => {
  expect(projectNavigationItems(flags, translate).map(({ id }) => id)).toEqual(pages)
})
