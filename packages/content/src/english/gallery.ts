/**
 * Supplies the English wording for browsing, inspecting, deleting and picking images, as one
 * nested constant without logic. Callers reach a text by its key path and fill the {{...}} slots,
 * whose names must stay as they are or the value has nowhere to go. Keys ending in _one and _other
 * are plural forms picked by count: deleteUsed with 1 gives "1 place will lose it.", with 3 "3
 * places will lose it.". In imageSelector the key without a suffix serves as the singular, beside
 * addSelected_other. The as const keeps each text as a literal, read-only type, at compile time
 * only; nothing is frozen at run time.
 */
export const galleryTexts = {
  gallery: {
    searchPlaceholder: 'Search images',
    breadcrumb: {
      all: 'All images ({{total}})',
      filtered: 'Filtered images ({{count}} of {{total}})',
    },
    empty: {
      withFilters: 'No images match your current filters.',
      withoutFilters: 'Add your first image to get started.',
    },
    toasts: {
      deleted: 'Image deleted',
      deleteFailed: 'Failed to delete image',
    },
    imageDialog: {
      nameUpdated: 'Image name updated',
      failedUpdateName: 'Failed to update image name',
      fileSize: 'File size',
      unknown: 'Unknown',
      download: 'Download',
      downloaded: 'Image downloaded',
      downloadFailed: 'Failed to download image',
      usedInWorkspace: 'Used in workspace - {{count}}',
      name: 'Image name',
      deleteQuestion: 'Are you sure you want to delete this image?',
      deleteUsed_one: '{{count}} place will lose it.',
      deleteUsed_other: '{{count}} places will lose it.',
      deleteShown: 'Texts keep it.',
    },
    usage: {
      sources: {
        project: 'Project',
        concept: 'Concept',
        segment: 'Segment',
        note: 'Note',
        folder: 'Folder',
        block: 'Saved block',
        manuscript: 'Manuscript',
        map: 'Map',
        library: 'Library',
        profile: 'Workspace profile',
      },
      types: {
        project: 'Project image',
        displayed: 'Displayed',
        attached: 'Attached',
        header: 'Header',
        editor: 'Editor block',
        cover: 'Cover',
        background: 'Background',
        playlist: 'Playlist cover',
        avatar: 'Profile avatar',
      },
    },
    welcome: {
      title: 'No images yet',
      description:
        'Build your visual library with reference images, character art, maps, and inspiration. Organise your creative assets in one place.',
      upload: 'Upload your first image',
      characters: {
        title: 'Character Art',
        text: 'Collect portraits, concept art and outfit variations, so that a face stays the same from the first chapter to the last.',
      },
      world: {
        title: 'World Building',
        text: 'Collect maps, landscapes and architecture, and whatever catches the atmosphere of your settings.',
      },
      inspiration: {
        title: 'Inspiration',
        text: 'Collect mood boards, palettes and styles that bring you back into the tone of the story.',
      },
      research: {
        title: 'Research',
        text: 'Collect historical artefacts, clothing and cultural detail that you want to get right.',
      },
    },
  },
  imageSelector: {
    searchPlaceholder: 'Search media...',
    loadingImages: 'Loading images...',
    uploading: 'Uploading...',
    tryAdjustingFilters: 'Try adjusting your search terms or filters',
    addSelected: 'Add {{count}} image',
    addSelected_other: 'Add {{count}} images',
  },
} as const
