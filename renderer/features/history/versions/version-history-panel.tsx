import {
  type Revision,
  useDocumentHistory,
  useSetRevisionMilestone,
} from '@pages/foundation/data/history/document-history'
import { Dialog, DialogContent, DialogTitle } from '@pages/foundation/kit/popups/dialog'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { RichContentNode } from '@shared/content/rich-content'
import type { DocumentOwner } from '@shared/documents/document-owner'
import type { EditorAppearanceValues } from '@shared/preferences/editor-view-preferences'
import { useRef } from 'react'
import { HistoryMessage } from '../text/history-message'
import { HistoryTimeline } from '../timeline/history-timeline'
import { useClosingAction } from '../use-closing-action'
import { HistoryPlaybackControls } from './history-playback-controls'
import { RevisionActions } from './revision-actions'
import { RevisionStage } from './revision-stage'
import { RevisionSummary } from './revision-summary'
import { type HistoryPlayer, useHistoryPlayer } from './use-history-player'

export type VersionHistoryPanelProps = {
  readonly owner: DocumentOwner
  /** Null is the primary branch. */
  readonly branchId: number | null
  readonly title: string
  readonly appearance: EditorAppearanceValues
  /** Absent for a document that cannot be changed. Resolves to whether the text was restored. */
  readonly onRestore?: (content: RichContentNode) => Promise<boolean>
  readonly onClose: () => void
}

const NO_REVISIONS: readonly Revision[] = []

/** The open history dialog; all of its state ends with it. */
export function VersionHistoryPanel(props: VersionHistoryPanelProps) {
  const { t } = useTranslation()
  const { data: history, isError } = useDocumentHistory(props.owner, props.branchId)
  const { revisions = NO_REVISIONS, headId = null } = history ?? {}
  const player = useHistoryPlayer(revisions)
  const { index, shown, playback } = player
  const selected = revisions[index]
  const popup = useRef<HTMLDivElement>(null)
  const slider = useRef<HTMLInputElement>(null)
  const message = () => {
    if (isError)
      return <HistoryMessage role="alert">{t('versionHistory.listFailed')}</HistoryMessage>
    const isEmpty = history && !selected
    return (
      <HistoryMessage role="status">
        {t(isEmpty ? 'versionHistory.empty' : 'versionHistory.loading')}
      </HistoryMessage>
    )
  }
  return (
    <Dialog open onOpenChange={props.onClose}>
      <DialogContent
        ref={popup}
        className="history-dialog max-w-6xl"
        initialFocus={() => (revisions.length > 1 ? slider.current : popup.current)}
        onKeyDown={player.onKeyDown}
      >
        <header className="history-header flex items-start gap-4">
          <div className="grid min-w-0 flex-1 gap-1">
            <DialogTitle className="truncate text-nowrap" title={props.title}>
              {t('versionHistory.title')} · {props.title}
            </DialogTitle>
            {selected && (
              <RevisionSummary
                revision={selected}
                changes={player.isReady ? shown?.changes : undefined}
              />
            )}
          </div>
          {selected && (
            <SelectedActions
              {...props}
              revision={selected}
              isHead={selected.id === headId}
              player={player}
            />
          )}
        </header>
        {shown ? (
          <RevisionStage
            shown={shown}
            headId={headId}
            appearance={props.appearance}
            onCompare={playback.pause}
          />
        ) : (
          message()
        )}
        {selected && (
          <footer className="history-footer grid gap-3">
            <HistoryTimeline
              revisions={revisions}
              sessions={player.sessions}
              index={index}
              onIndexChange={player.select}
              onScrubStart={playback.pause}
              sliderInput={slider}
            />
            <HistoryPlaybackControls
              playing={playback.playing}
              speed={playback.speed}
              canGoBack={index > 0}
              canGoForward={index < revisions.length - 1}
              onTogglePlayback={playback.togglePlayback}
              onStep={player.step}
              onJumpSession={player.jumpSession}
              onSpeedChange={playback.setSpeed}
            />
          </footer>
        )}
      </DialogContent>
    </Dialog>
  )
}

type SelectedActionsProps = VersionHistoryPanelProps & {
  readonly revision: Revision
  readonly isHead: boolean
  readonly player: HistoryPlayer
}

function SelectedActions({
  owner,
  branchId,
  onRestore,
  onClose,
  revision,
  isHead,
  player,
}: SelectedActionsProps) {
  const { t } = useTranslation()
  const milestone = useSetRevisionMilestone(owner, branchId)
  const restoring = useClosingAction(owner, onClose)
  // until the selected save has loaded, the text on screen is another one's
  const content = player.isReady ? player.shown?.content : undefined
  return (
    <RevisionActions
      isHead={isHead}
      milestone={revision.milestone}
      canRestore={Boolean(onRestore && content) && !restoring.isRunning}
      isSettingMilestone={milestone.isPending}
      onToggleMilestone={() =>
        milestone.mutate(
          { id: revision.id, milestone: !revision.milestone },
          { onError: () => toast.error(t('versionHistory.milestoneFailed')) },
        )
      }
      onRestore={() => {
        player.playback.pause()
        if (onRestore && content) void restoring.run(() => onRestore(content))
      }}
    />
  )
}
