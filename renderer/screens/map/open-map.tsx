import { useMapPins } from '@pages/foundation/data/maps/maps'
import { Button } from '@pages/foundation/kit/button'
import { useEditorSavesHeld } from '@pages/foundation/saves/use-editor-saves'
import { useTranslation } from '@pages/foundation/texts/translate'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import { usePane } from '@pages/workspace/pane'
import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useMemo, useState } from 'react'
import { MapCanvas } from './canvas/map-canvas'
import { LinkRegionConceptDialog } from './dialogs/link-region-concept-dialog'
import { RegionDialog } from './dialogs/region-dialog'
import { Store, useStore } from './document/store'
import { useMapDocument } from './document/use-map-document'
import { MapEditorContext, useMapEditor, useToolState } from './editing/map-editor'
import { listenForMapKeys } from './editing/map-keys'
import type { ToolSettings } from './editing/tool-settings'
import { initialToolState } from './editing/tool-state'
import { type MapChoice, MapToolbar } from './map-toolbar'
import { MapToolDock } from './panels/map-tool-dock'
import { SidePanel } from './panels/side-panel'
import { MapPinPreview, PinContextMenu } from './pins/pin-popups'

type Props = MapChoice & { readonly settings: Store<ToolSettings>; readonly isNew: boolean }

/** One map with its toolbar and panel. Keyed by the map's id: nothing in here outlives a switch. */
export function OpenMap({ settings, isNew, ...choice }: Props) {
  const { t } = useTranslation()
  const client = useQueryClient()
  const { document, error, refetch } = useMapDocument(choice.map)
  const [own] = useState(() => ({
    tools: new Store(initialToolState(isNew ? 'brush' : 'stampSelect')),
    viewport: new Store({ width: 1, height: 1 }),
  }))
  const editor = useMemo(
    () => (document ? { ...own, document, settings, client } : null),
    [own, document, settings, client],
  )
  // What is drawn while the database is being replaced would be stored nowhere.
  const isHeld = useEditorSavesHeld()
  const hasKeys = usePane().isActive && !isHeld
  useEffect(() => (editor && hasKeys ? listenForMapKeys(editor) : undefined), [editor, hasKeys])

  return (
    <MapEditorContext value={editor}>
      <div inert={isHeld} className="flex size-full">
        <div className="flex min-w-0 flex-1 flex-col">
          <MapToolbar {...choice} document={document} />
          <div className="relative min-h-0 flex-1">
            {editor && <EditingArea isNew={isNew} />}
            {document === undefined && error && <LoadFailure error={error} onRetry={refetch} />}
            {document === null && (
              <p role="alert" className="m-auto grid h-full max-w-md items-center p-8 text-center">
                {t('mapTools.unreadable')}
              </p>
            )}
          </div>
        </div>
        {editor && <SidePanel />}
      </div>
    </MapEditorContext>
  )
}

function EditingArea({ isNew }: Pick<Props, 'isNew'>) {
  const isRegionPending = useToolState('isRegionPending')
  const offer = useToolState('pendingRelationship')
  return (
    <>
      <MapCanvas takesFocus={isNew} />
      <LoadProblems />
      <MapToolDock />
      <MapPinPreview />
      <PinContextMenu />
      {isRegionPending && <RegionDialog />}
      {offer && <LinkRegionConceptDialog offer={offer} />}
    </>
  )
}

function LoadProblems() {
  const { t } = useTranslation()
  const { document } = useMapEditor()
  const isLandLost = useStore(document, ({ storedLand }) => storedLand === 'unreadable')
  const pins = useMapPins(document.id)
  if (!isLandLost && !pins.error) return null
  return (
    <div role="alert" className="popup absolute inset-x-4 top-4 mx-auto w-fit px-3 py-2">
      {isLandLost && <p>{t('mapTools.landUnreadable')}</p>}
      {pins.error && (
        <p className="flex items-center gap-3">
          {t('mapTools.pinsUnreadable')}
          <Button variant="secondary" size="sm" onClick={() => pins.refetch()}>
            {t('common.retry')}
          </Button>
        </p>
      )}
    </div>
  )
}
