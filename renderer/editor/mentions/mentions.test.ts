// @vitest-environment happy-dom
import { ConceptLinkLookup } from '@pages/foundation/data/mentions/concept-link-lookup'
import { createMentionDisplaySubscriber } from '@pages/foundation/data/mentions/entity-display'
import { getEntityMentionLabel, mentionsIn, nameInPlaceOf } from '@shared/content/entity-mentions'
import { node, paragraph, text, withAttrs } from '@shared/content/testing/documents'
import { mention } from '@shared/dialogue/testing/speeches'
import { QueryClient } from '@tanstack/react-query'
import { afterEach, describe, expect, test, vi } from 'vitest'
import { press, typeKeys } from '../host/keys'
import { openEditor } from '../testing/open-editor'
import { setSuggestedNames } from './link-suggestions'
import { findExactConceptMatches, findUnlinkedMentions, linkMentions } from './quick-link'

/**
 * An entry of the lookup. With an alias id it counts as an alias, but `conceptName` is still the
 * given value. A test that needs the concept's real name has to replace it.
 */
const row = (conceptId: number, value: string, aliasId: number | null = null) => ({
  conceptId,
  aliasId,
  value,
  source: aliasId ? ('alias' as const) : ('name' as const),
  conceptName: value,
  conceptTypeName: null,
  conceptTypeIcon: null,
})
/**
 * Several entries are here to get in each other's way: Mara Vell and Marabou begin alike, Marabou
 * has a second name, Kasia and Kasią or Lân and Lan differ by a mark, and Tobin begins like the
 * small word "to".
 */
const lookup = new ConceptLinkLookup([
  row(1, 'Mara Vell'),
  row(2, 'Marabou'),
  row(2, 'Stork', 7),
  row(3, 'Self'),
  row(4, 'Élise'),
  row(5, 'İrem'),
  row(6, '李雷'),
  row(7, 'Jan van der Berg'),
  row(8, 'the old harbour'),
  row(9, 'Tobin'),
  row(10, 'Kasia'),
  row(10, 'Kasią', 8),
  row(11, 'Hùng'),
  row(12, 'Hưng'),
  row(13, 'Lân'),
  row(14, 'Lan'),
  row(15, 'Anna Dąbrowska'),
])

// Some tests fake the clock or stub `api`. Both would leak into the tests after them.
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/**
 * Types into an empty paragraph with concept 3, Self, excluded. The clock is faked before the
 * first key, so that the pause before the names show passes only when a test moves it on.
 */
function typed(keys: string, names = lookup) {
  vi.useFakeTimers()
  const editor = openEditor([''])
  setSuggestedNames(editor, { lookup: names, excludedConceptId: 3 })
  typeKeys(editor, keys)
  return editor
}

