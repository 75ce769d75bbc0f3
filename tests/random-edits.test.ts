// @vitest-environment happy-dom
import { dirname } from 'node:path'
import { addConceptAlias, updateConceptAlias } from '@main/api/concept/aliases'
import { deleteConcept, renameConcept } from '@main/api/concept/change-concept'
import { createConcept } from '@main/api/concept/create-concept'
import { refreshMentions } from '@main/api/derived-data/refresh-mentions'
import { initializeEditorRecoveryRuntime } from '@main/api/editor-save/recovery-copies'
import { getEntityDisplays } from '@main/api/entity/entity-display'
import { withCurrentNames } from '@main/api/entity-links/current-names'
import { getConceptLinkCandidates } from '@main/api/search/concept-link-candidates'
import { permanentlyDeleteItem } from '@main/api/trash/delete-item-permanently'
import { getDb } from '@main/db/database'
import { insertProject } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { segmentIpcHandlers } from '@main/routes/segment'
import { endOfTitle } from '@pages/editor/extensions/title/title-block'
import { insertEntityMention } from '@pages/editor/mentions/create-mention'
import { shownMentionLabel } from '@pages/editor/mentions/mention-displays'
import { findUnlinkedMentions, linkMentions } from '@pages/editor/mentions/quick-link'
import { entityLinkAttributes } from '@pages/editor/menus/links/link-attributes'
import { unlink } from '@pages/editor/menus/links/link-edits'
import { openEditor } from '@pages/editor/testing/open-editor'
import { ConceptLinkLookup } from '@pages/foundation/data/mentions/concept-link-lookup'
import { richContentToPlainText } from '@shared/content/plain-text'
import type { RichContentAttributes, RichContentNode } from '@shared/content/rich-content'
import { doc, node, paragraph, title } from '@shared/content/testing/documents'
import { capitalized } from '@shared/utils/capitalized'
import type { Editor } from '@tiptap/core'
import { closeHistory } from '@tiptap/pm/history'
import { expect, test } from 'vitest'
import { type Random, seededRandom } from './soak/lib/soak'

const workspace = workspacePerTest()

/**
 * Some of these lie within others, as bell in bells, and some are also names or aliases of the
 * people below, so a search can hit words that mentions show as well.
 */
const WORDS = ['bell', 'bells', 'gull', 'saw', 'and', 'will', 'Will', 'Mara', 'the captain']
const REPLACEMENTS = [...WORDS, 'a gong', '']
/**
 * One of these, gull, is an ordinary word of the text too, and two people may get the same name.
 */
const NAMES = ['Marit', 'Hope', 'the old mate', 'Jo', 'Ada Vell', 'gull']

/** What a mention of a concept shows: its name, or an alias. */
type Name = { readonly id: number; readonly aliasId: number | null; text: string }

/** Each edit returns how the text has to read after it: whatever it doesn't name stays where it was. */
type Edit = () => string | Promise<string>

