/** What the main process says in the system's own dialogs. The pages do without it. */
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
  /** The kinds of files that a dialog offers. */
  fileKinds: {
    audio: 'Audio',
    docx: 'Word document',
    fonts: 'Fonts',
    html: 'HTML',
    image: 'Image',
    images: 'Images',
    markdown: 'Markdown',
    png: 'PNG image',
    theme: 'Larkspine theme',
  },
  runScript: {
    message: 'Run this script?',
    detail:
      'It can read and change your workspace and all your other files. Only run a script from someone you trust. The workspace is backed up first.',
    cancel: 'Cancel',
    run: 'Run script',
  },
} as const
