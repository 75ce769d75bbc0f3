import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import type { CanvasImage } from '@pages/foundation/data/library/library-decoration'
import { libraryKeys } from '@pages/foundation/data/library/library-keys'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { toast } from '@pages/foundation/kit/popups/toast'
import { translate } from '@pages/foundation/texts/translate'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import type { CanvasDrop, CanvasPlacement } from './canvas-placement'

type Images = readonly CanvasImage[]
type Patch = Partial<CanvasPlacement & Pick<CanvasImage, 'frame'>>
type Update = { readonly id: number; readonly patch: Patch }
type Addition = {
  readonly drop: CanvasDrop
  readonly arrange: (added: Images, shown: Images) => Images
}

const queryKey = libraryKeys.canvasImages()
/** Counts the updates, since the response to an older one must not revert a newer one. */
let lastUpdate = 0

const sayFailed = () => void toast.error(translate('overview.library.imageError'))

/** Changes show at once; one that fails is reported, and the stored pictures are read again. */
export function useCanvasImageActions() {
  const client = useQueryClient()
  const cancelFetch = () => client.cancelQueries({ queryKey, exact: true })
  const write = (change: (images: Images) => Images) =>
    client.setQueryData<Images>(
      queryKey,
      images => images && change(images).toSorted((a, b) => a.z - b.z || a.id - b.id),
    )
  const preview = (id: number, patch: Partial<CanvasImage>) =>
    write(images => images.map(image => (image.id === id ? { ...image, ...patch } : image)))
  const onError = () => {
    sayFailed()
    void refreshAfter(client, 'canvasImageChangeFailed')
  }

  const update = useMutation({
    mutationFn: ({ id, patch }: Update) => window.api.updateCanvasImage(id, patch),
    onMutate: async ({ id, patch }) => {
      lastUpdate += 1
      const order = lastUpdate
      await cancelFetch()
      preview(id, patch)
      return order
    },
    onSuccess: (image, _, order) => order === lastUpdate && preview(image.id, image),
    onError,
  })
  const toFront = useMutation({
    mutationFn: (id: number) => window.api.bringCanvasImageToFront(id),
    onSuccess: ({ id, z }) => cancelFetch().then(() => preview(id, { z })),
    onError,
  })
  const remove = useMutation({
    mutationFn: (id: number) => window.api.removeCanvasImage(id),
    onMutate: id =>
      cancelFetch().then(() => write(images => images.filter(image => image.id !== id))),
    onError,
  })

  const settle = async (added: Images, { arrange }: Addition) => {
    await cancelFetch()
    const shown = (client.getQueryData<Images>(queryKey) ?? []).filter(
      ({ id }) => !added.some(image => image.id === id),
    )
    const arranged = arrange(added, shown)
    write(() => [...shown, ...arranged])
    for (const [at, { id, anchor, anchorShelfId, x, y }] of arranged.entries()) {
      const patch = { anchor, anchorShelfId, x, y }
      const isMoved = Object.entries(patch).some(
        ([field, value]) => added[at]?.[field as keyof typeof patch] !== value,
      )
      if (isMoved) update.mutate({ id, patch })
    }
  }
  const add = useMutation({
    mutationFn: ({ imageId, drop }: Addition & { readonly imageId: number }) =>
      window.api.addCanvasImage(imageId, drop),
    onSuccess: (image, addition) => settle([image], addition),
    onError: sayFailed,
  })
  const upload = useMutation({
    mutationFn: uploadReadable,
    onSuccess: settle,
    onError: reportFailure,
    onSettled: (_images, _error, { projectId }) =>
      void refreshAfter(client, 'imagesAdded', { projectId }),
  })

  const changeImage = (id: number, patch: Patch) => {
    preview(id, patch)
    update.mutate({ id, patch })
  }
  return { changeImage, bringToFront: toFront.mutate, removeImage: remove.mutate, add, upload }
}

/** Reports a damaged file among several; the others are added. */
async function uploadReadable({ projectId, drop }: Addition & { readonly projectId: number }) {
  const before = await window.api.getCanvasImages()
  try {
    return await window.api.uploadCanvasImages(projectId, drop)
  } catch (error) {
    const all = await window.api.getCanvasImages()
    const added = all.filter(({ id }) => !before.some(image => image.id === id))
    if (added.length === 0) throw error
    reportFailure(error)
    return added
  }
}
