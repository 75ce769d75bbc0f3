import { APP_NAME } from '@content/product'
import { useSetupRecord } from '@pages/foundation/data/workspace/setup-record'
import { formatMediumDate } from '@pages/foundation/format/dates'
import { useTranslation } from '@pages/foundation/texts/translate'
import { AppMark } from '@pages/foundation/themes/app-mark'
import { CloudCover } from '@pages/foundation/themes/cloud-cover'
import { useIsDarkPage } from '@pages/foundation/themes/use-is-dark-page'
import type { PointerEvent } from 'react'
import './version-card.css'

export function VersionCard({ version }: { version: string }) {
  const { t } = useTranslation()
  const isDark = useIsDarkPage()
  const { name, joinedAt } = useSetupRecord().data ?? {}
  return (
    <div
      data-testid="version-card"
      className="version-card"
      onPointerMove={followPointer}
      onPointerLeave={switchLightOff}
    >
      <div className="version-card-body">
        <div className="version-card-art">
          <div className="version-card-clouds">
            <CloudCover palette={isDark ? 'rose' : 'blue'} fill />
          </div>
          <div aria-hidden="true" className="version-card-shade" />
          <div aria-hidden="true" className="version-card-foil" />
          <div aria-hidden="true" className="version-card-sparkle" />
          <p className="relative flex items-center gap-2 font-semibold">
            <AppMark className="size-5 bg-white" />
            <span aria-hidden="true">{APP_NAME}</span>
          </p>
          <div className="version-card-glass">
            <p className="font-serif font-medium text-4xl tabular-nums lining-nums">{version}</p>
            {name && <p className="truncate">{name}</p>}
          </div>
        </div>
        <p className="h-8 content-center text-center text-xs text-muted-foreground">
          {joinedAt ? t('profile.joined', { date: formatMediumDate(joinedAt) }) : null}
        </p>
        <div aria-hidden="true" className="version-card-glare" />
      </div>
    </div>
  )
}

/** Sets the style directly, so that pointer moves don't rerender. */
function followPointer({ currentTarget: card, clientX, clientY }: PointerEvent<HTMLElement>): void {
  const { left, top, width, height } = card.getBoundingClientRect()
  card.style.setProperty('--light-x', ((100 * (clientX - left)) / width).toFixed(2))
  card.style.setProperty('--light-y', ((100 * (clientY - top)) / height).toFixed(2))
  card.toggleAttribute('data-lit', true)
}

function switchLightOff({ currentTarget: card }: PointerEvent<HTMLElement>): void {
  card.style.removeProperty('--light-x')
  card.style.removeProperty('--light-y')
  card.removeAttribute('data-lit')
}
