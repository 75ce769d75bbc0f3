// @vitest-environment happy-dom
import { useProjects } from '@pages/foundation/data/projects/projects'
import { createQueryClient } from '@pages/foundation/data/query-client'
import { waitForEditorSaves } from '@pages/foundation/saves/wait-for-saves'
import { QueryClientProvider } from '@tanstack/react-query'
import { fireEvent, render, screen } from '@testing-library/react'
import { Profiler } from 'react'
import { expect, it } from 'vitest'
import { ProjectNameEditor } from './project-name-editor'

function Study() {
  const project = useProjects(1).data?.projects
  return project && <ProjectNameEditor project={project} />
}

it('shows the new name all the while it is stored and read again', async () => {
  let stored = { id: 1, name: 'New Project' }
  const read = async () => ({ projects: stored })
  const updateProject = (changes: typeof stored) => {
    stored = changes
    return read()
  }
  Object.assign(window, { api: { getProjectById: read, updateProject } })
  const shown: string[] = []
  render(
    <QueryClientProvider client={createQueryClient()}>
      <Profiler
        id="study"
        onRender={() => shown.push(document.querySelector('input')?.value ?? '')}
      >
        <Study />
      </Profiler>
    </QueryClientProvider>,
  )
  const field = await screen.findByRole('textbox')
  fireEvent.change(field, { target: { value: 'The Salt Road' } })
  shown.length = 0
  fireEvent.keyDown(field, { key: 'Enter' })
  await waitForEditorSaves()
  await screen.findByTitle('The Salt Road')
  expect(new Set(shown)).toEqual(new Set(['The Salt Road']))
})
