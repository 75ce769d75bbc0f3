import { translate } from '@pages/foundation/texts/translate'
import { expect, test, vi } from 'vitest'
import { pageAt } from './page-at'
import { projectNavigationItems } from './rail-pages'

vi.mock('./page-table', async original => {
  const { pageList, pages } = await original<typeof import('./page-table')>()
  const built = pageList.filter(
    ({ id, moduleId }) => !moduleId && !['gallery', 'outline'].includes(id),
  )
  const optional = [
    { ...pages.dashboard, id: 'chronology', path: '/chronology', moduleId: 'timeline' },
    { ...pages.dashboard, id: 'kanban', path: '/kanban', moduleId: 'kanban' },
  ]
  return { pages, pageList: [...built, ...optional] }
})

test.each([
  [null, ['dashboard', 'chronology']],
  ['{"timeline":false,"kanban":true}', ['dashboard', 'kanban']],
])('a project with the modules %j offers %j', (flags, pages) => {
  expect(projectNavigationItems(flags, translate).map(({ id }) => id)).toEqual(pages)
})

test.each([
  ['/dashboard', 'dashboard', ''],
  ['/dashboard/more', undefined, undefined],
  ['/settings', 'settings', ''],
  ['/settings/studio', 'settings', 'studio'],
  ['/settings-old', undefined, undefined],
  ['/segments/12', 'segment', '12'],
  ['/folders/3', 'folder', '3'],
  ['/segments/twelve', undefined, undefined],
])('%s is the page %s with the parameter %j', (path, id, parameter) => {
  const found = pageAt(path)
  expect([found?.page.id, found?.parameter]).toEqual([id, parameter])
})
