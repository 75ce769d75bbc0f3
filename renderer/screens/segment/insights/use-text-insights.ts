import type { TextInsightsResult } from '@shared/prose/text-insights'
import type { Node } from '@tiptap/pm/model'
import { startTransition, useEffect, useState } from 'react'
import { analyse } from './analyse'

type Analysis = { readonly language: string | null; readonly insights: TextInsightsResult }

/** So that the tab, opened again on the same text, shows its figures at once. */
const completed = new WeakMap<Node, Analysis>()

/** Analyses a text off the page's thread. The last figures stay until newer ones are there. */
export function useTextInsights(doc: Node | null, language: string | null) {
  const [analysis, setAnalysis] = useState(doc ? completed.get(doc) : undefined)
  const [isError, setError] = useState(false)
  useEffect(() => {
    if (!doc) return
    setError(false)
    const known = completed.get(doc)
    if (known?.language === language) return setAnalysis(known)
    const run = new AbortController()
    const finish = async () => {
      const insights = await analyse<TextInsightsResult>(
        { content: doc.toJSON(), language },
        run.signal,
      )
      completed.set(doc, { language, insights })
      // the charts have hundreds of elements, and must not delay a key
      startTransition(() => setAnalysis({ language, insights }))
    }
    finish().catch(() => setError(!run.signal.aborted))
    return () => run.abort()
  }, [doc, language])
  return { insights: analysis?.insights, isError }
}
