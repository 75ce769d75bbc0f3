import { InspectorTabs } from '@pages/features/documents/inspector/inspector-tabs'
import type { DocumentPanelState } from '@pages/features/documents/inspector/use-document-panel'
import type { SegmentRecord } from '@pages/foundation/data/documents/entity-records'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Editor } from '@tiptap/core'
import { SegmentVoicesPanel } from '../dialogue/segment-voices-panel'
import { WordUsagePanel } from '../insights/word-usage-panel'
import { SegmentDetails } from './segment-details'

type Props = {
  readonly segment: SegmentRecord
  readonly panel: DocumentPanelState
  readonly editor: Editor | null
}

/** The tabs beside a segment. Their content has a key: nothing half typed passes to the next segment. */
export function SegmentSidebar({ segment, panel, editor }: Props) {
  const { t } = useTranslation()
  return (
    <InspectorTabs
      value={panel.tab}
      onValueChange={panel.setTab}
      tabs={[
        {
          value: 'notes',
          label: t('concept.sidebar.tabs.details'),
          tutorial: 'segment-notes',
          content: <SegmentDetails key={segment.id} segment={segment} panel={panel} />,
        },
        {
          value: 'word-usage',
          label: t('concept.sidebar.tabs.wordUsage'),
          tutorial: 'segment-word-usage',
          content: editor && (
            <WordUsagePanel
              key={editor.instanceId}
              editor={editor}
              projectId={segment.project_id}
            />
          ),
        },
        {
          value: 'voices',
          label: t('concept.sidebar.tabs.voices'),
          content: (
            <SegmentVoicesPanel
              key={segment.id}
              projectId={segment.project_id}
              segmentId={segment.id}
              editor={editor}
              isReadOnly={segment.readonly === 1}
            />
          ),
        },
      ]}
    />
  )
}
