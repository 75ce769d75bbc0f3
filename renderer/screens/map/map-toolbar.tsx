import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import FileExportIcon from '@hugeicons/core-free-icons/FileExportIcon'
import { type ListedMap, useDeleteMap, useRenameMap } from '@pages/foundation/data/maps/maps'
import { warnOfAlong } from '@pages/foundation/data/removal/removal-texts'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { askToConfirm } from '@pages/foundation/kit/popups/confirm'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { Separator } from '@pages/foundation/kit/separator'
import { useTranslation } from '@pages/foundation/texts/translate'
import { InlineEditInput } from '@pages/workspace/names/inline-edit-input'
import { pages } from '@pages/workspace/pages/page-table'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import type { MapDocument } from './document/map-document'
import { dropUnsavedChanges } from './document/open-documents'
import { reportAs } from './document/report-map-failure'
import { exportMapImage } from './editing/export-map-image'
import { IconButton } from './panels/panel-parts'

export type MapChoice = {
  readonly maps: readonly ListedMap[]
  readonly map: ListedMap
  readonly onSelectMap: (mapId: number) => void
  readonly onNewMap: () => void
}

type OfDocument = { readonly document: MapDocument | null | undefined }
type OfMap = Pick<MapChoice, 'map'>

export function MapToolbar({ document, onNewMap, ...choice }: MapChoice & OfDocument) {
  const { t } = useTranslation()
  return (
    <header className="@container/topbar flex h-9 flex-none items-center gap-1 px-1.5">
      <h1 className="sr-only">{t('common.shared.cartography')}</h1>
      <MapSwitcher {...choice} />
      <MapName map={choice.map} />
      <Button variant="ghost" size="sm" className="ms-auto" onClick={onNewMap}>
        <Glyph name="plus" />
        <span className="@max-[22rem]/topbar:sr-only">{t('mapEditor.actions.newMap')}</span>
      </Button>
      <Separator orientation="vertical" lineStyle="dashed" className="my-2" />
      <ExportButton document={document} />
      <DeleteButton map={choice.map} />
    </header>
  )
}

function MapSwitcher({ maps, map, onSelectMap }: Omit<MapChoice, 'onNewMap'>) {
  const { t } = useTranslation()
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        aria-label={t('graph.mapCreate.mapName')}
        render={<Button variant="ghost" size="sm" className="gap-0.5 px-1.5" />}
      >
        <LineIcon icon={pages.map.icon} />
        <Glyph name="chevronDown" size={12} />
      </DropdownMenuTrigger>
      <DropdownMenuContent className="w-64">
        <DropdownMenuRadioGroup value={map.id} onValueChange={id => onSelectMap(id)}>
          {maps.map(({ id, name }) => (
            <DropdownMenuRadioItem key={id} value={id} closeOnClick>
              <LineIcon icon={pages.map.icon} />
              <span className="truncate">{name}</span>
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

function MapName({ map }: OfMap) {
  const { t } = useTranslation()
  const { mutateAsync: rename } = useRenameMap(map.project_id)
  return (
    <InlineEditInput
      aria-label={t('graph.mapCreate.mapName')}
      className="h-7 w-80 min-w-0 truncate rounded-sm px-1.5 font-semibold hover:bg-(--wash)"
      value={map.name}
      onSave={name => attempt(() => rename({ id: map.id, name }), t('mapTools.renameFailed'))}
    />
  )
}

function ExportButton({ document }: OfDocument) {
  const { t } = useTranslation()
  const client = useQueryClient()
  const { mutate, isPending } = useMutation({
    mutationFn: () => exportMapImage(document!, client),
    onError: reportAs('mapEditor.toasts.exportMapFailed'),
  })
  return (
    <IconButton
      icon={FileExportIcon}
      tooltip={t('mapEditor.actions.exportMap')}
      tooltipPosition="bottom"
      disabled={!document || isPending}
      focusableWhenDisabled
      onClick={() => mutate()}
    />
  )
}

function DeleteButton({ map }: OfMap) {
  const { t } = useTranslation()
  const { mutateAsync, isPending } = useDeleteMap(map.project_id)
  const remove = async () => {
    const removed = await window.api.getMapDeletion(map.id)
    const isConfirmed = await askToConfirm({
      title: t('common.shared.deleteCount', { name: map.name }),
      description: t('mapEditor.confirmDeleteMap'),
      warning: removed ? warnOfAlong(removed) : undefined,
      confirmText: t('common.delete'),
    })
    if (!isConfirmed) return
    await mutateAsync(map.id)
    dropUnsavedChanges(map.id)
  }
  return (
    <IconButton
      icon={Delete02Icon}
      tooltip={t('mapEditor.actions.deleteMap')}
      tooltipPosition="bottom"
      disabled={isPending}
      focusableWhenDisabled
      onClick={() => remove().catch(reportAs('mapEditor.toasts.deleteMapFailed'))}
    />
  )
}
