export const onboardingTexts = {
  setup: {
    details: {
      authorName: 'Author Name',
      authorNameHint: 'Readers see this name on your title page. You can change it later.',
      subtitle: "Let's start with the basics",
      title: 'Your workspace',
      workspaceNameHint: 'All your books live in one workspace. It becomes a folder of this name.',
      workspaceNamePlaceholder: 'My Writing',
    },
    errors: {
      folderDialogFailed: 'Could not open the folder picker. Please try again.',
      restoreFailed:
        'Failed to restore from the selected folder. Please make sure it contains a valid project structure.',
    },
    recovery: {
      backupListLabel: 'Backups',
      diagnosticsFailed: 'Could not save the details. Please try again.',
      diagnosticsSaved: 'Saved to {{path}}',
      lostWorkspace:
        'Nothing was found in {{folder}}. If that is on another drive, plug it in and start Larkspine again.',
      lostWorkspaceCopies:
        'Copies of your daily backups are in {{copyFolder}}. To go on from one, copy its larkspine-data.db into the folder above, move any larkspine-data.db-wal out of that folder, and start Larkspine again.',
      restoreBackup: 'Restore a backup',
      restoreDescription:
        'Your workspace goes back to the state of this backup. What is there now is kept as a backup of its own.',
      restoreSelected: 'Restore this backup',
      restoring: 'Restoring…',
      saveCrashDetails: 'Save details for support',
      startupFailed:
        'Larkspine could not open your workspace. Your files have not been changed. Start Larkspine again, or go back to a backup.',
      windowCrashed:
        'The window stopped working. Everything that was saved is safe. Please start Larkspine again.',
    },
    storage: {
      author: 'Author',
      chooseFolder: 'Choose a folder',
      createWorkspace: 'Create workspace',
      creating: 'Creating your workspace…',
      folderHint: 'Best on this computer, in your documents for example.',
      folderLabel: 'Folder',
      subtitle: 'Everything you write is kept on this computer, in a folder of your choice.',
      title: 'Where should it live?',
      willCreateAt: 'Your workspace will be here:',
    },
    welcome: {
      bundledThemes: 'Themes',
      checklistTitle: 'Three small steps',
      restore: 'Restore from existing folder',
      step1: 'Name your workspace directory',
      step2: 'Choose where to store it',
      step3: 'Start creating projects!',
      tagline: 'A quiet place for your book and the world around it.',
      title: 'Welcome to Larkspine',
    },
    window: 'Window',
  },
  noProject: {
    headline: 'What are you going to write?',
    organizeDescription:
      'Keep scenes and chapters as segments, and move them until the story fits.',
    organizeTitle: 'Write in any order',
    subheadline: 'Your first project is one book, with everything that belongs to it.',
    welcome: 'Welcome',
    worldDescription: 'Keep people, places and ideas as concepts, and mention them as you write.',
    worldTitle: 'Know your world',
  },
  tutorial: {
    demo: {
      pause: 'Pause',
      play: 'Play',
      replay: 'Play again',
      unavailable: 'This video can’t be played.',
    },
    pages: {
      '0': {
        title: 'Quick setup',
        description: 'Create a project and choose an image',
      },
      '1': {
        title: 'Segments and Folders',
        description: 'Create a folder, a segment, and a concept type',
      },
      '2': {
        title: 'Introduce your Characters and voices',
        description: "Let's explore mentions, dialog and voices",
      },
      '3': {
        title: 'Define relationships',
        description: 'Connect your concepts together through the relationship',
      },
      '4': {
        title: 'Concepts are flexible',
        description: "Let's explore a different kind of concept. Call it an event",
      },
      '5': {
        title: 'Organise your narrative',
        description:
          "See how you can structure your narrative. You're free to make your own structure",
      },
      '6': {
        title: 'Assemble your manuscript',
        description: "Now it's all coming together. Create your manuscript",
      },
      '7': {
        title: 'Bring it all together',
        description: 'Adjust your manuscript’s appearance, preview the result, and export a PDF.',
      },
    },
  },
} as const
