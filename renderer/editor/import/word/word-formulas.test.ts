/*
 * Builds small formulas as XML strings, reads them into pieces and compares the joined text with
 * one expected line per case. The helpers nest: run makes the innermost text, part and construct
 * wrap it, and brackets builds on construct. A recursive reader in the test plays the caller that
 * readFormulaPart and inAlphabet rely on.
 */
import { escapeHtml } from '@shared/utils/escape-html'
import { child, childValue, firstElement, type XmlElement } from '@word-layout/package/xml'
import { expect, it } from 'vitest'
import { type Pieces, textOf, words } from './pieces'
import { inAlphabet, readFormulaPart } from './word-formulas'

const run = (text: string, properties = '') =>
  `<m:r><m:rPr>${properties}</m:rPr><m:t>${text}</m:t></m:r>`
const part = (name: string, text: string) => `<m:${name}>${run(text)}</m:${name}>`
/**
 * Each construct also carries control properties, so the reader has to find the given values among
 * other elements and show none of them.
 */
const construct = (name: string, content: string, properties = '') =>
  `<m:${name}><m:${name}Pr>${properties}<m:ctrlPr><w:rPr><w:b/></w:rPr></m:ctrlPr></m:${name}Pr>${content}</m:${name}>`
const value = (name: string, text: string) => `<m:${name} m:val="${text}"/>`
/**
 * Several contents become several arguments. No separator is given, so the writer puts its default
 * "|" between them; an empty closing sign stays empty instead of becoming ")".
 */
const brackets = (open: string, close: string, ...content: string[]) =>
  construct(
    'd',
    content.map(each => `<m:e>${each}</m:e>`).join(''),
    value('begChr', open) + value('endChr', close),
  )
const matrix = `<m:mr>${part('e', '1')}${part('e', '0')}</m:mr><m:mr>${part('e', '0')}${part('e', '1')}</m:mr>`

it.each([
  ['|x|', brackets('|', '|', run('x'))],
  ['⌊{x|x&gt;0⌋', brackets('⌊', '⌋', brackets('{', '', run('x'), run('x&gt;0')))],
  ['(x)', construct('d', part('e', 'x'))],
  ['(a+b)/2c', construct('f', part('num', 'a+b') + part('den', '2c'))],
  ['n¦k', construct('f', part('num', 'n') + part('den', 'k'), value('type', 'noBar'))],
  ['x^(n+1)', construct('sSup', part('e', 'x') + part('sup', 'n+1'))],
  ['(_6^14)C', construct('sPre', part('sub', '6') + part('sup', '14') + part('e', 'C'))],
  [
    '∑_(i=1)^n x',
    construct('nary', part('sub', 'i=1') + part('sup', 'n') + part('e', 'x'), value('chr', '∑')),
  ],
  ['∫x', construct('nary', `<m:sub/><m:sup></m:sup>${part('e', 'x')}`)],
  ['√(x+1)', construct('rad', `<m:deg/>${part('e', 'x+1')}`, value('degHide', '1'))],
  ['∛x', construct('rad', part('deg', '3') + part('e', 'x'))],
  ['n√x', construct('rad', part('deg', 'n') + part('e', 'x'))],
  ['x̂', construct('acc', part('e', 'x'))],
  ['(AB)⃗', construct('acc', part('e', 'AB'), value('chr', '⃗'))],
  ['A̅B̅', construct('bar', part('e', 'AB'), value('pos', 'top'))],
  ['x̲', construct('bar', part('e', 'x'))],
  ['⏞(a+b)', construct('groupChr', part('e', 'a+b'), value('chr', '⏞'))],
  [
    'lim_(n→∞) a',
    construct(
      'func',
      `<m:fName>${construct('limLow', part('e', 'lim') + part('lim', 'n→∞'))}</m:fName>${part('e', 'a')}`,
    ),
  ],
  ['1, 0; 0, 1', construct('m', matrix)],
  ['x=1; y=2', construct('eqArr', part('e', 'x&amp;=1') + part('e', 'y&amp;=2'))],
  ['', construct('phant', part('e', 'x'), value('show', '0'))],
  ['x', construct('borderBox', part('e', 'x'))],
  [
    'ℝ𝔸ℒ𝔤&amp;',
    run('RA', value('scr', 'double-struck')) +
      run('L', value('scr', 'script')) +
      run('g&amp;', value('scr', 'fraktur')),
  ],
])('writes a formula as %s', (text, formula) => {
  const read = (part: XmlElement): Pieces => {
    if (part.name === 'm:t') return words(part.text)
    // A hidden phantom gives an empty list, which is not nullish, so its children are not read
    // after all.
    const pieces = readFormulaPart(part, read) ?? part.children.flatMap(read)
    // Only runs have these properties; for other parts the name is undefined and the pieces come
    // back unchanged.
    return inAlphabet(pieces, childValue(child(part, 'm:rPr'), 'm:scr'))
  }
  // Escaping the result lets the expected text use the same entities as the XML.
  expect(escapeHtml(textOf(read(firstElement(`<m:oMath>${formula}</m:oMath>`))))).toBe(text)
})
