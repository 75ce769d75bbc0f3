/*
 * Shows the archive in a resizable side panel. Whether it is open and how wide it is live in two
 * shared preference atoms, so a control elsewhere can change either without a reference to the
 * panel. The panel also closes itself through the open atom when it reports that it covers the
 * page.
 */
import ArchiveIcon from '@hugeicons/core-free-icons/ArchiveIcon'
import { InspectorHeader } from '@pages/features/documents/inspector/inspector-header'
import { InspectorSidePanel } from '@pages/features/documents/inspector/inspector-side-panel'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import {
  archiveShelfOpenAtom,
  archiveShelfWidthAtom,
} from '@pages/foundation/preferences/library-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { clamp } from '@shared/utils/clamp'
import { useAtom } from 'jotai'
import { ArchiveShelfContent } from './archive-shelf-content'

/**
 * These limits go to the panel and also clamp the width read from the atom. A stored 500 is drawn
 * as 400 and a stored 200 as 256, while the atom keeps its value.
 */
const WIDTHS = { minWidth: 256, maxWidth: 400, defaultWidth: 288 }

export function ArchiveShelfPanel() {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useAtom(archiveShelfOpenAtom)
  const [width, setWidth] = useAtom(archiveShelfWidthAtom)
  const title = t('common.shared.archive')
  return (
    <InspectorSidePanel
      {...WIDTHS}
      onCoversPage={coversPage => coversPage && setOpen(false)}
      isOpen={isOpen}
      onOpenChange={setOpen}
      width={clamp(width, WIDTHS.minWidth, WIDTHS.maxWidth)}
      setWidth={setWidth}
    >
      <section
        aria-label={title}
        className="flex h-full flex-col border-s border-border bg-sidebar"
      >
        <InspectorHeader>
          <h2 className="flex items-center gap-2 px-2 font-semibold">
            <LineIcon icon={ArchiveIcon} className="text-muted-foreground" />
            {title}
          </h2>
        </InspectorHeader>
        <div className="min-h-0 flex-1 overflow-y-auto px-5 py-12">
          <ArchiveShelfContent />
        </div>
      </section>
    </InspectorSidePanel>
  )
}
