/*
 * Holds the table of map tools with their keys, icons and layers, and picks from it those that
 * serve a given layer. The key handler searches the same selection, so a key works just where its
 * tool is offered: G finds nothing while the art layer is active.
 */
import Cursor01Icon from '@hugeicons/core-free-icons/Cursor01Icon'
import Eraser01Icon from '@hugeicons/core-free-icons/Eraser01Icon'
import FootprintsIcon from '@hugeicons/core-free-icons/FootprintsIcon'
import HandIcon from '@hugeicons/core-free-icons/HandIcon'
import Location01Icon from '@hugeicons/core-free-icons/Location01Icon'
import MountainIcon from '@hugeicons/core-free-icons/MountainIcon'
import PaintBrush01Icon from '@hugeicons/core-free-icons/PaintBrush01Icon'
import PentagonIcon from '@hugeicons/core-free-icons/PentagonIcon'
import TextIcon from '@hugeicons/core-free-icons/TextIcon'
import type { IconSvgElement } from '@hugeicons/react'
import type { MapLayer, MapTool } from './tool-state'

type MapToolEntry = Readonly<{
  tool: MapTool
  /**
   * Upper case, because the key handler compares it with the upper-cased key. It must be unique
   * within a layer, as the first match wins.
   */
  shortcut: string
  icon: IconSvgElement
  /**
   * Tools listed for both layers leave the active layer unchanged when selected.
   */
  layers: readonly MapLayer[]
}>

/** In the order of the dock. A tool's label is the text `mapTools.tools.<tool>`. */
const MAP_TOOLS: readonly MapToolEntry[] = [
  { tool: 'stampSelect', shortcut: 'V', icon: Cursor01Icon, layers: ['art', 'regions'] },
  { tool: 'pan', shortcut: 'H', icon: HandIcon, layers: ['art', 'regions'] },
  { tool: 'brush', shortcut: 'B', icon: PaintBrush01Icon, layers: ['art'] },
  { tool: 'icon', shortcut: 'S', icon: MountainIcon, layers: ['art'] },
  { tool: 'road', shortcut: 'R', icon: FootprintsIcon, layers: ['art'] },
  { tool: 'text', shortcut: 'T', icon: TextIcon, layers: ['art'] },
  { tool: 'eraser', shortcut: 'E', icon: Eraser01Icon, layers: ['art'] },
  { tool: 'region', shortcut: 'G', icon: PentagonIcon, layers: ['regions'] },
  { tool: 'pin', shortcut: 'P', icon: Location01Icon, layers: ['regions'] },
]

/**
 * Filtering keeps the table's order.
 */
export const toolsOf = (layer: MapLayer) => MAP_TOOLS.filter(({ layers }) => layers.includes(layer))
