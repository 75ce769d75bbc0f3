// @vitest-environment happy-dom
import { paragraph } from '@shared/content/testing/documents'
import { mention } from '@shared/dialogue/testing/speeches'
import type { Editor } from '@tiptap/core'
import { describe, expect, it, vi } from 'vitest'
import { replaceDocument } from '../extensions/program-edit'
import { linesOf, openEditor } from '../testing/open-editor'

/**
 * Drives search and replace through the editor's commands, and reads the outcome from its storage,
 * its text and its marked elements. `search` sets a term and moves a fake clock on by a second,
 * because the command looks for matches after a delay; real timers are back before the test
 * continues. Settings are therefore made before it, while the replacement can be set after it.
 * Matches then follow changes to the document by themselves. Without a title, the first
 * paragraph's words begin at position 1.
 */
function search(editor: Editor, term: string) {
  vi.useFakeTimers()
  editor.commands.setSearchTerm(term)
  vi.advanceTimersByTime(1000)
  vi.useRealTimers()
}

const text = (words: string) => ({ type: 'text', text: words })

/**
 * Gives the words as the document spells them, which may differ from the term in case, quotation
 * marks or accents.
 */
const found = ({ state: { doc }, storage }: Editor) =>
  storage.findAndReplace.results.map(({ from, to }) => doc.textBetween(from, to))

describe('finding', () => {
  it.each([
    ['bell', {}, 'Bell bells', ['Bell', 'bell']],
    ['bell', { setCaseSensitive: true }, 'Bell bells', ['bell']],
    ['bell', { setWholeWord: true }, 'Bell bells bell-tower', ['Bell', 'bell']],
    ['été', { setWholeWord: true }, 'été étés', ['été']],
    ["don't", {}, 'I don’t', ['don’t']],
    ["Мар'яна", {}, 'Мар’яна, Марʼяна', ['Мар’яна', 'Марʼяна']],
    ['"no', {}, '“No,” he said', ['“No']],
    ['oui !', {}, '« Oui\u00A0! » Oui\u202F!', ['Oui\u00A0!', 'Oui\u202F!']],
    ['istanbul', {}, 'İSTANBUL, istanbul, İstanbul', ['İSTANBUL', 'istanbul', 'İstanbul']],
    ['sınır', {}, 'Sınır, SINIR, sinir', ['Sınır', 'SINIR']],
    ['sinir', {}, 'sınır, SİNİR, sinir', ['SİNİR', 'sinir']],
    ['ISLAND', {}, 'island', ['island']],
    ['Hafenm', {}, 'der Hafen\u00admeister', ['Hafen\u00adm']],
    ['hafen\u00adm', {}, 'Hafenmeister', ['Hafenm']],
    ['Hafen', { setWholeWord: true }, 'Hafen\u00admeister, Hafen', ['Hafen']],
    ['schon', {}, 'schon schön', ['schon']],
    ['Élise', {}, 'E\u0301lise', ['E\u0301lise']],
    ['E\u0301lise', {}, 'Élise', ['Élise']],
    ['scho', {}, 'scho\u0308n', []],
    ['ที', {}, 'ที่ ที', ['ที']],
    ['か', {}, 'か\u3099か', ['か']],
    ['Müller-Lohe', {}, 'Müller\u2011Lohe', ['Müller\u2011Lohe']],
    ['李雷', { setWholeWord: true }, '他看见李雷站在门口。', ['李雷']],
    ['アン', { setWholeWord: true }, 'アンナはアンを見た。', ['アン']],
    ['b.ll', {}, 'bell b.ll', ['b.ll']],
    ['b.l(', {}, 'bell( b.l(', ['b.l(']],
    ['', {}, 'bell', []],
  ])('%s %o in "%s"', (term, settings, text, expected) => {
    const editor = openEditor([text])
    for (const [name, isOn] of Object.entries(settings)) {
      // The cast is for the type checker; the name may be that of either setting, and both take a
      // boolean.
      editor.commands[name as 'setWholeWord'](isOn)
    }
    search(editor, term)
    expect(found(editor)).toEqual(expected)
  })

  it('finds names that are mentions, and replaces only plain words', () => {
    const named = paragraph('So Mara, ', mention(1, 'Mara Marl'), ' and Mar')
    const editor = openEditor([named])
    search(editor, 'mar')
    const { doc } = editor.state
    // The first text node has nine characters, so the mention stands at 10 and takes one position.
    // The last "Mar" follows it and " and ", at 16.
    const at = doc.firstChild!.child(0).nodeSize + 1
    expect(editor.storage.findAndReplace.results).toMatchObject([
      { from: 4, to: 7 },
      { from: at, to: at + 1 },
      { from: at + 6, to: at + 9 },
    ])
    editor.commands.setReplaceTerm('Tor')
    // One call for each match, the mention included, which is passed over unchanged. The mention
    // is then the sole match left, so `replaceAll` has nothing to do.
    for (const _ of [1, 2, 3]) editor.commands.replace()
    const replaced = editor.getJSON()
    expect(editor.getText()).toBe('So Tora, Mara Marl and Tor')
    editor.commands.replaceAll()
    expect(editor.getJSON()).toEqual(replaced)
  })

  it('goes round, beginning where the caret stands', () => {
    const editor = openEditor(['bell one', 'bell two', 'bell three'])
    // Position 12 lies inside the second "bell", which starts at 11, so the first match from there
    // on is the third, index 2. The first step forward visits it without moving past it, the next
    // wraps to 0, and the step back wraps to 2.
    editor.commands.setTextSelection(12)
    search(editor, 'bell')
    const places = [
      editor.storage.findAndReplace.currentIndex,
      ...['goToNextResult', 'goToNextResult', 'goToPreviousResult'].map(name => {
        editor.commands[name as 'goToNextResult']()
        return editor.storage.findAndReplace.currentIndex
      }),
    ]
    expect(places).toEqual([2, 2, 0, 2])
  })

  it.each([
    ['goToNextResult', 'a bells rang'],
    ['replace', 'a gongs rang'],
  ] as const)('leaves the caret at the match that was visited last, by %s', (command, line) => {
    const editor = openEditor(['one', 'a bell rang'])
    search(editor, 'bell')
    editor.commands.setReplaceTerm('gong')
    editor.commands[command]()
    editor.commands.clearSearch()
    // The letter lands right behind the match, so the caret is at its end and the match is not
    // selected, or it would have been overwritten.
    editor.commands.insertContent('s')
    expect(linesOf(editor)).toEqual(['one', line])
  })

  it('marks every match, also side by side', () => {
    const editor = openEditor(['aaa'])
    search(editor, 'a')
    // The first call visits match 0, where the search began, and the second moves on to match 1.
    editor.commands.goToNextResult()
    editor.commands.goToNextResult()
    const marks = [...editor.view.dom.querySelectorAll('.find-and-replace-result')]
    const isCurrent = ({ classList }: Element) =>
      classList.contains('find-and-replace-result-current')
    expect(marks.map(isCurrent)).toEqual([false, true, false])
  })

  it('follows the text as it changes', () => {
    const editor = openEditor(['a bell', 'no sound', 'a bell'])
    search(editor, 'bell')
    // Position 9 is the start of "no sound". No clock is moved on here, so the results must be up
    // to date as soon as the change is dispatched.
    editor.view.dispatch(editor.state.tr.insertText('bell ', 9))
    expect(found(editor)).toEqual(['bell', 'bell', 'bell'])
    // Takes the "e" out of the first "bell".
    editor.view.dispatch(editor.state.tr.delete(4, 5))
    expect(found(editor)).toEqual(['bell', 'bell'])
    const marks = editor.view.dom.querySelectorAll('.find-and-replace-result')
    expect([...marks].map(({ textContent }) => textContent)).toEqual(['bell', 'bell'])
  })
})

