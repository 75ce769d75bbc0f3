/*
 * Shows one command list in two places, open on the page and inside a dialog, along with a dialog
 * that asks before deleting. CommandMenus holds one flag for each dialog: a button sets it to
 * true, and the dialog reports back through onOpenChange when it wants to close. No command here
 * has an action attached.
 */
import { Button } from '@pages/foundation/kit/button'
import {
  CommandMenu,
  CommandMenuDialog,
  CommandMenuEmpty,
  CommandMenuGroup,
  CommandMenuInput,
  CommandMenuItem,
  CommandMenuList,
  CommandMenuSeparator,
} from '@pages/foundation/kit/menus/command-menu'
import { KeyboardShortcut } from '@pages/foundation/kit/menus/keyboard-shortcut'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { useState } from 'react'
import { Specimen } from '../specimen'

/**
 * Takes no props and keeps no state of its own, so the copy on the page and the one in the dialog
 * are separate instances, and text typed in one does not reach the other.
 */
const Commands = () => (
  <CommandMenu label="Commands">
    <CommandMenuInput placeholder="Search commands" />
    <CommandMenuList>
      <CommandMenuEmpty>Nothing found.</CommandMenuEmpty>
      <CommandMenuGroup heading="Book">
        <CommandMenuItem>New segment</CommandMenuItem>
        <CommandMenuItem data-checked="true">Show outline</CommandMenuItem>
        <CommandMenuItem disabled>Print</CommandMenuItem>
      </CommandMenuGroup>
      <CommandMenuSeparator />
      <CommandMenuGroup heading="Window">
        <CommandMenuItem>
          New tab
          <KeyboardShortcut data-slot="command-shortcut" className="ms-auto">
            Ctrl+T
          </KeyboardShortcut>
        </CommandMenuItem>
      </CommandMenuGroup>
    </CommandMenuList>
  </CommandMenu>
)

export function CommandMenus() {
  const [isOpen, setOpen] = useState(false)
  // Confirming deletes nothing; onConfirm just lowers this flag, which closes the question.
  const [isAsking, setAsking] = useState(false)
  return (
    <Specimen name="Command menu, a question">
      <div className="popup">
        <Commands />
      </div>
      <div className="flex gap-2">
        <Button variant="outline" onClick={() => setOpen(true)}>
          Open palette
        </Button>
        <Button variant="outline" onClick={() => setAsking(true)}>
          Ask
        </Button>
      </div>
      <CommandMenuDialog open={isOpen} onOpenChange={setOpen}>
        <Commands />
      </CommandMenuDialog>
      <DeleteConfirmDialog
        open={isAsking}
        onOpenChange={setAsking}
        onConfirm={() => setAsking(false)}
        itemName="Not yet"
      />
    </Specimen>
  )
}
