import { useProjectImages } from '@pages/foundation/data/images/project-images'
import { Button } from '@pages/foundation/kit/button'
import { Textarea } from '@pages/foundation/kit/fields/input'
import {
  Dialog,
  DialogContent,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { toast } from '@pages/foundation/kit/popups/toast'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@pages/foundation/kit/tabs'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useMutation } from '@tanstack/react-query'
import { atom, useAtom } from 'jotai'
import { useMemo, useState } from 'react'
import { renderSnippetImage, type Snippet } from './drawing/render-snippet-image'
import { SnippetBackgroundPanel } from './panels/snippet-background-panel'
import { SnippetDecorationPanel } from './panels/snippet-decoration-panel'
import { SnippetShapePanel } from './panels/snippet-shape-panel'
import { SnippetPreview } from './snippet-preview'
import {
  limitSnippetText,
  plainParagraphs,
  SNIPPET_MAX_CHARACTERS,
  SNIPPET_MAX_LINES,
  type SnippetPassage,
  snippetPlainText,
} from './snippet-text'
import { DEFAULT_SNIPPET_THEME, type SnippetTheme } from './snippet-theme'

/** The next snippet looks like the last one, until the program ends. */
const themeAtom = atom<SnippetTheme>(DEFAULT_SNIPPET_THEME)

const PANELS = [
  ['shape', SnippetShapePanel],
  ['background', SnippetBackgroundPanel],
  ['decor', SnippetDecorationPanel],
] as const

type Props = {
  readonly projectId: number
  readonly passage: SnippetPassage
  readonly onClose: () => void
}

/** Turns a passage into a picture. Mounted while it is open. */
export function ShareSnippetDialog({ projectId, passage, onClose }: Props) {
  const { t } = useTranslation()
  const [theme, setTheme] = useAtom(themeAtom)
  const selectedText = useMemo(() => snippetPlainText(passage.paragraphs), [passage])
  const [text, setText] = useState(() => limitSnippetText(selectedText).trim())
  const image = useProjectImages(projectId).data?.find(({ id }) => id === theme.backgroundImageId)
  const backgroundImageUrl = image?.url ?? null
  const snippet = useMemo(() => {
    const paragraphs = text === selectedText ? passage.paragraphs : plainParagraphs(text)
    return { paragraphs, theme, backgroundImageUrl, language: passage.language }
  }, [text, selectedText, passage, theme, backgroundImageUrl])
  const download = useMutation({
    mutationFn: saveSnippet,
    onSuccess: path => {
      if (path === null) return
      toast.success(t('editor.shareSnippet.saved'))
      onClose()
    },
    onError: ({ message }) => toast.error(message || t('editor.shareSnippet.saveFailed')),
  })
  const change = (changes: Partial<SnippetTheme>) => setTheme(now => ({ ...now, ...changes }))
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent className="flex h-[min(46rem,92vh)] max-w-5xl flex-col">
        <DialogHeader>
          <DialogTitle>{t('editor.shareSnippet.title')}</DialogTitle>
        </DialogHeader>
        <div className="grid min-h-0 flex-1 grid-cols-[1fr_19rem] grid-rows-1 gap-4 max-sm:-mx-2 max-sm:block max-sm:overflow-y-auto max-sm:px-2">
          <SnippetPreview snippet={snippet} />
          <div className="flex min-h-0 flex-col gap-1">
            <Textarea
              aria-label={t('editor.shareSnippet.passage')}
              className="h-28 max-h-28 flex-none resize-none"
              value={text}
              onChange={event => setText(limitSnippetText(event.target.value))}
            />
            <p className="text-end text-muted-foreground text-xs tabular-nums">
              {t('editor.shareSnippet.length', {
                length: text.trim().length,
                limit: SNIPPET_MAX_CHARACTERS,
              })}
            </p>
            <Tabs defaultValue="shape" className="min-h-0 flex-1">
              <TabsList variant="line">
                {PANELS.map(([id]) => (
                  <TabsTrigger key={id} value={id}>
                    {t(`editor.shareSnippet.tabs.${id}`)}
                  </TabsTrigger>
                ))}
              </TabsList>
              {PANELS.map(([id, Panel]) => (
                <TabsContent key={id} value={id} className="-mx-2 overflow-y-auto px-2 py-2">
                  <div className="grid grid-cols-1 gap-3">
                    <Panel {...{ theme, change, projectId, backgroundImageUrl }} />
                  </div>
                </TabsContent>
              ))}
            </Tabs>
          </div>
        </div>
        <DialogFooter className="flex-nowrap items-center">
          <p className="me-auto text-muted-foreground text-xs">
            {t('editor.shareSnippet.limits', {
              characters: SNIPPET_MAX_CHARACTERS,
              lines: SNIPPET_MAX_LINES,
            })}
            {limitSnippetText(selectedText) !== selectedText &&
              ` ${t('editor.shareSnippet.trimmed')}`}
          </p>
          <Button
            disabled={text.trim() === '' || download.isPending}
            onClick={() => download.mutate(snippet)}
          >
            {t(`editor.shareSnippet.${download.isPending ? 'saving' : 'download'}`)}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

/** On a canvas of its own, which no later change of the settings can draw over. */
async function saveSnippet(snippet: Snippet) {
  const canvas = document.createElement('canvas')
  await renderSnippetImage(canvas, snippet)
  const dataUrl = canvas.toDataURL('image/png')
  return window.api.saveShareSnippetPng({ dataUrl, defaultFileName: 'larkspine-snippet.png' })
}
