/*
 * Draws the separator between a saved text and the current draft as a focusable handle and
 * announces its position. The width belongs to the parent: `percent` comes in, and useDividerDrag
 * reports new widths through `onChange`. Once the handle is leaving, it is inert and slides out to
 * the right.
 */
import ArrowHorizontalIcon from '@hugeicons/core-free-icons/ArrowHorizontalIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { useTranslation } from '@pages/foundation/texts/translate'
import { motion, useIsPresent, useReducedMotion } from 'motion/react'
import { COMPARISON_MAX_PERCENT, isComparisonOpen } from './comparison-width'
import { type DividerProps, useDividerDrag } from './use-divider-drag'

const HANDLE_WIDTH_PX = 32

type Props = DividerProps & { readonly getAreaWidth: () => number }

/** The handle that draws the current draft in from the right. Render it inside `AnimatePresence`. */
export function ComparisonDivider({ getAreaWidth, ...props }: Props) {
  const { t } = useTranslation()
  const isPresent = useIsPresent()
  const isCalm = useReducedMotion()
  const { percent } = props
  // A width below the least open one is announced as hidden: at 12 percent the value is 0, though
  // the handle itself stands at 12.
  const shownPercent = isComparisonOpen(percent) ? Math.round(percent) : 0
  // A function, so that the area is measured when the exit starts. At 40 percent of 800 px the
  // handle travels 320 px, as far as the right edge.
  const outside = () => ({
    opacity: 0,
    x: isCalm ? 0 : Math.max(HANDLE_WIDTH_PX, (getAreaWidth() * percent) / 100),
  })
  return (
    <motion.div
      role="separator"
      className="history-divider"
      style={{ right: `calc(max(1rem, ${percent}%) - 1rem)` }}
      tabIndex={isPresent ? 0 : -1}
      inert={!isPresent}
      title={t('versionHistory.comparisonHint')}
      aria-label={t('versionHistory.compareCurrent')}
      aria-orientation="vertical"
      aria-valuemin={0}
      aria-valuemax={COMPARISON_MAX_PERCENT}
      aria-valuenow={shownPercent}
      aria-valuetext={
        shownPercent
          ? t('versionHistory.comparisonWidth', { percent: shownPercent })
          : t('versionHistory.comparisonHidden')
      }
      variants={{ outside }}
      initial={{ opacity: 0, x: isCalm ? 0 : HANDLE_WIDTH_PX }}
      animate={{ opacity: 1, x: 0 }}
      exit="outside"
      transition={{ duration: isCalm ? 0.125 : 0.2, ease: [0.23, 1, 0.32, 1] }}
      {...useDividerDrag(props)}
    >
      <span className="history-divider-line" />
      <span className="history-divider-knob">
        <LineIcon icon={ArrowHorizontalIcon} size={14} />
      </span>
    </motion.div>
  )
}
