import { useRouter } from '@tanstack/react-router'
import { useGoTo } from './navigation'
import { HOME_PATH } from './tabs/workspace-tab'

/**
 * Goes home from a page that is about to be deleted, and only from that one. What is typed until then is still saved;
 * a deleted text takes no words.
 */
export function useLeavePage() {
  const router = useRouter()
  const goTo = useGoTo()
  return async (isDeleted: (path: string) => boolean) => {
    if (isDeleted(router.state.location.pathname)) await goTo(HOME_PATH)
  }
}
