/*
 * Nests bullet lists by indent: each item takes the deeper lines after it and converts them by
 * recursion.
 */
import type { Node } from '@tiptap/pm/model'

/**
 * Signs alone, such as "- - -", make no item.
 */
const ITEM = /^\s*- (?=.*[^\s-])/
const indentOf = (line?: Node) => line?.textContent.search(/\S|$/) ?? 0

/** Makes lists of the lines behind "- ". What is further in belongs to the item above. */
export function withDashLists(lines: readonly Node[]): Node[] {
  const blocks: Node[] = []
  for (let at = 0; at < lines.length; at++) {
    const line = lines[at]!
    const { bulletList, listItem } = line.type.schema.nodes
    const [sign] = ITEM.exec(line.textContent) ?? []
    const below: Node[] = []
    // Past the last line the indent is 0, which ends the loop, as an empty line does.
    while (sign && indentOf(lines[at + 1]) > indentOf(line)) below.push(lines[++at]!)
    const item = sign && listItem!.create(null, [line.cut(sign.length), ...withDashLists(below)])
    // An item directly after a list joins it; a plain line between them starts a new list.
    const list = item && blocks.at(-1)?.type === bulletList ? blocks.pop()! : bulletList!.create()
    blocks.push(item ? list.copy(list.content.addToEnd(item)) : line)
  }
  return blocks
}
