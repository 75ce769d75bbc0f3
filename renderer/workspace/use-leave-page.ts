import { useRouter } from '@tanstack/react-router'
import { useGoTo } from './navigation'
import { HOME_PATH } from './tabs/workspace-tab'

/** Leaves the page of what is deleted. Called before that, it saves typed text while the document still exists. */
export function useLeavePage() {
  const router = useRouter()
  const goTo = useGoTo()
  return async (isDeleted: (path: string) => boolean, next: string = HOME_PATH) => {
    if (isDeleted(router.state.location.pathname)) await goTo(next)
  }
}
