/*
 * Shows sidebar rows and the tree lines between them on two surfaces, then a short navigation
 * list. Rows works out two folder colours for each surface and passes them to Tree as first and
 * second, which gives them to the rows Part Two and Part Three. Tree nests one spine in another,
 * with treeLineStyle and the row's level both going from 0 to 1. The attributes
 * data-tree-before-active and data-tree-active are set by hand along the path to the active row,
 * so they must move with it if another row becomes active.
 */
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import Folder01Icon from '@hugeicons/core-free-icons/Folder01Icon'
import MoreHorizontalIcon from '@hugeicons/core-free-icons/MoreHorizontalIcon'
import { HugeiconsIcon } from '@hugeicons/react'
import { Button } from '@pages/foundation/kit/button'
import { treeLineStyle } from '@pages/foundation/kit/sidebar/row-geometry'
import {
  SidebarItem,
  SidebarItemActions,
  SidebarItemButton,
  SidebarItemIcon,
  SidebarItemLabel,
  SidebarItemStatus,
  SidebarItemTrailing,
} from '@pages/foundation/kit/sidebar/sidebar-item'
import { SidebarTreeChild, SidebarTreeSpine } from '@pages/foundation/kit/sidebar/sidebar-tree'
import { useThemeTokenValue } from '@pages/foundation/kit/watch/theme-changes'
import { readableSidebarColor } from '@pages/foundation/themes/page-colors'
import { held, Specimen } from '../specimen'

interface RowProps {
  name: string
  level?: number
  folder?: boolean
  /**
   * Passed on as it is. Within Tree it has already gone through readableSidebarColor, and rows
   * that are not folders leave it out.
   */
  color?: string
  active?: boolean
  /**
   * Derived from the first parameter of held, so the states allowed here follow that function
   * without a second list.
   */
  state?: Parameters<typeof held>[0]
}

/**
 * A hover has to be held on the whole item and on its button, whereas focus belongs to the button
 * alone, which is why held is spread in two places. When the condition fails, false or undefined
 * is spread, which adds no props. For the folder attribute, "|| undefined" makes React leave it
 * out; a plain false would be written as the text "false", and a selector for the bare attribute
 * would still match. A folder is also passed as expanded, so it is drawn open.
 */
const Row = ({ name, level = 0, folder, color, active, state }: RowProps) => (
  <SidebarItem
    variant={folder ? 'folder' : 'item'}
    level={level}
    color={color}
    data-sidebar-folder-row={folder || undefined}
    {...(state === 'hover' && held(state))}
  >
    <SidebarItemButton active={active} {...(state && held(state))}>
      <SidebarItemIcon expanded={folder}>
        <HugeiconsIcon icon={folder ? Folder01Icon : File02Icon} size={16} />
      </SidebarItemIcon>
      <SidebarItemLabel name={name} />
    </SidebarItemButton>
    <SidebarItemTrailing>
      {active && <SidebarItemStatus>•</SidebarItemStatus>}
      <SidebarItemActions>
        <Button variant="ghost" size="iconXs" aria-label={`More about ${name}`}>
          <HugeiconsIcon icon={MoreHorizontalIcon} size={14} />
        </Button>
      </SidebarItemActions>
    </SidebarItemTrailing>
  </SidebarItem>
)

/** Colours are what a sidebar makes of those that a writer chose. */
const Tree = ({ first, second }: { first?: string; second?: string }) => (
  <SidebarTreeSpine style={treeLineStyle(0)}>
    <SidebarTreeChild data-tree-before-active>
      <Row name="Epigraph and dedication" />
    </SidebarTreeChild>
    <SidebarTreeChild data-tree-active>
      <Row name="Part Two" folder color={first} />
      <SidebarTreeSpine style={treeLineStyle(1)}>
        <SidebarTreeChild data-tree-before-active>
          <Row name="Breakfast with the harbour master" level={1} state="hover" />
        </SidebarTreeChild>
        <SidebarTreeChild data-tree-before-active>
          <Row name="Two men, one umbrella" level={1} state="focus-visible" />
        </SidebarTreeChild>
        <SidebarTreeChild data-tree-active>
          <Row name="Eleven for Saint Osyth" level={1} active />
        </SidebarTreeChild>
        <SidebarTreeChild>
          <Row name="An inventory of the Reverend Pell’s belongings, in no order" level={1} />
        </SidebarTreeChild>
      </SidebarTreeSpine>
    </SidebarTreeChild>
    <SidebarTreeChild>
      <Row name="Part Three" folder color={second} />
    </SidebarTreeChild>
  </SidebarTreeSpine>
)

/**
 * The second argument of the map in the navigation counts from 0, so at === 1 marks Appearance as
 * the current page. The other rows get undefined, which leaves aria-current out.
 */
export function Rows() {
  // The returned value is dropped on purpose; the call matters for the redraw, in which colorsOn
  // runs afresh because nothing stores its results.
  useThemeTokenValue('background') // draws again with another theme
  // The token must name the surface that the tree stands on, here with its leading dashes, since
  // the same two colours are adapted to each background separately. The keys match the props of
  // Tree, so the result can be spread straight into it.
  const colorsOn = (sidebarBackgroundToken: string) => ({
    first: readableSidebarColor('#D64545', { sidebarBackgroundToken }),
    second: readableSidebarColor('#7AA7E6', { sidebarBackgroundToken }),
  })
  return (
    <>
      <Specimen name="Rows at rest, under the pointer, with the keyboard, open">
        <div
          data-tutorial="segments"
          data-sidebar-folder-style="colorful"
          className="rounded-lg bg-sidebar p-1.5"
        >
          <SidebarItem variant="section">
            <SidebarItemButton>
              <SidebarItemIcon>
                <HugeiconsIcon icon={File02Icon} size={16} />
              </SidebarItemIcon>
              <SidebarItemLabel name="Segments" />
            </SidebarItemButton>
          </SidebarItem>
          <Tree {...colorsOn('--sidebar-background')} />
        </div>
      </Specimen>
      <Specimen name="The same on the slate, and navigation">
        <div
          data-tutorial="concepts"
          data-sidebar-folder-style="colorful"
          className="secondary-sidebar-surface faded-dot-bg rounded-lg p-1.5"
        >
          <Tree {...colorsOn('--secondary-sidebar')} />
        </div>
        <div className="rounded-lg bg-sidebar p-1.5">
          {['Profile', 'Appearance', 'Language'].map((name, at) => (
            <SidebarItem key={name} variant="nav">
              <SidebarItemButton aria-current={at === 1 ? 'page' : undefined}>
                <SidebarItemIcon>
                  <HugeiconsIcon icon={File02Icon} size={16} />
                </SidebarItemIcon>
                <SidebarItemLabel name={name} />
              </SidebarItemButton>
            </SidebarItem>
          ))}
        </div>
      </Specimen>
    </>
  )
}
