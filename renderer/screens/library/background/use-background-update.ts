/*
 * Saves changes to the overview's background and shows them before the save is done. Each patch is
 * merged into the query cache first, then the answer of the window API replaces the merged guess,
 * and a failure shows a toast and starts a refresh.
 */
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import type { OverviewBackground } from '@pages/foundation/data/library/library-decoration'
import { libraryKeys } from '@pages/foundation/data/library/library-keys'
import type { WindowApi } from '@pages/foundation/data/window-api'
import { toast } from '@pages/foundation/kit/popups/toast'
import { translate } from '@pages/foundation/texts/translate'
import { useMutation, useQueryClient } from '@tanstack/react-query'

type BackgroundChange = Parameters<WindowApi['updateOverviewBackground']>[0]

const queryKey = libraryKeys.overviewBackground()
const mutationKey = ['library', 'background']

/** A newly chosen image shows once the main process has answered with its address. */
const mergeBackgroundPatch = (
  background: OverviewBackground,
  { mode, imageId, ...settings }: BackgroundChange,
) =>
  ({
    mode: mode ?? background.mode,
    image: imageId === null ? null : background.image,
    settings: { ...background.settings, ...settings },
  }) as OverviewBackground

export function useOverviewBackgroundUpdate() {
  const client = useQueryClient()
  // With nothing cached the updater returns undefined, and the cache stays empty.
  const preview = (change: BackgroundChange) =>
    void client.setQueryData<OverviewBackground>(
      queryKey,
      background => background && mergeBackgroundPatch(background, change),
    )
  const { mutate: update } = useMutation({
    mutationKey,
    mutationFn: (change: BackgroundChange) => window.api.updateOverviewBackground(change),
    // Cancelling comes first, since a fetch that ended after the preview would put the old
    // background back.
    onMutate: change => client.cancelQueries({ queryKey, exact: true }).then(() => preview(change)),
    // This save still counts as pending here, so 1 means that it is the last one. With two under
    // way the count is 2, and the first answer is dropped instead of undoing the second preview.
    onSuccess: background =>
      client.isMutating({ mutationKey }) === 1 && client.setQueryData(queryKey, background),
    onError: () => {
      toast.error(translate('overview.library.saveError'))
      void refreshAfter(client, 'libraryBackgroundChangeFailed')
    },
  })
  return { preview, update }
}
