/*
 * Draws the main area of the miniature: a page of prose under a toolbar, and an inspector beside
 * it. The story, attributes and note are fixed English samples marked with `lang="en"`, while
 * labels such as tab names are translated. Neither component takes props or keeps state, so they
 * render the same content for every theme and leave the colours to CSS classes and variables.
 */
import Clock04Icon from '@hugeicons/core-free-icons/Clock04Icon'
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import MoreHorizontalIcon from '@hugeicons/core-free-icons/MoreHorizontalIcon'
import RedoIcon from '@hugeicons/core-free-icons/RedoIcon'
import Search01Icon from '@hugeicons/core-free-icons/Search01Icon'
import SidebarRightIcon from '@hugeicons/core-free-icons/SidebarRightIcon'
import Tick02Icon from '@hugeicons/core-free-icons/Tick02Icon'
import UndoIcon from '@hugeicons/core-free-icons/UndoIcon'
import { formatCount } from '@pages/foundation/format/numbers'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { useTranslation } from '@pages/foundation/texts/translate'
import { Fragment } from 'react'
import { PreviewIcons } from './preview-icons'
import { SAMPLE } from './sample'

/**
 * The title of the first chapter, shown in the toolbar and again as the heading. The header tabs
 * and the sidebar mark index 0 as active too, so all of them point at the same chapter even if the
 * list is reordered.
 */
const [TITLE] = SAMPLE.chapters

/**
 * The prose is there to put theme colours to use: the editor foreground, a highlight, primary text
 * with an underline, and the serif heading. The word count is the sample's fixed number, 2576, and
 * isn't counted from these paragraphs. `min-w-0` lets this flex child become narrower than its
 * content, so it can give way to the inspector.
 */
export function PreviewDocument() {
  const { t } = useTranslation()
  return (
    <div data-testid="theme-preview-document" className="min-w-0 flex-1">
      <div className="flex h-9 items-center justify-between px-2">
        <span className="flex items-center text-muted-foreground">
          <PreviewIcons icons={[UndoIcon, RedoIcon, Tick02Icon]} />
          {formatCount(SAMPLE.wordCount)}
        </span>
        <span lang="en" className="flex items-center gap-1.5 text-primary-text">
          <LineIcon icon={File02Icon} />
          {TITLE}
        </span>
        <PreviewIcons icons={[Search01Icon, Clock04Icon, MoreHorizontalIcon, SidebarRightIcon]} />
      </div>
      <div className="mx-auto max-w-2xl px-10 pt-10">
        <p className="text-muted-foreground">{t('tags.addTag')}</p>
        <div lang="en" className="grid gap-5 text-(--editor-foreground) text-lg leading-relaxed">
          <p className="font-semibold font-serif text-2xl">{TITLE}</p>
          <p>
            The sea had drawn back farther than anyone remembered, and{' '}
            <span className="bg-(--highlight)">the drowned bell tower</span> stood in the open air.{' '}
            <span className="text-primary-text underline">Maren</span> counted its windows twice.{' '}
            <em>There had never been a light in the last one.</em>
          </p>
          <p>“You could still turn round,” said Tobias. “Nobody would think less of you.”</p>
          <p>“Everybody would,” she said, “and you first of all.”</p>
          <p>
            She tied her skirt above the knee, took the lantern from his hand, and walked out over
            the shining mud towards the door.
          </p>
        </div>
      </div>
    </div>
  )
}

export function PreviewInspector() {
  const { t } = useTranslation()
  return (
    <div
      data-testid="theme-preview-inspector"
      className="secondary-sidebar-surface hidden w-80 flex-none content-start gap-4 px-4 @5xl:grid"
    >
      <div className="flex h-9 gap-4 border-border border-b text-muted-foreground *:content-center">
        <span className="border-primary border-b-2 font-semibold text-foreground">
          {t('concept.sidebar.tabs.details')}
        </span>
        <span>{t('concept.sidebar.tabs.wordUsage')}</span>
        <span>{t('concept.sidebar.tabs.voices')}</span>
      </div>
      <p className="font-semibold">{t('common.shared.attributes')}</p>
      <div lang="en" className="grid grid-cols-2 gap-2">
        {SAMPLE.attributes.map(([name, value]) => (
          <Fragment key={name}>
            <span className="text-muted-foreground">{name}</span>
            <span>{value}</span>
          </Fragment>
        ))}
      </div>
      <p className="mt-4 font-semibold">{t('common.shared.notes')}</p>
      <p lang="en" className="rounded-md bg-muted p-3">
        {SAMPLE.note}
      </p>
    </div>
  )
}
