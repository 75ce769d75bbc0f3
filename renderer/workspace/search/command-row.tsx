/*
 * Draws a command as a menu entry with its icon and label, known to the menu by its id, and hands
 * the whole command back when chosen.
 */
import { CommandMenuItem } from '@pages/foundation/kit/menus/command-menu'
import type { PageCommand } from './page-commands'

interface CommandRowProps {
  command: PageCommand
  onSelect: (command: PageCommand) => void
}

export const CommandRow = ({ command, onSelect }: CommandRowProps) => (
  <CommandMenuItem value={command.id} onSelect={() => onSelect(command)}>
    {command.icon}
    <span className="truncate font-semibold">{command.label}</span>
  </CommandMenuItem>
)
