import { toast } from '@pages/foundation/kit/popups/toast'

let notice: string | undefined

/** Stays until the writer closes it, or the next one takes its place. */
export function showExportNotice(
  kind: 'error' | 'warning',
  title: string,
  description?: string,
): void {
  dismissExportNotice()
  notice = toast[kind](title, { description, persists: true })
}

/** For a menu that opens: the notice would lie on top of it. */
export function dismissExportNotice(): void {
  if (notice) toast.dismiss(notice)
}
