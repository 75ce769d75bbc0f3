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
      workspaceProfile: 'Workspace profile',
      profileAvatar: 'Profile avatar',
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