describe('suggested names', () => {
  // Typed text, keys pressed before Tab, and some attributes of the mention, or null where Tab
  // makes none. An exact match keeps the written letters, as in "mara vell", while a beginning
  // takes the full name. "Elise" finds Élise, but "Anną" does not find Anna. "Old Ve" matches
  // merely the beginning of a later word, and "out to" ends in a small word, so neither is
  // offered.
  test.each([
    ['So mara vell', [], { entityId: 1, labelSnapshot: 'mara vell' }],
    ['Mara', [], { entityId: 1, labelSnapshot: 'Mara Vell' }],
    ['Mara', ['ArrowDown'], { entityId: 2 }],
    ['Old Vell', [], { entityId: 1 }],
    ['Write to a@b.org, Mara', [], { entityId: 1 }],
    ['a@b.mara', [], null],
    ['Elise', [], { entityId: 4 }],
    ['z Anną', [], null],
    ['z Kasią', [], { entityId: 10, aliasId: 8 }],
    ['gặp Hưng', [], { entityId: 12 }],
    ['gặp Lan', [], { entityId: 14 }],
    ['irem', [], { entityId: 5 }],
    ['他看见李雷', [], { entityId: 6 }],
    ['“Sto', [], { entityId: 2, aliasId: 7, displayMode: 'alias' }],
    ['La lettre d’Mara', [], { entityId: 1 }],
    ['Ma’mara', [], null],
    ['M', [], null],
    ['Old Ve', [], null],
    ['het boek van', [], null],
    ['out to', [], null],
    ['by the', [], null],
    ['by The', [], { entityId: 8 }],
    ['by the harbour', [], { entityId: 8 }],
    ['Mara ', [], null],
    ['Tamara', [], null],
    ['Self', [], null],
    ['Mara', ['Escape'], null],
  ])('%j and %j, then Tab', (keys, pressed, attrs) => {
    const editor = typed(keys)
    // Has to be longer than the pause after which hidden names become visible. Before that, Tab is
    // not taken.
    vi.advanceTimersByTime(500)
    for (const key of [...pressed, 'Tab']) press(editor, key)
    // The paragraph holds text and at most one mention, so the first child that is no text is the
    // mention.
    const found = editor.state.doc.firstChild!.children.find(({ isText }) => !isText)
    expect(found?.attrs ?? null).toEqual(attrs && expect.objectContaining(attrs))
  })

  // Typed text, the keys after Tab, and the whole text in the end. A comma or a space takes the
  // place of the added space, while "(" and a letter keep it. “ closes a speech that „ has opened,
  // but opens a new one in a paragraph that began with “, where the space stays. Names in Chinese,
  // Japanese or Korean letters get no space at all.
  test.each([
    ['said Mara', ', who', 'said Mara Vell, who'],
    ['said Mara', ' who', 'said Mara Vell who'],
    ['said Mara', ' – who', 'said Mara Vell – who'],
    ['said Mara', '– who', 'said Mara Vell – who'],
    ['said Mara', 'who', 'said Mara Vell who'],
    ['said Mara', '(who', 'said Mara Vell (who'],
    ['said Mara', ' ?', 'said Mara Vell ?'],
    ['by the pale', '.', 'by the Pale Heron.'],
    ['by The', '.', 'by The Pale Heron.'],
    ['by the heron', '.', 'by the Pale Heron.'],
    ['The heron', '.', 'The Pale Heron.'],
    ['to bathe heron', '.', 'to bathe The Pale Heron.'],
    ['by hero', '.', 'by hero.'],
    ['Da kam der Alte', '.', 'Da kam der Alte.'],
    ['dans l’Étoile du Nord', '.', 'dans l’Étoile du Nord.'],
    ['to los ang', '.', 'to Los Angeles.'],
    ['Il vit le commissaire Del', '.', 'Il vit le commissaire Delaunay.'],
    ['Тогда капитан Нем', '.', 'Тогда капитан Немов.'],
    ['Il vit le cap', '.', 'Il vit le capitaine.'],
    ['Il vit l’oncle Armand', '.', 'Il vit l’oncle Armand.'],
    ['Il vit soeur Thérèse', '.', 'Il vit soeur Thérèse.'],
    ['Hon såg farbror Ni', '.', 'Hon såg farbror Nils.'],
    ['Přišla paní Nov', '.', 'Přišla paní Nováková.'],
    ['Ήρθε η κυρία Αγ', '.', 'Ήρθε η κυρία Αγγέλα.'],
    ['by gross', '.', 'by Großmann.'],
    ['他看见李', '。', '他看见李。'],
    ['他看见李雷', '站', '他看见李雷站'],
    ['그때 민수', '는', '그때 민수는'],
    ['قالت ليلى', '،', 'قالت ليلى،'],
    ['वह थी मीरा', '।', 'वह थी मीरा।'],
    ['彼女はメアリー', 'だ', '彼女はメアリーだ'],
    ['„Ja, Mara', '“', '„Ja, Mara Vell“'],
    ['„Ja“ – „Mara', '“', '„Ja“ – „Mara Vell“'],
    ['»Ja, Mara', '«', '»Ja, Mara Vell«'],
    ['“Yes,” said Mara', '“', '“Yes,” said Mara Vell “'],
    ['« Oui », dit Mara', '«', '« Oui », dit Mara Vell «'],
    ['said Jane Watson', '.', 'said Mary Jane Watson.'],
    ['“Jane Watson', '.', '“Mary Jane Watson.'],
    ['was her—Jane Watson', '.', 'was her—Mary Jane Watson.'],
    ['Van der Berg', '.', 'Jan van der Berg.'],
    ['a friend of Usher', '.', 'a friend of House of Usher.'],
  ])('after %j, Tab and %j the text is %j', (keys, next, words) => {
    // Many of these names begin with an article or a title. The small first letter that the writer
    // typed must survive: "le commissaire Del" becomes "le commissaire Delaunay", though the name
    // has a capital.
    const editor = typed(
      keys,
      new ConceptLinkLookup([
        row(1, 'Mara Vell'),
        row(4, 'The Pale Heron'),
        row(5, 'Großmann'),
        row(6, '李雷'),
        row(7, '민수'),
        row(8, 'Mary Jane Watson'),
        row(9, 'Jan van der Berg'),
        row(10, 'House of Usher'),
        row(11, 'ليلى'),
        row(12, 'मीरा'),
        row(13, 'メアリー'),
        row(14, 'Der Alte'),
        row(15, 'L’Étoile du Nord'),
        row(16, 'Los Angeles'),
        row(17, 'Le capitaine'),
        row(18, 'Commissaire Delaunay'),
        row(19, 'Капитан Немов'),
        row(20, 'Oncle Armand'),
        row(21, 'Farbror Nils'),
        row(22, 'Paní Nováková'),
        row(23, 'Κυρία Αγγέλα'),
        row(24, 'Sœur Thérèse'),
      ]),
    )
    vi.advanceTimersByTime(500)
    press(editor, 'Tab')
    // The keypress handlers run before the character is typed, as in a browser. There the added
    // space is deleted, so that a typed space does not become a second one.
    for (const key of next) {
      const event = new KeyboardEvent('keypress', { key })
      editor.view.someProp('handleKeyPress', handle => handle(editor.view, event))
      typeKeys(editor, key)
    }
    expect(editor.getText()).toBe(words)
  })

  // Written words, the name, and how the name is shown for them. A small first letter is taken
  // over only if a capital follows later: "inspector R" gives "inspector Ruiz". Words without any
  // capital, such as "comis" or "madame r", tell nothing, and the name keeps its own.
  test.each([
    ['comis', 'Comisario Roldán', 'Comisario Roldán'],
    ['los áng', 'Los Ángeles', 'Los Ángeles'],
    ['inspector R', 'Inspector Ruiz', 'inspector Ruiz'],
    ['house of', 'House of Thorn', 'House of Thorn'],
    ['l’É', "L'Étoile", "l'Étoile"],
    ['madame r', 'Madame Rochas', 'Madame Rochas'],
    ['madame R', 'Madame Rochas', 'madame Rochas'],
  ])('%j stands for %j as %j', (words, name, shown) => {
    expect(nameInPlaceOf(words, name)).toBe(shown)
  })

  test('say whose they are, where several have one name', () => {
    // Two other concepts have Anna as an alias. Below they get Hanna as their name, which `row`
    // would have set to Anna.
    const hannas = [row(3, 'Anna', 7), row(4, 'Anna', 8)]
    const annas = [
      row(1, 'Anna'),
      row(2, 'Anna'),
      ...hannas.map(alias => ({ ...alias, conceptName: 'Hanna' })),
    ]
    const editor = openEditor([''])
    vi.useFakeTimers()
    // The position in the list is the id of the concept: 1 is the Person and 4 the Daughter.
    // Nothing has the id 0.
    const types = ['', 'Person', 'Place', 'Mother', 'Daughter']
    const hintOf = (_: string, id: number) => types[id]
    setSuggestedNames(editor, { lookup: new ConceptLinkLookup(annas), hintOf })
    typeKeys(editor, 'Anna')
    vi.advanceTimersByTime(500)
    const rows = [...editor.view.dom.querySelectorAll('.inline-suggestion-row')]
    // An alias is followed by the name of its concept and then by the hint, a name by the hint
    // alone. The ids differ, so the four count as separate concepts despite their equal names.
    // Mother is not among the rows read here.
    expect(rows.map(row => row.firstChild?.textContent)).toEqual([
      'Anna · Hanna · Daughter',
      'Anna · Person',
      'Anna · Place',
    ])
  })

  test('add no space before one that stands there', () => {
    const editor = openEditor(['said , who'])
    vi.useFakeTimers()
    setSuggestedNames(editor, { lookup })
    // Position 1 is the start of the paragraph, so 6 lies behind the five characters of "said "
    // and before the comma.
    editor.commands.setTextSelection(6)
    typeKeys(editor, 'Mara')
    vi.advanceTimersByTime(500)
    press(editor, 'Tab')
    // The comma already follows the caret, so the mention is inserted without a space.
    expect(editor.getText()).toBe('said Mara Vell, who')
  })

  test('hold an alias also where a large family has a surname that begins alike', () => {
    // "Bran" begins the second word of all twenty names, a kind of match that is not offered. If
    // the matches were limited before these are dropped, they could crowd out the alias Brandy.
    const family = Array.from({ length: 20 }, (_, at) => row(at + 10, `${at} Brandt`))
    const editor = typed(
      'Bran',
      new ConceptLinkLookup([...family, row(9, 'Zoe'), row(9, 'Brandy', 8)]),
    )
    vi.advanceTimersByTime(500)
    expect(editor.view.dom.querySelector('.inline-suggestion')).not.toBeNull()
  })

  // In a table the search must not offer anything, or else accepting a name would take the key
  // that moves between cells.
  test('leave Tab to a table, where it leads to the next cell', () => {
    const cell = () => node('tableCell', paragraph(''))
    const editor = openEditor([node('table', node('tableRow', cell(), cell()))])
    vi.useFakeTimers()
    setSuggestedNames(editor, { lookup })
    // Table, row, cell and paragraph each open with one position, so 4 is the start of the text in
    // the first cell.
    editor.commands.setTextSelection(4)
    typeKeys(editor, 'Mara')
    vi.advanceTimersByTime(500)
    press(editor, 'Tab')
    typeKeys(editor, '1790')
    // "Mara" is still plain text, without the rest of the name. The next line shows that the
    // digits went into the second cell.
    expect(editor.state.doc.textContent).toBe('Mara1790')
    expect(editor.state.selection.$from.parent.textContent).toBe('1790')
  })

  test('take no key before they show, and stay away after Escape while the word grows', () => {
    const editor = typed('Ma')
    // The clock has not moved, so the names are found but hidden. The arrow has to reach the
    // editor as usual.
    expect(press(editor, 'ArrowDown')).toBeFalsy()
    // Escape works on hidden names as well. The letters that follow continue the word from the
    // same start, so the names stay dismissed even after the pause.
    press(editor, 'Escape')
    typeKeys(editor, 'ra')
    vi.advanceTimersByTime(500)
    expect(editor.view.dom.querySelector('.inline-suggestion')).toBeNull()
  })
})

