/*
 * Shows what opens above the page: a dropdown menu, a context menu, a popover, a dialog and
 * toasts. The first four are built alike, with a root that holds a trigger and its content and
 * keeps track of being open, so no state is needed here. Toasts work the other way round: they
 * have no element in this tree and are raised by a call to toast from a click handler. The items
 * carry no actions of their own, so choosing Delete or Duplicate changes nothing beyond the popup
 * itself.
 */
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import {
  ContextMenu,
  ContextMenuContent,
  ContextMenuItem,
  ContextMenuSeparator,
  ContextMenuShortcut,
  ContextMenuTrigger,
} from '@pages/foundation/kit/menus/context-menu'
import {
  DropdownMenu,
  DropdownMenuCheckboxItem,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
  DropdownMenuSwitchItem,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import {
  Dialog,
  DialogClose,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
  DialogTrigger,
} from '@pages/foundation/kit/popups/dialog'
import {
  Popover,
  PopoverContent,
  PopoverTitle,
  PopoverTrigger,
} from '@pages/foundation/kit/popups/popover'
import { toast } from '@pages/foundation/kit/popups/toast'
import { Specimen } from '../specimen'

/**
 * Triggers and DialogClose take their look through render, which lets them become the given
 * Button; a Button placed inside as a child would nest one button in another. Cancel and Delete
 * are both DialogClose, so either just closes the dialog. Switch, checkbox and radio items start
 * from default props and then keep their own state; the radio default 'Gelasio' has to match the
 * value of one of its items. The items marked inset are the ones without a glyph beside neighbours
 * that have one. Retry in the error toast has an empty handler.
 */
export const Popups = () => (
  <>
    <Specimen name="Menu">
      <DropdownMenu>
        <DropdownMenuTrigger render={<Button variant="outline" />}>Actions</DropdownMenuTrigger>
        <DropdownMenuContent className="w-60">
          <DropdownMenuItem>
            <Glyph name="search" size={16} />
            Find
          </DropdownMenuItem>
          <DropdownMenuSub>
            <DropdownMenuSubTrigger>
              <Glyph name="plus" size={16} />
              Tags
            </DropdownMenuSubTrigger>
            <DropdownMenuSubContent>
              <DropdownMenuItem>Second draft</DropdownMenuItem>
              <DropdownMenuItem>Comic</DropdownMenuItem>
            </DropdownMenuSubContent>
          </DropdownMenuSub>
          <DropdownMenuItem inset>Rename</DropdownMenuItem>
          <DropdownMenuItem inset disabled>
            Move
          </DropdownMenuItem>
          <DropdownMenuSeparator />
          <DropdownMenuSwitchItem defaultChecked>Exclude from word count</DropdownMenuSwitchItem>
          <DropdownMenuSwitchItem>Exclude from outline</DropdownMenuSwitchItem>
          <DropdownMenuCheckboxItem defaultChecked>Show tags</DropdownMenuCheckboxItem>
          <DropdownMenuSeparator />
          <DropdownMenuLabel>Text font</DropdownMenuLabel>
          <DropdownMenuRadioGroup defaultValue="Gelasio">
            <DropdownMenuRadioItem value="Nunito">Nunito</DropdownMenuRadioItem>
            <DropdownMenuRadioItem value="Gelasio">Gelasio</DropdownMenuRadioItem>
          </DropdownMenuRadioGroup>
          <DropdownMenuSeparator />
          <DropdownMenuItem variant="destructive">
            <Glyph name="cross" size={16} />
            Delete “Not yet”
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
      <ContextMenu>
        <ContextMenuTrigger className="grid h-16 place-items-center rounded-md bg-muted text-muted-foreground">
          Right-click here
        </ContextMenuTrigger>
        <ContextMenuContent>
          <ContextMenuItem>
            Duplicate<ContextMenuShortcut>Ctrl+D</ContextMenuShortcut>
          </ContextMenuItem>
          <ContextMenuSeparator />
          <ContextMenuItem variant="destructive">Delete</ContextMenuItem>
        </ContextMenuContent>
      </ContextMenu>
    </Specimen>
    <Specimen name="Popover, dialog, toasts">
      <div className="flex flex-wrap gap-2">
        <Popover>
          <PopoverTrigger render={<Button variant="outline" />}>Editor settings</PopoverTrigger>
          <PopoverContent>
            <PopoverTitle className="font-semibold">Editor settings</PopoverTitle>
            <p className="text-muted-foreground">Title font, text font, line height.</p>
          </PopoverContent>
        </Popover>
        <Dialog>
          <DialogTrigger render={<Button variant="outline" />}>Delete segment</DialogTrigger>
          <DialogContent>
            <DialogHeader>
              <DialogTitle>Delete segment</DialogTitle>
              <DialogDescription>
                Are you sure you want to delete “Not yet”? It moves to the trash, where you can
                bring it back.
              </DialogDescription>
            </DialogHeader>
            <DialogFooter>
              <DialogClose render={<Button variant="ghost" />}>Cancel</DialogClose>
              <DialogClose render={<Button variant="destructive" />}>Delete</DialogClose>
            </DialogFooter>
          </DialogContent>
        </Dialog>
        <Button variant="outline" onClick={() => toast.success('Backup created')}>
          Success
        </Button>
        <Button
          variant="outline"
          onClick={() =>
            toast.error('Could not save changes', { action: { label: 'Retry', onClick() {} } })
          }
        >
          Error
        </Button>
      </div>
    </Specimen>
  </>
)
