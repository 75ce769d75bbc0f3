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
      nameUpdated: 'Name updated',
      failedUpdateName: 'Failed update name',
      fileSize: 'File size',
      unknown: 'Unknown',
      download: 'Download',
      downloaded: 'Downloaded',
      downloadFailed: 'Download failed',
      usedInWorkspace: 'Used in workspace',
      workspaceProfile: 'Workspace profile',
      profileAvatar: 'Profile avatar',
    },
  },
  imageSelector: {
    searchPlaceholder: 'Search placeholder',
    loadingImages: 'Loading images',
    uploading: 'Uploading',
    tryAdjustingFilters: 'Try adjusting filters',
    addSelected: 'Add {{count}} image',
    addSelected_other: 'Add {{count}} images',
  },
} as const
