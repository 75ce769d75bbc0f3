import { englishTexts } from '@content/english/texts'
import { describe, expect, it } from 'vitest'
import { i18n } from './i18n'
import { withAllPluralForms } from './interface-language'
import { translate } from './translate'

describe('interface texts', () => {
  it.each([
    [translate('music.tracksAdded', { count: 1 }), 'Added 1 track.'],
    [translate('music.tracksAdded', { count: 2 }), 'Added 2 tracks.'],
    [translate('imageSelector.addSelected', { count: 1 }), 'Add 1 image'],
    [translate('imageSelector.addSelected', { count: 3 }), 'Add 3 images'],
    [translate('relationships.graph.mentionCount', { count: 2 }), '2 mentions'],
    [translate('common.count.words', { count: 12_400 }), '12,400 words'],
    [translate('editor.closeGuard.keepOpen'), 'Keep Larkspine open'],
    [translate('editor.closeGuard.keepOpen', { appName: 'it' }), 'Keep it open'],
    [translate('manuscript.panel.space.quarter_1'), 'Quarter page of space'],
    [translate('palette.noResults', { query: '<b> & "x"' }), 'No results found for "<b> & "x""'],
  ])('%s', (text, expected) => {
    expect(text).toBe(expected)
  })

  it('takes English where a language pack has no text', async () => {
    i18n.addResourceBundle('pt-br', 'translation', { common: { save: 'Salvar', close: '' } })
    await i18n.changeLanguage('pt-br')
    expect(translate('common.save')).toBe('Salvar')
    expect(translate('common.close')).toBe('Close')
    expect(translate('common.count.words', { count: 12_400 })).toBe('12.400 words')
    await i18n.changeLanguage('en')
  })

  it.each([
    [1, '1 słowo'],
    [3, '3 słowa'],
    [5, '5 słów'],
  ])('says %i words in Polish, also where the pack lacks a form', async (count, expected) => {
    const words = { words_one: '{{count}} słowo', words_few: '{{count}} słowa' }
    const pack = { common: { count: { ...words, words_other: '{{count}} słów' } } }
    const texts = withAllPluralForms(pack, ['one', 'few', 'many', 'other'])
    i18n.addResourceBundle('pl', 'translation', texts)
    await i18n.changeLanguage('pl')
    expect(translate('common.count.words', { count })).toBe(expected)
    await i18n.changeLanguage('en')
  })

  it('never shows writers the folder name of the workspace', () => {
    expect(JSON.stringify(englishTexts)).not.toMatch(/rorar/i)
  })
})