// What the picker for @ searches for, or undefined where it stays closed. A letter right before
// the sign makes it an address, as in "mara@mail" and also after "é". Chinese has no spaces
// between words, and a Hebrew preposition is joined to its noun, so there the sign may follow a
// letter.
test.each([
  ['(@Mara V', 'Mara V'],
  ['mara@mail', undefined],
  ['é@mail', undefined],
  ['他问@Mara', 'Mara'],
  ['הוא הלך ל@דוד', 'דוד'],
  ['@ ', undefined],
])('typing %j asks the picker for %j', async (keys, query) => {
  const editor = typed(keys)
  // Runs the timers that are waiting now and lets the promises behind them settle, but not the
  // timers that these set in turn.
  await vi.runOnlyPendingTimersAsync()
  expect(editor.storage.mentionTrigger.get()?.query).toBe(query)
})

test('all mentions of a text get their names from one request; a deleted alias falls back', async () => {
  // Knows concept 1 with the single alias 7 and answers null for any other id.
  const getEntityDisplays = vi.fn(async (_, entities: { id: number }[]) =>
    entities.map(({ id }) =>
      id === 1 ? { name: 'Marit', aliases: [{ id: 7, name: 'Bell' }] } : null,
    ),
  )
  vi.stubGlobal('api', { getEntityDisplays })
  // Shows the alias of a mention in place of its name, by default for concept 1.
  const alias = (aliasId: number, of = mention(1)) =>
    withAttrs({ ...of.attrs, displayMode: 'alias', aliasId }, of)
  // Four cases in a row: the name, an alias that exists, the deleted alias 8, and a concept that
  // is gone. They show Marit, Bell, Marit again, and the stored label Gone.
  const { view, commands } = openEditor(
    [paragraph(mention(1), alias(7), alias(8), alias(9, mention(2, 'Gone')))],
    {
      subscribeMentionDisplay: createMentionDisplaySubscriber(new QueryClient(), () => 1),
    },
  )
  // The names arrive after the editor has opened, so the text is checked until it fits.
  await vi.waitFor(() => expect(view.dom.textContent).toBe('MaritBellMaritGone'), 30_000)
  expect(view.dom.querySelectorAll('.entity-mention-stale')).toHaveLength(1)
  expect(getEntityDisplays).toHaveBeenCalledOnce()
  commands.selectAll()
  // Copying puts the current names in place of the stored labels, in the plain text as well as in
  // the HTML.
  const copied = view.serializeForClipboard(view.state.selection.content())
  expect(copied.text).toBe('MaritBellMaritGone')
  expect(copied.dom.textContent).toBe('MaritBellMaritGone')
})

