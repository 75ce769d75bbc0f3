import { useRouter } from '@tanstack/react-router'
import { useGoTo } from './navigation'
import { HOME_PATH } from './tabs/workspace-tab'

/** Goes home from a page that is there no more, and only from that one. */
export function useLeavePage() {
  const router = useRouter()
  const goTo = useGoTo()
  return async (isGone: (path: string) => boolean) => {
    if (isGone(router.state.location.pathname)) await goTo(HOME_PATH)
  }
}
