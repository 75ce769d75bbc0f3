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
  const [openedOn, setOpenedOn] = useState<number | null>(null)
  const isOpenHere = openedOn === page
  // whoever comes back to the page may want to see it
  if (openedOn !== null && !isOpenHere) setOpenedOn(null)
  return {
    isOpen: coversPage ? isOpenHere : isLeftOpen,
    setOpen: coversPage ? (isOpen: boolean) => setOpenedOn(isOpen ? page : null) : storeOpen,
    setCoversPage: (coversPage: boolean) => {
      setCoversPage(coversPage)
      // so may a writer who has had room for both
      setOpenedOn(null)
    },
  }
}
