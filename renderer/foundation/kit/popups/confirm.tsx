import { atom, getDefaultStore, useAtomValue } from 'jotai'
import { DeleteConfirmDialog } from './delete-confirm-dialog'

type Question = {
  readonly title: string
  readonly description: string
  readonly warning?: string
  readonly confirmText: string
  /** Destructive when absent. */
  readonly confirmVariant?: 'default'
}

type OpenQuestion = Question & { readonly answer?: (isConfirmed: boolean) => void }

const store = getDefaultStore()
/** Keeps the texts after the answer, while the dialog fades out. */
const questionAtom = atom<OpenQuestion | null>(null)

/** Asks for confirmation in an action that goes on after its menu has closed. */
export function askToConfirm(question: Question): Promise<boolean> {
  store.get(questionAtom)?.answer?.(false)
  return new Promise(resolve => {
    const answer = (isConfirmed: boolean) => {
      store.set(questionAtom, question)
      resolve(isConfirmed)
    }
    store.set(questionAtom, { ...question, answer })
  })
}

/** Shows the questions of `askToConfirm`; mounted once. */
export function ConfirmHost() {
  const question = useAtomValue(questionAtom, { store })
  if (!question) return null
  const { answer, ...texts } = question
  return (
    <DeleteConfirmDialog
      {...texts}
      open={answer !== undefined}
      onOpenChange={() => answer?.(false)}
      onConfirm={() => answer?.(true)}
    />
  )
}
