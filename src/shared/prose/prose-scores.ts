import { languageRow } from '../languages/language-table'
import { isEnglishLanguage } from '../spelling/languages'
import { clamp } from '../utils/clamp'
import type { ProseOutline } from './prose-outline'
import { issuesJudgedIn, STYLE_ISSUES, type StyleIssue, styleIssueFinders } from './style-issues'

const NO_ESTIMATE = 'noEstimate' as const

/** What one issue in a hundred words costs, and the most that all of its kind can cost. */
const PENALTIES = [
  ['adverbs', 0.8, 12],
  ['passiveVoice', 1.2, 10],
  ['complexWording', 1.2, 12],
  ['wordRepetition', 1.1, 16],
  ['characterRepetition', 0.8, 8],
  ['badStyle', 3, 14],
  ['weakWords', 1.4, 10],
] as const

/** Below so many words, so many points; they add up. */
const SHORT_TEXT_DEDUCTIONS = [
  [10, 30],
  [20, 20],
  [30, 10],
] as const

type Labels<Label> = readonly (readonly [atLeast: number, label: Label])[]

/** The pages show the text of that name. */
const STRENGTH_LABELS = [
  [90, 'easyRead'],
  [75, 'mostlyEasy'],
  [60, 'takesFocus'],
  [-Infinity, 'demandingRead'],
] as const
const READABILITY_LABELS = [
  [90, 'veryEasy'],
  [80, 'easy'],
  [70, 'fairlyEasy'],
  [60, 'plainEnglish'],
  [50, 'fairlyDifficult'],
  [30, 'difficult'],
  [-Infinity, 'veryDifficult'],
] as const

const labelOf = <Label>(value: number, labels: Labels<Label>) =>
  labels.find(([atLeast]) => value >= atLeast)![1]
const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0)

export const roundToTenth = (value: number) => Math.round(value * 10) / 10

/** Without the everyday words of a language there is nothing to judge its repetitions by, and no score. */
export function computeStyleIssues(outline: ProseOutline) {
  const judgedIssues = issuesJudgedIn(outline.language)
  const countOf = (issue: StyleIssue) =>
    judgedIssues.includes(issue) ? styleIssueFinders[issue](outline).length : 0
  const readabilityIssues = Object.fromEntries(
    STYLE_ISSUES.map(issue => [issue, countOf(issue)]),
  ) as Record<StyleIssue, number>
  const canScore = outline.words.length > 0 && languageRow(outline.language)
  const score = canScore ? strengthScore(readabilityIssues, outline) : null
  return {
    judgedIssues,
    readabilityIssues,
    editorStrengthScore: score,
    editorStrengthLabel: score === null ? NO_ESTIMATE : labelOf(score, STRENGTH_LABELS),
  }
}

function strengthScore(counts: Record<StyleIssue, number>, { words, sentences }: ProseOutline) {
  const rate = (issue: StyleIssue) => (counts[issue] / words.length) * 100
  const share = (issue: StyleIssue) => (counts[issue] / Math.max(1, sentences.length)) * 100
  const penalty = sum(
    PENALTIES.map(([issue, weight, most]) => Math.min(most, rate(issue) * weight)),
  )
  const sentencePenalty = Math.min(
    22,
    share('hardSentences') * 0.25 + share('veryHardSentences') * 0.45,
  )
  const bonus = Math.min(8, rate('strongWords') * 1.2)
  const deduction = sum(
    SHORT_TEXT_DEDUCTIONS.map(([below, points]) => (words.length < below ? points : 0)),
  )
  return clamp(Math.round(100 + bonus - penalty - sentencePenalty) - deduction, 0, 100)
}

function estimateSyllables(word: string): number {
  const letters = word.replace(/[^a-z]/g, '')
  if (letters.length <= 3) return 1
  return letters.replace(/(?:es|ed|e)$/, '').match(/[aeiouy]+/g)?.length ?? 1
}

/** The Flesch and Flesch–Kincaid formulas, which hold for English only. */
export function computeReadability({ words, sentences, language }: ProseOutline) {
  if (!isEnglishLanguage(language) || sentences.length === 0)
    return { fleschReadingEase: null, fleschKincaidGrade: null, readabilityLabel: NO_ESTIMATE }
  const wordsPerSentence = words.length / sentences.length
  const syllablesPerWord = sum(words.map(({ text }) => estimateSyllables(text))) / words.length
  const ease = 206.835 - 1.015 * wordsPerSentence - 84.6 * syllablesPerWord
  return {
    fleschReadingEase: Math.round(ease),
    fleschKincaidGrade: roundToTenth(0.39 * wordsPerSentence + 11.8 * syllablesPerWord - 15.59),
    readabilityLabel: labelOf(ease, READABILITY_LABELS),
  }
}
