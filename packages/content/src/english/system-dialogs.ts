/**
 * What the main process says in the system's own dialogs. It doesn't know the interface language, so
 * these stay English and are no part of `englishTexts`.
 */
export const systemDialogTexts = {
  addMusic: 'Add music',
  downloadImage: 'Download Image',
  export: 'Export',
  exportAsEpub: 'Export as EPUB',
  exportAsPdf: 'Export as PDF',
  exportDebugLogs: 'Export Debug Logs',
  saveConceptGraph: 'Save Concept Graph',
  saveMap: 'Save Map',
  saveShareSnippet: 'Save Share Snippet',
  selectMigrationScript: 'Select Migration Script',
  /** The kinds of files that a dialog offers; a format's own name needs no text. */
  fileKinds: {
    audio: 'Audio',
    fonts: 'Fonts',
    image: 'Image',
    images: 'Images',
    png: 'PNG image',
  },
  runScript: {
    message: 'Run this script?',
    detail:
      'It can read and change your workspace and all your other files. Only run a script from someone you trust. The workspace is backed up first.',
    cancel: 'Cancel',
    run: 'Run script',
  },
} as const