// Selected words, and the part of them that is linked, or null without a match. Spaces around the
// name and a possessive ending are left out, unless the words are a name as they stand: McBain’s
// is found whole, although McBain exists as well.
test.each([
  [' Tobin ', 'Tobin'],
  ['Tobin’s', 'Tobin'],
  ["Tobin's", 'Tobin'],
  ['McBain’s', 'McBain’s'],
  ['Tobins', null],
])('with %j selected, %j can be linked', (words, name) => {
  const editor = openEditor([words])
  editor.commands.setTextSelection({ from: 1, to: words.length + 1 })
  const names = new ConceptLinkLookup([row(1, 'Tobin'), row(2, 'McBain’s'), row(3, 'McBain')])
  const { matches, range } = findExactConceptMatches(editor.state, names, undefined)!
  const linked = editor.state.doc.textBetween(range.from, range.to)
  expect(matches.length > 0 ? linked : null).toBe(name)
})

// Of the places that read Mara, two count. The others are part of a longer word, part of an
// address, code, or a mention already.
test('only whole names in plain text count as unlinked', () => {
  const editor = openEditor([
    paragraph('Mara, Tamara, mara@example.org ', text('Mara', 'code'), ' ', mention(1), ' Mara’s'),
  ])
  const { doc } = editor.state
  const found = findUnlinkedMentions(doc, 'Mara', lookup)
  // Reads one character more than was found. The comma and the apostrophe tell which of the places
  // these are.
  expect(found.map(({ from, to }) => doc.textBetween(from, to + 1))).toEqual(['Mara,', 'Mara’'])

  linkMentions(editor, { ...row(1, 'Mara'), matchKind: 'exact' }, found)
  // The mention that was there from the start and the two new ones.
  expect(editor.view.dom.querySelectorAll('.mention')).toHaveLength(3)
  // A single undo takes back both links, so they have to be made in one step.
  editor.commands.undo()
  expect(editor.state.doc.eq(doc)).toBe(true)
})

