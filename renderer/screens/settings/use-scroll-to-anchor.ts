import { useLocation } from '@tanstack/react-router'
import { useEffect } from 'react'

/** Scrolls to the item that the link named. Its section loads on demand, so it may come later. */
export function useScrollToAnchor(): void {
  const hash = useLocation({ select: location => location.hash })
  useEffect(() => {
    if (!hash) return
    const scroll = () => {
      const item = document.getElementById(hash)
      item?.scrollIntoView({ block: 'start' })
      if (item) observer.disconnect()
    }
    const observer = new MutationObserver(scroll)
    observer.observe(document.body, { childList: true, subtree: true })
    scroll()
    return () => observer.disconnect()
  }, [hash])
}
