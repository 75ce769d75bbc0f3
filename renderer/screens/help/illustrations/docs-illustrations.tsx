import type { ReactNode } from 'react'
import { LearningPath } from './learning-path'
import { WorkspaceOverviewIllustration } from './workspace-overview'
import { WritingFlow } from './writing-flow'

/** What the program draws in place of fenced blocks, by the name behind the fence. */
export const docsIllustrations = new Map<string, (source: string) => ReactNode>([
  ['workspace-overview', source => <WorkspaceOverviewIllustration key="" source={source} />],
  ['learning-path', () => <LearningPath key="" />],
  ['writing-flow', source => <WritingFlow key="" source={source} />],
])