test.each([
  ['李雷', '李雷打开了窗户。他看见李雷站在门口。', 2],
  ['アン', 'アンはアンナを見た。それはアンだった。', 2],
  ['Lin', '他对Lin说：Linda不在。', 1],
  ['Wasser', 'Der Wasser\u00admann trank Wasser.', 1],
  ['Wassermann', 'Der Wasser\u00admann trank Wasser.', 1],
  ["d'Artagnan", "d’Artagnan ! d'Artagnan !", 2],
  ['Élise', 'E\u0301lise', 1],
])('%s counts as unlinked in %s %i times', (name, words, count) => {
  expect(findUnlinkedMentions(openEditor([words]).state.doc, name, lookup)).toHaveLength(count)
})

// Brook is not counted where it belongs to Brook Inn or Old Brook, not even with two spaces
// between the words or a small first letter. "Brook Inns" is not the name Brook Inn, so there
// Brook counts by itself.
test.each([
  ['“You are late,” said Brook of the Brook  Inn.', 1],
  ['Old Brook slept. Brook’s boat, by brook Inn', 1],
  ['The Brook Inns of Brook', 2],
])('a name is left alone inside a longer one: %s', (words, count) => {
  const names = ['Brook', 'Brook Inn', 'Old Brook', 'Rook'].map((name, at) => row(at, name))
  const found = findUnlinkedMentions(
    openEditor([words]).state.doc,
    'Brook',
    new ConceptLinkLookup(names),
  )
  expect(found).toHaveLength(count)
})

