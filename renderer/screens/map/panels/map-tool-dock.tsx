import KeyboardIcon from '@hugeicons/core-free-icons/KeyboardIcon'
import RedoIcon from '@hugeicons/core-free-icons/RedoIcon'
import UndoIcon from '@hugeicons/core-free-icons/UndoIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import { KeyboardShortcut } from '@pages/foundation/kit/menus/keyboard-shortcut'
import {
  Popover,
  PopoverContent,
  PopoverTitle,
  PopoverTrigger,
} from '@pages/foundation/kit/popups/popover'
import { Separator } from '@pages/foundation/kit/separator'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useStore } from '../document/store'
import { useMapEditor, useToolState } from '../editing/map-editor'
import { toolsOf } from '../editing/map-tools'
import { selectTool } from '../editing/tool-state'
import { undo } from '../editing/undo'
import { IconButton } from './panel-parts'

export function MapToolDock() {
  const { t } = useTranslation()
  const editor = useMapEditor()
  const { document, tools } = editor
  const selectedTool = useToolState('selectedTool')
  const canUndo = useStore(document, state => state.canUndo)
  const hasRegionPoints = useToolState('regionDraftPoints').length > 0
  const hasRoadPoints = useToolState('roadDraft') !== null
  const canRedo = useStore(document, state => state.canRedo)
  const separator = <Separator orientation="vertical" className="m-1.5" />
  return (
    <div className="popup absolute inset-x-2 bottom-4 mx-auto flex w-fit flex-wrap justify-center gap-0.5 p-1">
      {toolsOf(useToolState('activeMapLayer')).map(({ tool, icon, shortcut }) => (
        <IconButton
          key={tool}
          size="icon"
          icon={icon}
          aria-label={t(`mapTools.tools.${tool}`)}
          aria-pressed={tool === selectedTool}
          className="aria-pressed:text-primary-text"
          tooltip={<WithKeys text={`${t(`mapTools.tools.${tool}`)} [${shortcut}]`} />}
          onClick={() => tools.set(selectTool(tools.get(), tool))}
        />
      ))}
      {separator}
      <IconButton
        size="icon"
        icon={UndoIcon}
        aria-label={t('mapTools.dock.undo')}
        tooltip={
          <WithKeys
            text={`${t('mapTools.dock.undo')} [⌘Z / Ctrl+Z]\n${t('mapTools.dock.undoDetail')}`}
          />
        }
        disabled={!canUndo && !hasRegionPoints && !hasRoadPoints}
        focusableWhenDisabled
        onClick={() => undo(editor)}
      />
      <IconButton
        size="icon"
        icon={RedoIcon}
        aria-label={t('mapTools.dock.redo')}
        tooltip={<WithKeys text={`${t('mapTools.dock.redo')} [⌘⇧Z / Ctrl+Y]`} />}
        disabled={!canRedo}
        focusableWhenDisabled
        onClick={document.redo}
      />
      {separator}
      <ShortcutHelp />
    </div>
  )
}

function ShortcutHelp() {
  const { t } = useTranslation()
  const title = t('mapTools.dock.shortcuts')
  return (
    <Popover>
      <PopoverTrigger render={<Button variant="ghost" size="icon" tooltip={title} />}>
        <LineIcon icon={KeyboardIcon} />
      </PopoverTrigger>
      <PopoverContent side="top" sideOffset={12} className="w-80 gap-2 p-4">
        <PopoverTitle className="font-semibold">{title}</PopoverTitle>
        {toolsOf(useToolState('activeMapLayer')).map(({ tool, icon, shortcut }) => (
          <div key={tool} className="flex items-center gap-2">
            <LineIcon icon={icon} />
            <span className="flex-1">{t(`mapTools.tools.${tool}`)}</span>
            <KeyboardShortcut>{shortcut}</KeyboardShortcut>
          </div>
        ))}
        <Separator />
        {(['pan', 'zoom', 'history', 'copy', 'pins'] as const).map(topic => (
          <p key={topic} className="text-xs leading-[1.7] text-muted-foreground">
            <b className="font-semibold text-foreground">{t(`mapTools.dock.${topic}`)}</b>{' '}
            <WithKeys text={t(`mapTools.dock.${topic}Help`)} />
          </p>
        ))}
      </PopoverContent>
    </Popover>
  )
}

/** Shows what stands in square brackets as key caps. */
const WithKeys = ({ text }: { readonly text: string }) => (
  <span className="whitespace-pre-line">
    {text
      .split(/[[\]]/)
      .map((piece, at) =>
        at % 2 ? <KeyboardShortcut key={piece}>{piece}</KeyboardShortcut> : piece,
      )}
  </span>
)
