import type { PlainTextKey } from '@pages/foundation/texts/text-keys'
import type { ReactNode } from 'react'
import { FirstBooks, Organising, SegmentsAndFolders } from './pictures'

type TutorialPage = {
  readonly id: string
  readonly title: PlainTextKey
  readonly description: PlainTextKey
  readonly picture: ReactNode
}

/** One page for each thing that a writer meets in the first hour. */
export const tutorialPages: readonly TutorialPage[] = [
  {
    id: 'welcome',
    title: 'tutorial.pages.0.title',
    description: 'tutorial.pages.0.description',
    picture: <FirstBooks />,
  },
  {
    id: 'scene',
    title: 'tutorial.pages.1.title',
    description: 'tutorial.pages.1.description',
    picture: <SegmentsAndFolders />,
  },
  {
    id: 'organize',
    title: 'tutorial.pages.5.title',
    description: 'tutorial.pages.5.description',
    picture: <Organising />,
  },
]
