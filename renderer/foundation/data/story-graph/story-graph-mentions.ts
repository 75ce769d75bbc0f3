import { useQuery } from '@tanstack/react-query'
import { linkKeys } from '../links/link-keys'

/** Which segment mentions which concept, and how often. */
export const useStoryGraphMentions = (projectId: number) =>
  useQuery({
    queryKey: linkKeys.storyGraphMentions(projectId),
    queryFn: () => window.api.getStoryGraphMentions(projectId),
  })