// The name, a text, the labels of the linked mentions, and the same labels after the concept is
// renamed to "admiral". Only the case of the first letter may differ from the name, so neither
// "will" nor "WILL" is linked. "The captain" differs from "the captain" by its capital and becomes
// "Admiral", while "The Old Man" has the letters of its name and shows the new one unchanged.
test.each([
  ['Will', 'Will, you will see WILL.', ['Will'], ['admiral']],
  ['Will Turner', 'Where will Turner go? Will Turner knew.', ['Will Turner'], ['admiral']],
  [
    'the captain',
    'The captain saw the captain, and The Captain.',
    ['The captain', 'the captain'],
    ['Admiral', 'admiral'],
  ],
  [
    'The Old Man',
    'The Old Man saw the Old Man, and the old man.',
    ['The Old Man', 'the Old Man'],
    ['admiral', 'admiral'],
  ],
  [
    'Le capitaine',
    'Le capitaine vit le capitaine.',
    ['Le capitaine', 'le capitaine'],
    ['admiral', 'admiral'],
  ],
])('linking all mentions of %s changes no letter', (name, words, linked, renamed) => {
  const editor = openEditor([words])
  const match = { ...row(1, name), matchKind: 'exact' } as const
  // Searches for the words as they stand in the text, which may begin with another case than the
  // name: "the Old Man" must also find "The Old Man".
  const selected = linked.at(-1)!
  linkMentions(editor, match, findUnlinkedMentions(editor.state.doc, selected, lookup))
  // Gives the labels that the mentions would show if the concept had this name.
  const shownAs = (canonical: string) =>
    mentionsIn(editor.getJSON()).map(attrs => getEntityMentionLabel(attrs, { canonical }))
  expect(shownAs(name)).toEqual(linked)
  expect(shownAs('admiral')).toEqual(renamed)
  expect(editor.getText()).toBe(words)

  // chosen by hand, other letters lead to the concept and stay
  const chosen = openEditor(['you will see'])
  // The word "will" lies between positions 5 and 9. It is passed in directly, since the search
  // would not find it for the name Will.
  linkMentions(chosen, match, [{ from: 5, to: 9 }])
  expect(chosen.getText()).toBe('you will see')
  expect(chosen.getJSON().content[0]).toHaveProperty('content.1.marks.0.type', 'link')
})

// A summary holds nothing but text, so no mention fits into it. The name gets a link as a mark
// instead, and the nodes of the fold are left as they were.
test('a name in the summary of a fold is linked, and the fold stays whole', () => {
  const parts = [node('detailsSummary', text('Mara')), node('detailsContent', paragraph('Rain'))]
  const editor = openEditor([node('details', ...parts)])
  // The fold and its summary open with one position each, so the name starts at 2.
  linkMentions(editor, { ...row(1, 'Mara'), matchKind: 'exact' }, [{ from: 2, to: 6 }])
  const fold = editor.state.doc.firstChild!
  expect(fold.children.map(({ textContent }) => textContent)).toEqual(['Mara', 'Rain'])
  expect(fold.firstChild!.firstChild!.marks).toMatchObject([{ attrs: { href: '/concepts/1' } }])
})

test('a name that becomes a link keeps the note that one of its words has', () => {
  const note = { type: 'noteAnchor', attrs: { noteId: 1 } }
  const editor = openEditor([paragraph('Old ', text('Brook', note), ' slept.')])
  linkMentions(editor, { ...row(1, 'Old Brook'), matchKind: 'exact' }, [{ from: 1, to: 10 }])
  // A mention is a single node, so a mark that covered one of its words now covers the whole name.
  expect(editor.state.doc.firstChild!.firstChild!.marks).toMatchObject([{ attrs: { noteId: 1 } }])
})