/** A chapter that mentions people, open in the editor, and what a writer does to both. */
async function openChapter(random: Random) {
  const projectId = insertProject().id
  const { id: segmentId } = segmentIpcHandlers.createSegment(projectId)
  let names: Name[] = []
  // Mentions outlive the person they point to, so the last names of the deleted are kept to tell
  // what those should show.
  const gone: Name[] = []
  let editor: Editor
  // The term searched for in the open editor, empty while none has been set since it was opened.
  let term = ''

  // Adds two entries with the same id: the name, whose aliasId is null, and the alias.
  const addPerson = (text: string, alias: string) => {
    const { id } = createConcept(projectId, null, text)
    names.push({ id, aliasId: null, text })
    names.push({ id, aliasId: addConceptAlias(id, alias).id, text: alias })
  }
  const line = () => {
    const words = Array.from({ length: 1 + random.integer(12) }, () => random.pick(WORDS))
    return paragraph(`${capitalized(words.join(random.pick([' ', ', '])))}.`)
  }
  const store = async (document: RichContentNode) => {
    // Read anew before each save, so that it builds on the head left by the one before.
    const { branchId, headId } = segmentIpcHandlers.getSegmentById(segmentId)
    const documentBase = { branchId, headId, editorSessionId: 'random' }
    await segmentIpcHandlers.updateSegmentContent(segmentId, document, 0, { documentBase })
  }
  const stored = () =>
    segmentIpcHandlers.getSegmentById(segmentId).description as unknown as RichContentNode
  /** As when the writer comes back from the page of a person. */
  const reopen = () => {
    term = ''
    editor = openEditor(stored().content ?? [], {
      // The listener is called once, with the name of that moment, and hears of no later change.
      // That is why rename and deletePerson have to reopen the chapter.
      subscribeMentionDisplay: (entity, listener) => {
        listener(getEntityDisplays(projectId, [entity])[0]!)
        return () => {}
      },
    })
  }

  // Gives the text with a line break between blocks and each mention written as labelOf says: by
  // default as the editor shows it, or with expectedLabel as the names kept here demand.
  const read = (
    labelOf = (mention: RichContentAttributes) => shownMentionLabel(editor, mention),
    from = 0,
    to = editor.state.doc.content.size,
  ) => editor.state.doc.textBetween(from, to, '\n', ({ attrs }) => labelOf(attrs))
  // Works out the label without the editor, from the lists alone. A mention of the captain that is
  // marked as capitalized has to read "The captain".
  const expectedLabel = ({ entityId, aliasId, isCapitalized }: RichContentAttributes) => {
    const name = [...names, ...gone].find(name => name.id === entityId && name.aliasId === aliasId)!
    return isCapitalized ? capitalized(name.text) : name.text
  }
  /** A place in the text below the title. */
  const pickPlace = () => {
    const { doc } = editor.state
    // Positions between blocks are left out, as no text can stand there, and so is everything
    // before the end of the title.
    const places = Array.from({ length: doc.content.size }, (_, at) => at).filter(
      at => at >= endOfTitle(doc) && doc.resolve(at).parent.isTextblock,
    )
    return random.pick(places)
  }

  // Built anew for each use, because names come and go between edits.
  const lookup = () => new ConceptLinkLookup(getConceptLinkCandidates(projectId))

  const edits: Record<string, Edit> = {
    replaceAll: () => {
      // a search that was left open has followed the text
      if (term === '' || random.integer(3) === 0) {
        term = random.pick(WORDS)
        editor.chain().setSearchTerm(term).goToNextResult().run()
      }
      const replacement = random.pick(REPLACEMENTS)
      // A private-use character on both sides of each mention makes the split alternate: "Saw
      // Will." with Will as a mention gives "Saw ", "Will" and ".". Odd parts are labels and stay,
      // even parts are text in which the term is replaced. Two mentions in a row keep the order,
      // with an empty part between them.
      const parts = read(mention => `\uE000${expectedLabel(mention)}\uE000`).split('\uE000')
      const expected = parts.map((part, at) =>
        at % 2 === 1 ? part : part.replaceAll(new RegExp(term, 'gi'), replacement),
      )
      const replaceAll = (by: string) => {
        const before = read()
        // Closes the undo group, so that undoing this replacement does not take back the edit
        // before it as well.
        editor.view.dispatch(closeHistory(editor.state.tr))
        editor.commands.setReplaceTerm(by)
        editor.commands.replaceAll()
        // Tells whether the text reads differently. If nothing was found, an undo would hit an
        // earlier edit instead.
        return read() !== before
      }
      // on second thoughts
      if (replaceAll(random.pick(REPLACEMENTS))) editor.commands.undo()
      // The expected text was worked out before the first attempt, so this also shows that the
      // undo brought everything back.
      replaceAll(replacement)
      return expected.join('')
    },
    undoAndRedo: () => {
      const before = read()
      const undone = Array.from({ length: 1 + random.integer(4) }, () => editor.commands.undo())
      // Undo returns false when nothing is left, so there is one redo for each that worked: with
      // four tries and two successes, two.
      for (const _ of undone.filter(Boolean)) editor.commands.redo()
      return before
    },
    linkAll: () => {
      const before = read()
      const { id, aliasId, text } = random.pick(names)
      const row = { conceptId: id, aliasId, value: text, conceptName: text, source: 'name' }
      const match = { ...row, conceptTypeName: null, conceptTypeIcon: null, matchKind: 'exact' }
      linkMentions(editor, match as never, findUnlinkedMentions(editor.state.doc, text, lookup()))
      return before
    },
    linkWords: () => {
      const before = read()
      const { id, text: name } = random.pick(names.filter(({ aliasId }) => aliasId === null))
      const found = findUnlinkedMentions(editor.state.doc, name, lookup())
      // Either two random places, in whatever order, or a spot where the name occurs, both then
      // shifted a little at random. The link may thus cover half a word or several blocks, and the
      // text still has to read as before.
      const { from, to } = random.pick([{ from: pickPlace(), to: pickPlace() }, ...found])
      const words = { from: from - random.integer(2), to: to + random.integer(2) }
      const link = entityLinkAttributes({ type: 'concept', id, name })
      editor.chain().setTextSelection(words).setMark('link', link).run()
      return before
    },
    unlink: () => {
      const before = read()
      const links = [...editor.view.dom.querySelectorAll<HTMLElement>('a')]
      if (links.length > 0) unlink(editor, random.pick(links))
      return before
    },
    mention: () => {
      const { id, aliasId, text: label } = random.pick(names)
      const at = pickPlace()
      // Joined before the insertion, while the place still divides the old text. The label is
      // expected as it stands, with no capital and no space added.
      const expected = read(undefined, 0, at) + label + read(undefined, at)
      insertEntityMention(editor, { from: at, to: at }, { type: 'concept', id, aliasId, label })
      return expected
    },
    rename: async () => {
      const name = random.pick(names)
      const text = random.pick(NAMES)
      if (name.aliasId) updateConceptAlias(name.aliasId, { name: text })
      else await renameConcept(name.id, text)
      name.text = text
      reopen()
      // Read after reopening, with labels from the names kept here, so what the editor shows is
      // compared with these.
      return read(expectedLabel)
    },
    deletePerson: async () => {
      const before = read()
      const { id } = random.pick(names)
      deleteConcept(id)
      // Some people stay in the trash and others are gone for good; in both cases their mentions
      // have to keep the last name.
      if (random.integer(2) === 0) await permanentlyDeleteItem({ entityType: 'concept', id })
      gone.push(...names.filter(name => name.id === id))
      names = names.filter(name => name.id !== id)
      // Someone new takes the place, so there are always two people to pick from.
      addPerson(random.pick(NAMES), random.pick(NAMES))
      reopen()
      return before
    },
  }

  addPerson('Will', 'the captain')
  addPerson('Mara', 'the Bell')
  await store(doc(title('Ebb'), line(), line(), node('blockquote', line(), line()), line()))
  reopen()
  return {
    edits,
    read: () => read(),
    /** Stores the text, and reads it as everything does that is made of it. */
    readStored: async () => {
      // Goes all the way round: saves, loads, puts in the current names and flattens the result to
      // plain text.
      await store(editor.getJSON() as RichContentNode)
      const named = withCurrentNames(getDb(), projectId, stored())
      return richContentToPlainText(named, 'asWritten', { keepTitle: true, blockSeparator: '\n' })
    },
  }
}

/**
 * Used on the expected text only: the stored chapter is compared without lines for empty blocks.
 */
const withoutEmptyLines = (text: string) => text.split('\n').filter(Boolean).join('\n')

test.each([1, 2, 3, 4])(
  'no random edit changes a word that it does not name (seed %i)',
  async seed => {
    // The seed decides texts and edits alike, so a failing run can be repeated.
    const random = seededRandom(seed)
    initializeEditorRecoveryRuntime(dirname(workspace.projectPath))
    const { edits, read, readStored } = await openChapter(random)
    for (let count = 1; count <= 80; count += 1) {
      const name = random.pick(Object.keys(edits))
      const expected = await edits[name]!()
      // Edits add up, each starting from what the last one left, so the message names the number
      // and the kind of the one that failed.
      expect(read(), `edit ${count}, ${name}`).toBe(expected)
      expect(await readStored(), `edit ${count}, ${name}`).toBe(withoutEmptyLines(expected))
    }
    // it would go on after the workspace is closed
    await refreshMentions()
  },
)
