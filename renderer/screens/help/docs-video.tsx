/*
 * Plays a help film with the browser's controls and pauses it when it leaves the view or the
 * window is hidden. Nothing here resumes it: that is left to the reader.
 */
import { getDocsVideoUrl } from '@pages/features/help/catalogue/docs-media'
import type { DocsVideoId } from '@pages/features/help/catalogue/docs-videos'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useEffect, useRef, useState } from 'react'

/** A short silent film. Nothing of it is fetched before the reader starts it. */
export function DocsVideo({ id }: { readonly id: DocsVideoId }) {
  const { t } = useTranslation()
  const video = useRef<HTMLVideoElement>(null)
  const [hasFailed, setHasFailed] = useState(false)
  // The video is always rendered, so its ref is set when the effect runs. React calls the returned
  // function on unmount.
  useEffect(() => pauseWhenUnseen(video.current!), [])
  return (
    <figure data-testid="documentation-video" className="help-video">
      <video
        ref={video}
        src={getDocsVideoUrl(id, 'mp4')}
        poster={getDocsVideoUrl(id, 'webp')}
        width={1024}
        height={640}
        controls
        muted
        playsInline
        preload="none"
        aria-label={t(`navigation.docsVideoLabels.${id}`)}
        onError={() => setHasFailed(true)}
      />
      {hasFailed && (
        <figcaption role="status" className="text-sm text-muted-foreground">
          {t('navigation.docsVideoUnavailable')}
        </figcaption>
      )}
    </figure>
  )
}

/** Returns a function that stops watching. */
function pauseWhenUnseen(video: HTMLVideoElement) {
  const pause = () => video.pause()
  const pauseIfHidden = () => document.hidden && pause()
  // One call may bring several entries, oldest first, so only the last tells whether the film is
  // in view now.
  const observer = new IntersectionObserver(entries => {
    if (!entries.at(-1)?.isIntersecting) pause()
  })
  observer.observe(video)
  document.addEventListener('visibilitychange', pauseIfHidden)
  // The final pause stops a film that is still playing when its element is removed.
  return () => {
    observer.disconnect()
    document.removeEventListener('visibilitychange', pauseIfHidden)
    pause()
  }
}