test('links are numbered by the first appearance of their targets', () => {
  const link = (href: string) => text('x', { type: 'link', attrs: { href } })
  const editor = openEditor([''])
  // The first two targets share the id 4 but are of different kinds, so they need separate
  // numbers. The third is the first target again and gets its number back.
  const links = ['/concepts/4', '/segments/4', '/concepts/4'].map(link)
  // Inserted after the editor has opened, because the numbers are given in answer to a change of
  // the document.
  editor.commands.insertContent(JSON.parse(JSON.stringify(links)))
  const numbers = () =>
    editor.state.doc.firstChild!.children.map(({ marks }) => marks[0]!.attrs['data-ref-number'])
  expect(numbers()).toEqual(['1', '2', '1'])
  // Removes the first link. The segment now comes first and moves from 2 to 1, and the remaining
  // link to the concept moves from 1 to 2.
  editor.commands.deleteRange({ from: 1, to: 2 })
  expect(numbers()).toEqual(['1', '2'])
})

test('a copied mention is no link in other programs, a mention again in its project, and plain in another', () => {
  const attrs = { entityType: 'concept', entityId: 1, labelSnapshot: 'Mara Vell' }
  const editor = openEditor([paragraph({ type: 'entityMention', attrs }, text(' rang.'))])
  editor.commands.selectAll()
  const { dom } = editor.view.serializeForClipboard(editor.state.selection.content())
  expect(dom.querySelector('a')).toBeNull()
  expect(dom.textContent).toBe('Mara Vell rang.')
  // Opened without a project of its own, this editor has the same uuid as the one that copied, so
  // the pasted HTML becomes a mention with the same target and label.
  const other = openEditor([''])
  other.view.pasteHTML(dom.innerHTML)
  expect(mentionsIn(other.getJSON())).toMatchObject([attrs])
  // The uuid differs from the one in the copied HTML. The attributes that make up the mention are
  // removed before the HTML is read, and its label joins the text around it.
  const sequel = openEditor([''], { getProjectUuid: () => 'sequel' })
  sequel.view.pasteHTML(dom.innerHTML)
  expect(sequel.getJSON().content).toMatchObject([{ content: [text('Mara Vell rang.')] }])
})

test('a copied speaker and a link to a concept stay in their project; a web address goes along', () => {
  const speaker = { type: 'dialogueSpeaker', attrs: { dialogueId: 'd', speakerConceptId: 1 } }
  // The title contains a ">", which must not be taken for the end of the tag when the attributes
  // are removed.
  const link = (href: string) => ({ type: 'link', attrs: { href, title: 'a > b' } })
  const editor = openEditor([
    paragraph(
      text('“'),
      text('Ring,', speaker),
      text('” said '),
      text('Mara', link('/concepts/1')),
      text(' of '),
      text('the web', link('https://a.example/')),
    ),
  ])
  editor.commands.selectAll()
  const { dom } = editor.view.serializeForClipboard(editor.state.selection.content())
  // Pastes into a project and returns what the marks refer to, in the order of the text: the
  // concept of a speaker, or the address of a link. The words themselves have to arrive complete
  // in either project.
  const marksAfterPaste = (project: string) => {
    const other = openEditor([''], { getProjectUuid: () => project })
    other.view.pasteHTML(dom.innerHTML)
    expect(other.getText()).toBe('“Ring,” said Mara of the web')
    return other.state.doc.firstChild!.children.flatMap(({ marks }) =>
      marks.map(({ attrs }) => attrs.speakerConceptId ?? attrs.href),
    )
  }
  // "book" is the project that the text was copied from, so everything is kept. In the other
  // project the speaker and the concept link go, while the web address, which is copied without a
  // project, remains.
  expect(marksAfterPaste('book')).toEqual([1, '/concepts/1', 'https://a.example/'])
  expect(marksAfterPaste('sequel')).toEqual(['https://a.example/'])
})
