import { useTranslation } from '@pages/foundation/texts/translate'
import { useEffect, useRef } from 'react'
import { animateIntroLetters, IntroLetters } from './intro-letters'

/** The greeting, whose letters hop once, one after another. */
export function WelcomeTitle() {
  const { t } = useTranslation()
  const title = t('setup.welcome.title')
  const heading = useRef<HTMLHeadingElement>(null)

  // biome-ignore lint/correctness/useExhaustiveDependencies: another title has other letters
  useEffect(() => {
    const reducedMotion = window.matchMedia('(prefers-reduced-motion: reduce)')
    const hops =
      heading.current && !reducedMotion.matches ? animateIntroLetters(heading.current) : []
    const stop = () => {
      for (const hop of hops) hop.cancel()
    }
    reducedMotion.addEventListener('change', stop)
    return () => {
      reducedMotion.removeEventListener('change', stop)
      stop()
    }
  }, [title])

  return (
    <h1 ref={heading} aria-label={title} className="setup-title mt-5">
      <IntroLetters>{title}</IntroLetters>
    </h1>
  )
}