describe('replacing', () => {
  it('takes one match, and goes on to the next', () => {
    const editor = openEditor(['bell bell bell'])
    search(editor, 'bell')
    editor.commands.setReplaceTerm('gong')
    editor.commands.goToNextResult()
    editor.commands.replace()
    expect(linesOf(editor)).toEqual(['gong bell bell'])
    editor.commands.replace()
    expect(linesOf(editor)).toEqual(['gong gong bell'])
  })

  // A straight mark in the term finds curly ones too, yet a mark that the replacement merely
  // repeats keeps its form: in the fourth row the closing ” survives. A mark asked for by its
  // exact shape, as “ or «, is put in where a straight one stood, and an empty replacement removes
  // both kinds.
  it.each([
    ['"', '“', 'A "b”, “c”', 'A “b”, “c”'],
    ["'", '’', "He's ‘in’", 'He’s ‘in’'],
    ['"', '', '“No" he said', 'No he said'],
    ['."', ',"', 'He said “no.”', 'He said “no,”'],
    ["Anna's", "Hannah's", 'Anna’s bell', 'Hannah’s bell'],
    ["don't", 'do not', 'I don’t', 'I do not'],
    ['"no"', '«no»', 'He said “no”', 'He said «no»'],
  ])('%s by %s turns no quotation mark into another', (term, by, before, after) => {
    const editor = openEditor([before])
    search(editor, term)
    editor.commands.setReplaceTerm(by)
    editor.commands.replaceAll()
    expect(linesOf(editor)).toEqual([after])
  })

  // In the last row the match begins in plain text and ends in the marked part. The whole
  // replacement takes the marks, rather than losing them with the letters that bore them.
  it.each([
    ['replace', 'The ', 'lamp'],
    ['replaceAll', 'The ', 'lamp'],
    ['replace', 'The la', 'mp'],
  ] as const)(
    '%s keeps the note and the link that stand, after %j, on %j',
    (name, before, marked) => {
      const marks = [
        { type: 'link', attrs: { href: 'https://a.test/' } },
        { type: 'noteAnchor', attrs: { noteId: 1 } },
      ]
      const lamp = { type: 'text', text: marked, marks }
      const editor = openEditor([
        { type: 'paragraph', content: [text(before), lamp, text(' burns')] },
      ])
      search(editor, 'lamp')
      editor.commands.setReplaceTerm('lantern')
      editor.commands.goToNextResult()
      editor.commands[name]()
      // Child 0 is "The ", so the new word has to be one text node of its own. Mark names are
      // sorted because their order is not what is tested.
      const words = editor.state.doc.firstChild!.child(1)
      expect([words.text, words.marks.map(({ type }) => type.name).toSorted()]).toEqual([
        'lantern',
        ['link', 'noteAnchor'],
      ])
    },
  )

  it('takes all also when the caret stands in the last one', () => {
    const editor = openEditor(['a bellflower'])
    // The match runs from 3 to 13, so the caret is inside it and no match starts behind the caret.
    // Afterwards it stands at 4, behind the "x".
    editor.commands.setTextSelection(11)
    search(editor, 'bellflower')
    editor.commands.setReplaceTerm('x')
    editor.commands.replaceAll()
    expect([linesOf(editor), editor.state.selection.from]).toEqual([['a x'], 4])
  })

  it('takes each match once after several of one paragraph changed together', () => {
    const editor = openEditor(['Otto saw Otto, and Otto went to see Otto once more.', 'Otto'])
    search(editor, 'Otto')
    editor.commands.setReplaceTerm('Hans')
    editor.commands.replaceAll()
    editor.commands.undo()
    // Four matches in the first paragraph and one in the second. One listed twice after the undo
    // would be replaced twice, the second time at a place that no longer holds it.
    expect(found(editor)).toEqual(Array(5).fill('Otto'))
    editor.commands.setReplaceTerm('Bo')
    editor.commands.replaceAll()
    expect(linesOf(editor)).toEqual(['Bo saw Bo, and Bo went to see Bo once more.', 'Bo'])
  })

  it('takes hundreds, too', () => {
    // Three matches in each paragraph make 249, and each replacement is two characters shorter,
    // which shifts those behind it.
    const editor = openEditor(Array(83).fill('bell, bell and bells'))
    search(editor, 'bell')
    editor.commands.setReplaceTerm('ox')
    editor.commands.replaceAll()
    expect(linesOf(editor)).toEqual(Array(83).fill('ox, ox and oxs'))
  })

  it('is undone without the words that came in from elsewhere since', () => {
    const editor = openEditor(['bell', 'between', 'bell'])
    search(editor, 'bell')
    editor.commands.setReplaceTerm('gong')
    editor.commands.replaceAll()
    // The transaction is not dispatched; it serves to build the newer document. "gong" is as long
    // as "bell", so "between" still starts at 7.
    const newer = editor.state.tr.insertText('in ', 7).doc.toJSON()
    replaceDocument(editor, newer, { isUpdate: false })
    editor.commands.undo()
    expect(linesOf(editor)).toEqual(['bell', 'in between', 'bell'])
  })

  it('is undone without those words also where matches share a step', () => {
    const editor = openEditor(Array(102).fill('a bell rang'))
    search(editor, 'bell')
    editor.commands.setReplaceTerm('gong')
    editor.commands.replaceAll()
    // Position 12 is the end of the first paragraph, between the first match and the second.
    const newer = editor.state.tr.insertText(' twice', 12).doc.toJSON()
    replaceDocument(editor, newer, { isUpdate: false })
    editor.commands.undo()
    // The first two matches share a step that spans the place of " twice". Undo leaves that step
    // alone, as reverting it would take those words along, and gives back the other hundred.
    expect(linesOf(editor)).toEqual([
      'a gong rang twice',
      'a gong rang',
      ...Array(100).fill('a bell rang'),
    ])
    editor.commands.redo()
    expect(linesOf(editor)).toEqual(['a gong rang twice', ...Array(101).fill('a gong rang')])
  })

  it('takes nothing of an earlier term when a new one has only just been typed', () => {
    const editor = openEditor(['bell, gull'])
    search(editor, 'bell')
    editor.commands.setReplaceTerm('tern')
    editor.commands.setSearchTerm('gull')
    // The clock has not moved, so the results are still those of "bell". The command brings the
    // search up to date but replaces nothing, as the new match has not been visited.
    editor.commands.replace()
    expect([editor.getText(), ...found(editor)]).toEqual(['bell, gull', 'gull'])
    editor.commands.setSearchTerm('bell')
    // Here the pending search is also caught up on first, and its match is then replaced.
    editor.commands.replaceAll()
    expect([editor.getText(), ...found(editor)]).toEqual(['tern, gull'])
  })

  it('takes all at once, and gives them back in one step', () => {
    const editor = openEditor(['bell bell', 'bells'])
    search(editor, 'bell')
    // The replacement contains the term, so matches must be settled before the first change, or
    // "bellflower" would itself be taken again.
    editor.commands.setReplaceTerm('bellflower')
    editor.commands.replaceAll()
    expect(linesOf(editor)).toEqual(['bellflower bellflower', 'bellflowers'])
    editor.commands.undo()
    expect(linesOf(editor)).toEqual(['bell bell', 'bells'])
  })
})
