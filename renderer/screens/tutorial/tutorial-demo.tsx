import { Button } from '@pages/foundation/kit/button'
import { useReducedMotion } from '@pages/foundation/kit/watch/use-media-query'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useIsPresent } from 'motion/react'
import { type RefObject, useEffect, useRef, useState } from 'react'
import type { TutorialPage } from './tutorial-pages'

type TutorialDemoProps = {
  readonly title: string
  readonly sources: Pick<TutorialPage, 'webm' | 'initial' | 'final'>
  /** Lets the screen pause the film before it turns the page. */
  readonly videoRef: RefObject<HTMLVideoElement | null>
}

/** A silent film that starts by itself, unless the reader wants no motion. */
export function TutorialDemo({ title, sources, videoRef }: TutorialDemoProps) {
  const { t } = useTranslation()
  const isCalm = useReducedMotion()
  const { isPlaying, isUnavailable, events, play } = usePlayback(videoRef, sources.webm, isCalm)
  const toggle = () => (isPlaying ? videoRef.current?.pause() : play())
  const replay = () => {
    if (videoRef.current) videoRef.current.currentTime = 0
    play()
  }
  const label = isPlaying ? 'tutorial.demo.pause' : 'tutorial.demo.play'
  return (
    <div data-testid="tutorial-demo" className="tutorial-demo">
      <div className="tutorial-film" data-unavailable={isUnavailable || undefined}>
        <video
          ref={videoRef}
          src={sources.webm}
          poster={isCalm ? sources.final : sources.initial}
          muted
          playsInline
          preload="auto"
          aria-label={title}
          {...events}
        />
        {isUnavailable && <img src={sources.final} alt={title} />}
      </div>
      <div className="flex items-center justify-center gap-2">
        {isUnavailable && (
          <p role="status" className="text-muted-foreground">
            {t('tutorial.demo.unavailable')}
          </p>
        )}
        <Button variant="ghost" size="sm" onClick={toggle}>
          {t(isUnavailable ? 'common.tryAgain' : label)}
        </Button>
        <Button variant="ghost" size="sm" onClick={replay}>
          {t('tutorial.demo.replay')}
        </Button>
      </div>
    </div>
  )
}

function usePlayback(
  videoRef: RefObject<HTMLVideoElement | null>,
  source: string,
  isCalm: boolean,
) {
  const isPresent = useIsPresent()
  const [isPlaying, setIsPlaying] = useState(false)
  const [isUnavailable, setIsUnavailable] = useState(false)
  const isShown = useRef(true)

  // biome-ignore lint/correctness/useExhaustiveDependencies: another film starts anew
  useEffect(() => {
    const video = videoRef.current
    // the browser may refuse to start it; then the reader has the button
    if (isPresent && !isCalm && !document.hidden) video?.play().catch(() => {})
    else video?.pause()
  }, [videoRef, source, isPresent, isCalm])

  useEffect(() => {
    const video = videoRef.current
    const pauseIfHidden = () => document.hidden && video?.pause()
    isShown.current = true
    document.addEventListener('visibilitychange', pauseIfHidden)
    return () => {
      isShown.current = false
      document.removeEventListener('visibilitychange', pauseIfHidden)
      video?.pause()
    }
  }, [videoRef])

  const play = () => {
    const video = videoRef.current
    if (!video || !isPresent || document.hidden) return
    if (isUnavailable) {
      setIsUnavailable(false)
      video.load()
    }
    if (video.ended) video.currentTime = 0
    video.play().catch(() => isShown.current && setIsUnavailable(true))
  }
  const stop = () => setIsPlaying(false)
  const fail = () => {
    setIsUnavailable(true)
    setIsPlaying(false)
  }
  const events = { onPlay: () => setIsPlaying(true), onPause: stop, onEnded: stop, onError: fail }
  return { isPlaying, isUnavailable, events, play }
}
