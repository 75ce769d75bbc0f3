import { useState } from 'react'

/**
 * The state of a panel, which its page shares with others. Where it covers the page, it is open only if it was opened
 * on that very page, and the others don't follow.
 */
export function useYieldingPanel(
  page: number,
  isLeftOpen: boolean,
  storeOpen: (isOpen: boolean) => void,
) {
  const [coversPage, setCoversPage] = useState(false)
  const [isOpenHere, setOpenHere] = useState(false)
  const [shownPage, setShownPage] = useState(page)
  if (shownPage !== page) {
    setShownPage(page)
    setOpenHere(false)
  }
  return {
    isOpen: coversPage ? isOpenHere : isLeftOpen,
    setOpen: coversPage ? setOpenHere : storeOpen,
    setCoversPage: (coversPage: boolean) => {
      setCoversPage(coversPage)
      // the next time that there is no room, the writer may want to see the page
      setOpenHere(false)
    },
  }
}
