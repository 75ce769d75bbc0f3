import { Button } from '@pages/foundation/kit/button'
import { PageSlide } from '@pages/foundation/kit/page-slide'
import { useTranslation } from '@pages/foundation/texts/translate'
import { CloudBackdrop } from '@pages/foundation/themes/cloud-backdrop'
import { MotionConfig } from 'motion/react'
import { useEffect, useRef, useState } from 'react'
import { TutorialDemo } from './tutorial-demo'
import { tutorialPages } from './tutorial-pages'
import './tutorial.css'

const slide = {
  x: { type: 'spring', stiffness: 300, damping: 30 },
  opacity: { duration: 0.2 },
} as const

/** What a writer sees once, between the first set-up and the first book. */
export function TutorialScreen({ onComplete }: { onComplete: () => void }) {
  const { t } = useTranslation()
  const [at, setAt] = useState(0)
  const [direction, setDirection] = useState<1 | -1>(1)
  const page = tutorialPages[at]!
  const isLast = at === tutorialPages.length - 1
  const video = useRef<HTMLVideoElement>(null)
  const title = useRef<HTMLHeadingElement>(null)
  // only on mount: after Next the focus stays on the button
  useEffect(() => title.current?.focus(), [])

  const move = (step: 1 | -1) => {
    video.current?.pause()
    if (step === 1 && isLast) return onComplete()
    setDirection(step)
    setAt(at + step)
  }
  return (
    <MotionConfig reducedMotion="user">
      <main
        data-testid="tutorial-screen"
        aria-labelledby="tutorial-title"
        className="relative flex h-full flex-col overflow-hidden bg-background px-8 pt-9 text-foreground"
      >
        <div data-testid="tutorial-background">
          <CloudBackdrop />
        </div>
        <div className="relative mx-auto flex min-h-0 w-full max-w-7xl flex-1 flex-col">
          <PageSlide
            page={page.id}
            direction={direction}
            transition={slide}
            className="flex min-h-0 flex-1 flex-col gap-6 overflow-y-auto py-6"
          >
            <header className="text-center">
              <h1
                ref={title}
                id="tutorial-title"
                tabIndex={-1}
                className="font-serif text-2xl font-medium tracking-tight text-balance outline-none"
              >
                {t(page.title)}
              </h1>
              <p className="mt-2 text-base text-muted-foreground">{t(page.description)}</p>
            </header>
            <TutorialDemo title={t(page.title)} sources={page} videoRef={video} />
          </PageSlide>
          <footer
            className="flex flex-none items-center gap-2 pt-2 pb-8"
            data-focus-in-place="button"
          >
            <span role="status" className="flex-1 text-muted-foreground tabular-nums">
              <span>
                {at + 1}/{tutorialPages.length}
              </span>{' '}
              <span className="sr-only">{t(page.title)}</span>
            </span>
            {at > 0 && (
              <Button variant="ghost" size="lg" onClick={() => move(-1)}>
                {t('common.previous')}
              </Button>
            )}
            <Button size="lg" onClick={() => move(1)}>
              {t(isLast ? 'common.shared.getStarted' : 'common.next')}
            </Button>
          </footer>
        </div>
      </main>
    </MotionConfig>
  )
}
