import { useRouter } from '@tanstack/react-router'
import { useGoTo } from './navigation'
import { HOME_PATH } from './tabs/workspace-tab'

/** Leaves a page that is about to be deleted. Typed text is saved first, while the document still exists. */
export function useLeavePage() {
  const router = useRouter()
  const goTo = useGoTo()
  return async (isDeleted: (path: string) => boolean) => {
    if (isDeleted(router.state.location.pathname)) await goTo(HOME_PATH)
  }
}
