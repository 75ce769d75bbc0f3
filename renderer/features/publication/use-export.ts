import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { messageOf } from '@shared/utils/message-of'
import { useMutation, useMutationState, useQueryClient } from '@tanstack/react-query'
import type { ExportFormat } from './export-formats'
import { showExportNotice } from './export-notice'

const mutationKey = ['export']

/**
 * Runs one export at a time in the whole window. It goes on when its menu closes. A cancelled one
 * says nothing, a failed one says why.
 */
export function useExport<Format extends ExportFormat>(
  exportAs: (format: Format) => Promise<string | null>,
  { announcesSuccess = false } = {},
) {
  const { t } = useTranslation()
  const client = useQueryClient()
  const [runningFormat] = useMutationState({
    filters: { mutationKey, status: 'pending' },
    select: ({ state }) => state.variables as ExportFormat,
  })
  const { mutate } = useMutation({
    mutationKey,
    gcTime: 0,
    mutationFn: (format: Format) => exportAs(format),
    onSuccess: (path, chosen) => {
      const format: ExportFormat = chosen
      if (path && announcesSuccess) toast.success(t(`topbarSettings.toasts.export${format}Success`))
    },
    onError: (error, chosen) => {
      const format: ExportFormat = chosen
      console.error(`${format} export failed:`, error)
      showExportNotice('error', t(`topbarSettings.toasts.export${format}Failed`), messageOf(error))
    },
  })
  const start = (format: Format) => {
    if (client.isMutating({ mutationKey }) === 0) mutate(format)
  }
  return { runningFormat, start }
}
