import { AnimatePresence, motion, type Transition } from 'motion/react'
import type { ReactNode } from 'react'

const DISTANCE = 300

const places = {
  coming: (direction: number) => ({ x: direction * DISTANCE, opacity: 0 }),
  here: { x: 0, opacity: 1 },
  gone: (direction: number) => ({ x: -direction * DISTANCE, opacity: 0 }),
}

interface PageSlideProps {
  /** Which page is shown; another one slides in once this one has gone. */
  page: string | number
  /** Forward is 1, back is -1. */
  direction: 1 | -1
  transition: Transition
  className?: string
  children: ReactNode
}

/** The pages of a short sequence, one at a time. */
export const PageSlide = ({ page, direction, ...props }: PageSlideProps) => (
  <AnimatePresence mode="wait" initial={false} custom={direction}>
    <motion.div
      key={page}
      custom={direction}
      variants={places}
      initial="coming"
      animate="here"
      exit="gone"
      {...props}
    />
  </AnimatePresence>
)
