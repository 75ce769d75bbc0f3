/*
 * Draws one saved block as a card with its name, a clipped preview, its labels, how often it is
 * used, a favourite button and a menu. The card keeps no state: editing, renaming, deleting and
 * the favourite switch hand the block to a callback of the parent, and the card changes when a new
 * block comes in. Labels are the exception, as the tag list gets the project and block ids and no
 * callback from here.
 */
import CursorTextIcon from '@hugeicons/core-free-icons/CursorTextIcon'
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import FavouriteIcon from '@hugeicons/core-free-icons/FavouriteIcon'
import MoreHorizontalIcon from '@hugeicons/core-free-icons/MoreHorizontalIcon'
import PencilEdit02Icon from '@hugeicons/core-free-icons/PencilEdit02Icon'
import { CompactTagList } from '@pages/features/tags/compact-tag-list'
import type { ProjectBlock } from '@pages/foundation/data/blocks/project-blocks'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'

/**
 * The four callbacks share one signature, so the parent can pass a state setter or an async
 * handler alike. A returned promise is ignored here, so the handler has to deal with its own
 * failures.
 */
type SavedBlockCardProps = { readonly block: ProjectBlock } & Readonly<
  Record<'onEdit' | 'onRename' | 'onDelete' | 'onFavourite', (block: ProjectBlock) => void>
>

export function SavedBlockCard({
  block,
  onEdit,
  onRename,
  onDelete,
  onFavourite,
}: SavedBlockCardProps) {
  const { t } = useTranslation()
  // The label tells what a click will do, not the present state: a favourite block gets the text
  // for removing it. The block's name goes in as the title, so that the buttons of different cards
  // can be told apart.
  const favourite = t(block.favorite ? 'music.removeFromFavourites' : 'music.addToFavourites', {
    title: block.name,
  })
  // The article is "relative" so that the title button's ::after fills the card and nothing beyond
  // it. The tag list, the favourite button and the menu trigger are "relative" too and come later
  // in the markup, which puts them above that layer; without it a click on them would open the
  // block. The preview's mask also lifts it above the layer, so it needs pointer-events-none to
  // let clicks through. break-inside-avoid keeps a card from being split between two columns of
  // the list.
  return (
    <article className="relative mb-4 flex min-h-36 break-inside-avoid flex-col rounded-lg border border-border px-3 transition-colors hover:bg-(--wash)">
      <h2 className="border-border border-b border-dashed py-2 font-semibold">
        {/* its ::after covers the card, so that a click anywhere opens the block */}
        <button
          type="button"
          title={block.name}
          className="block w-full truncate text-start after:absolute after:inset-0"
          onClick={() => onEdit(block)}
        >
          {block.name}
        </button>
      </h2>
      <div className="flex-1 py-2">
        <p className="wrap-anywhere pointer-events-none line-clamp-8 whitespace-pre-line text-muted-foreground [mask-image:linear-gradient(black_6rem,transparent_10rem)]">
          {block.preview_text}
        </p>
      </div>
      <div className="relative w-fit pb-2">
        <CompactTagList
          projectId={block.project_id}
          entityType="block"
          entityId={block.id}
          tags={block.labels}
          triggerAriaLabel={t('tags.addTag')}
        />
      </div>
      <footer className="flex items-center border-border border-t border-dashed py-1 text-muted-foreground text-xs tabular-nums">
        <span className="flex-1">{`${t('blocks.table.used')}: ${block.usage_count ?? 0}`}</span>
        <Button
          variant="ghost"
          size="iconXs"
          className="relative"
          tooltip={favourite}
          aria-pressed={block.favorite}
          onClick={() => onFavourite(block)}
        >
          <LineIcon
            icon={FavouriteIcon}
            size={14}
            className={block.favorite ? 'fill-current' : undefined}
          />
        </Button>
        <DropdownMenu>
          <DropdownMenuTrigger
            render={
              <Button
                variant="ghost"
                size="iconXs"
                className="relative -me-1.5"
                tooltip={t('common.shared.moreActions')}
                aria-label={t('common.shared.actionOn', {
                  action: t('common.shared.moreActions'),
                  name: block.name,
                })}
              />
            }
          >
            <LineIcon icon={MoreHorizontalIcon} size={14} />
          </DropdownMenuTrigger>
          <DropdownMenuContent side="top" align="end">
            <DropdownMenuItem onClick={() => onEdit(block)}>
              <LineIcon icon={PencilEdit02Icon} />
              {t('common.edit')}
            </DropdownMenuItem>
            <DropdownMenuItem onClick={() => onRename(block)}>
              <LineIcon icon={CursorTextIcon} />
              {t('blocks.rename')}
            </DropdownMenuItem>
            <DropdownMenuSeparator />
            <DropdownMenuItem variant="destructive" onClick={() => onDelete(block)}>
              <LineIcon icon={Delete02Icon} />
              {t('common.delete')}
            </DropdownMenuItem>
          </DropdownMenuContent>
        </DropdownMenu>
      </footer>
    </article>
  )
}
