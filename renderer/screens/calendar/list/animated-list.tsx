/*
 * Wraps each row in a motion element under the row's own key, which lets a removed row stay until
 * its fade ends. With popLayout a leaving row drops out of the flow at once, and the others close
 * the gap meanwhile.
 */
import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { useReducedMotion } from '@pages/foundation/kit/watch/use-media-query'
import { AnimatePresence, motion } from 'motion/react'
import type { ReactElement } from 'react'

type AnimatedListProps = { readonly children: readonly ReactElement[]; readonly className?: string }

/** Rows fade in and out, and glide when the order changes. Every row needs a key. */
export function AnimatedList({ children, className }: AnimatedListProps) {
  const duration = useReducedMotion() ? 0 : 0.2
  // Glides are measured when this text changes: swapping the first two rows turns "1,2,3" into
  // "2,1,3".
  const order = children.map(row => row.key).join()
  return (
    <div
      className={mergeClassNames('relative grid grid-cols-1 gap-2', className)}
      data-focus-in-place=":scope > *"
    >
      <AnimatePresence initial={false} mode="popLayout">
        {children.map(row => (
          <motion.div
            key={row.key}
            layout="position"
            layoutDependency={order}
            initial={{ opacity: 0 }}
            animate={{ opacity: 1 }}
            exit={{ opacity: 0 }}
            transition={{ duration, ease: 'easeOut' }}
          >
            {row}
          </motion.div>
        ))}
      </AnimatePresence>
    </div>
  )
}
