/*
 * Picks an icon for a section or a folder of the help from two fixed tables. Both look-ups fall
 * back to a plain folder, so a new folder can be shown before it has an entry.
 */
import BookOpen01Icon from '@hugeicons/core-free-icons/BookOpen01Icon'
import Calendar03Icon from '@hugeicons/core-free-icons/Calendar03Icon'
import CompassIcon from '@hugeicons/core-free-icons/CompassIcon'
import ComputerDesk01Icon from '@hugeicons/core-free-icons/ComputerDesk01Icon'
import CubeIcon from '@hugeicons/core-free-icons/CubeIcon'
import DrawingCompassIcon from '@hugeicons/core-free-icons/DrawingCompassIcon'
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import Folder01Icon from '@hugeicons/core-free-icons/Folder01Icon'
import GlobeIcon from '@hugeicons/core-free-icons/GlobeIcon'
import QuillWrite01Icon from '@hugeicons/core-free-icons/QuillWrite01Icon'
import TextFontIcon from '@hugeicons/core-free-icons/TextFontIcon'
import type { IconSvgElement } from '@hugeicons/react'

/**
 * The keys repeat the slugs in `docsSections`. They are typed as plain strings, so a slug that
 * differs is no type error and just gets the folder icon.
 */
const sectionIcons: Readonly<Record<string, IconSvgElement>> = {
  'getting-started': CompassIcon,
  worldbuilding: GlobeIcon,
  writing: QuillWrite01Icon,
  workspace: ComputerDesk01Icon,
}

/** The icons that the program has for the same things elsewhere. */
const folderIcons: Readonly<Record<string, IconSvgElement>> = {
  concepts: CubeIcon,
  maps: DrawingCompassIcon,
  timelines: Calendar03Icon,
  segments: File02Icon,
  editor: TextFontIcon,
  manuscripts: BookOpen01Icon,
}

/**
 * Takes the slug of a section, not of a page: "writing/editor/setup" is no key and would give the
 * folder.
 */
export const getDocsSectionIcon = (slug: string) => sectionIcons[slug] ?? Folder01Icon

/** `segment` is one part of a slug, such as "maps". */
export const getDocsFolderIcon = (segment: string) => folderIcons[segment] ?? Folder01Icon
