/**
 * Provides the English wording for the first run: setting up or recovering a workspace, the empty
 * state before any project, the guided tour and the tutorial pages. Some texts are assembled from
 * others: folderPath.description starts with a {{reason}} that must be a whole sentence, since "Or
 * type the path of the folder here." follows it. Several sentences quote a button by its wording,
 * so they must change together with it: recovery.lostWorkspace names “Restore from existing
 * folder”, which is welcome.restore in this same object. Tour instructions likewise name the
 * control to press. Tutorial pages are keyed by the strings '0' to '7', so inserting a page in the
 * middle shifts the ones after it.
 */
export const onboardingTexts = {
  setup: {
    details: {
      authorName: 'Author Name',
      authorNameHint:
        'Exported books carry this name as their author. You can change it later in your profile.',
      subtitle: "Let's start with the basics",
      title: 'Your workspace',
      workspaceNameHint: 'All your books live in one workspace. It becomes a folder of this name.',
      workspaceNamePlaceholder: 'My Writing',
    },
    errors: {
      restoreFailed:
        'Failed to restore from the selected folder. Please make sure it contains a valid project structure.',
    },
    folderPath: {
      description: '{{reason}} Or type the path of the folder here.',
      label: 'Path',
      title: 'Where is the folder?',
      use: 'Use this folder',
    },
    foundBackups: {
      title: 'Go back to a backup',
      inFolder:
        'There is no workspace in this folder, but there are backups of one. Which one shall your new workspace begin with?',
      inWorkspace: 'The workspace “{{workspace}}” does not open. It has backups, though.',
      newerWords:
        'If you used sync, switch it on afterwards: it brings what you wrote since that backup.',
    },
    foundWorkspaces: {
      title: 'Which workspace?',
      description: 'There are several in this folder. The one that you wrote in last comes first.',
      listLabel: 'Workspaces',
      open: 'Open workspace',
    },
    recovery: {
      backupListLabel: 'Backups',
      diagnosticsFailed: 'Could not save the details. {{reason}}',
      diagnosticsSaved: 'Saved to {{path}}',
      lostWorkspace:
        'Nothing was found in {{folder}}. If that is on another drive, plug it in and start again. If you moved it, press “Restore from existing folder”.',
      newWorkspace: 'Begin a new workspace',
      noBackups: 'No backup was found on this computer.',
      restoreBackup: 'Restore a backup',
      restoreDescription:
        'Your workspace goes back to the state of this backup. What is there now is kept as a backup of its own.',
      restoreElsewhere: 'Restore it in another place',
      restoreSelected: 'Restore this backup',
      restoring: 'Restoring…',
      savedIsSafe: 'Everything that was saved is safe.',
      saveCrashDetails: 'Save details for support',
      startAgain: 'Start again',
      startupFailed: 'Larkspine could not open your workspace',
      windowCrashed: 'The window stopped working',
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
      formerWorkspace:
        'Larkspine’s settings are gone from this computer, but your books were found in {{folder}}.',
      openFormer: 'Open “{{name}}”',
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
  tour: {
    done: 'Done',
    skipHint: 'Press Next again to leave this out.',
    waitHint: 'One moment, the next step is not there yet. Press Next to go on without it.',
    welcome: {
      title: 'Shall we begin your first book?',
      description: 'A short walk to a first scene and a first character, in a project of your own.',
      begin: 'Show me around',
      decline: 'No, thanks',
    },
    project: {
      title: 'Everything begins with a project',
      description: 'A project is one book, with all that belongs to it.',
      instruction: 'Press New project.',
    },
    name: {
      title: 'Give your book a name',
      description: 'Any name will do. You can change it here at any time.',
      instruction: 'Type a name and press Enter.',
    },
    segments: {
      title: 'Your text lives here',
      description: 'It is made of segments: scenes, chapters, or whatever size suits you.',
    },
    scene: {
      title: 'Write the first one',
      description: 'It doesn’t have to be the beginning of the story.',
      instruction: 'Press Write the first segment.',
    },
    writing: {
      title: 'This is your page',
      description:
        'The title goes here, and your story below it. Everything is saved as you write.',
    },
    panel: {
      title: 'There is more beside the text',
      description: 'Whatever you know about a scene can stand next to it, and out of your way.',
      instruction: 'Press this button to open the panel.',
    },
    details: {
      title: 'Details, voices and words',
      description: 'Notes and connections are here, who speaks, and which words come often.',
    },
    character: {
      title: 'Who is it about?',
      description:
        'People, places, things and ideas are concepts. Make one for your main character.',
      instruction: 'Press Create concept.',
    },
    characterName: {
      title: 'Give your character a name',
      description: 'The name goes here, and everything you know about them below it.',
    },
    type: {
      title: 'What it is',
      description:
        'Later, you can give it a type here, such as “Character”. Concepts of a kind stay together.',
    },
    relationships: {
      title: 'Who belongs to whom',
      description:
        'Later, you can connect people, places and scenes here, and go from one to the other.',
    },
    study: {
      title: 'Back to the study',
      description: 'It shows how your book is growing, and what you wrote last.',
    },
    help: {
      title: 'Help is always here',
      description: 'The guide tells the rest, step by step. Enjoy your writing!',
    },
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
