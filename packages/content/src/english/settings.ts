/**
 * Collects the English wording for settings, from appearance, profile and modules to sync,
 * backups, updates and licences. Plurals are picked by count even where another slot is printed:
 * wordsAdded with count 1200 and formatted "1,200" reads "1,200 words added", and devicesBehind
 * prints only {{devices}}, so count must still be passed. Where only a _one key stands beside a
 * plain key, as with pending, the plain one is the plural: 1 gives "1 page waiting", 3 "3 pages
 * waiting". Hyphenated keys under online.errors need quotes and must match their codes exactly.
 * The em tags in freePromise are markup that a rewording has to keep paired.
 */
export const settingsTexts = {
  settings: {
    emailSupport: 'Write to {{supportEmail}}',
    helpDiscordDescription: 'Ask other writers, show what you make, and hear what is new.',
    helpDiscordTitle: 'Talk with other writers',
    helpEmailDescription: 'Something does not work, or you have a question? Write to us.',
    helpEmailTitle: 'Write to us',
    groups: {
      data: 'Your data',
      support: 'Support',
      troubleshooting: 'Troubleshooting',
      workspace: 'Workspace',
    },
    search: {
      noResults: 'Nothing found for “{{query}}”',
      placeholder: 'Search settings',
    },
    sections: {
      backupsSync: 'Backups & Sync',
      editor: 'Editor',
      help: 'Help',
      import: 'Import',
      updates: 'Updates',
    },
  },
  workspace: {
    editorAppearance: {
      imageFit: 'Image fit',
      previewDescription: 'How your text will look',
      previewError: 'The preview could not be loaded. Try again',
      typography: 'Type',
    },
    fonts: {
      interface: {
        title: 'Interface font',
        description: 'For menus, lists and buttons.',
      },
      titles: {
        description: 'For the names of books, chapters and pages.',
      },
      custom: {
        addFailed: 'Failed to add custom font',
        added: 'Added {{count}} custom font(s)',
        removeFailed: 'Failed to remove custom font',
        skipped: 'Skipped {{count}} file(s)',
      },
    },
    scale: {
      ariaLabel: 'Size of everything, in percent',
      description: 'Makes everything in the window larger or smaller.',
      title: 'Interface size',
    },
    split: {
      tileToLeft: 'Open on the left',
      tileToRight: 'Open on the right',
    },
    textScale: {
      ariaLabel: 'Size of the text, in percent',
      description: 'Makes only the text of menus and lists larger or smaller.',
      title: 'Text size',
    },
    theme: {
      description: 'The colours of the whole program.',
      customTheme: {
        errors: {
          deleteFailed: 'Failed to delete theme',
          exportFailed: 'Failed to export theme',
          importFailed: 'Failed to import theme',
          loadFailed: 'Your themes could not be loaded.',
          nameRequired: 'Theme name is required.',
          notATheme: 'This file is not a Larkspine theme.',
          saveFailed: 'Failed to save theme',
        },
        exported: 'Theme exported',
        import: 'Import theme',
        imported: 'Theme imported',
        name: 'Theme name',
        saveNew: 'Save as a new theme',
        saved: 'Theme saved',
      },
      mode: {
        title: 'Appearance mode',
        description: 'Light or dark, or as your system has it.',
        system: 'System',
        light: 'Light',
        dark: 'Dark',
      },
      projectAppearance: {
        title: 'Use project-specific appearance',
      },
    },
  },
  profile: {
    avatar: {
      changeAria: 'Change profile photo',
      chooseAria: 'Choose profile photo',
      remove: 'Remove photo',
    },
    displayName: {
      label: 'Display name',
    },
    description: {
      placeholder: 'Add a description',
    },
    visibility: {
      label: 'World page visibility',
      public: 'Public',
      private: 'Private',
      publicHint: 'Anyone with the link can see your world page. Select to make it private.',
      privateHint: 'Your world page is hidden. Select to make it public.',
      offlineHint: 'Applies to your world page once you connect a username.',
    },
    joined: 'Joined {{date}}',
    world: {
      label: 'World page',
    },
    tabs: {
      label: 'Profile views',
      writing: 'Writing',
    },
    metrics: {
      totalWords: 'Total words',
      currentStreak: 'Current streak',
      longestStreak: 'Longest streak',
      days_one: '{{count}} day',
      days_other: '{{count}} days',
    },
    activity: {
      year: 'Activity year',
      recent: 'Recent writing days',
      empty: 'No writing recorded in {{year}}.',
      wordsAdded_one: '{{formatted}} word added',
      wordsAdded_other: '{{formatted}} words added',
      wordsRemoved_one: '{{formatted}} removed',
      wordsRemoved_other: '{{formatted}} removed',
    },
    projects: {
      title: 'Top projects',
      archived: 'Archived',
      empty: 'No projects yet.',
    },
    errors: {
      nameRequired: 'Name cannot be empty',
      updateFailed: 'Failed to update profile',
      syncFailed:
        'Saved on this computer, but your world page could not be updated. Your next change will try again.',
    },
  },
  languageSettings: {
    completionPercent: '{{percent}}% translated',
    install: 'Install',
    installComplete: '{{language}} installed.',
    installFailed: 'Could not install this language. Please try again.',
    installed: 'Installed',
    installedOffline: 'On this computer',
    installedVersion: 'Version {{version}}',
    refreshComplete: '{{language}} refreshed.',
    refreshFailed: 'Could not refresh this language. Please try again.',
    title: 'Language of Larkspine',
    updateAvailable: 'Update available',
  },
  dictionary: {
    clearDialogDescription:
      'This will remove all {{count}} {{wordLabel}} from your custom dictionary. This action cannot be undone.',
    clearDialogTitle: 'Clear Custom Dictionary?',
    clearDictionary: 'Clear Dictionary',
    empty: 'No words yet',
    emptyHint: 'Names and invented words that you add here are no longer marked as mistakes.',
    enableSpellcheckToChange: 'Could not update spellcheck. Please try again.',
    enterWord: 'Enter a word to add...',
    failedToUpdateSpellcheck: 'Failed to update spellcheck.',
    loadFailed: 'Could not read your dictionary.',
    loading: 'Loading your words…',
    removeWord: 'Remove {{word}}',
    searchWords: 'Search words...',
    word: 'Word',
    yourDictionary: 'Your dictionary',
  },
  modules: {
    appIntegrations: {
      discordRichPresence: {
        description: 'Shows on Discord that you are writing. You choose what others see.',
        preview: 'What others see',
        previewDefaultDetails: 'Writing with Larkspine',
        previewHeading: 'Playing Larkspine',
        previewPageName: 'Chapter 3',
        previewProjectName: 'Writing in The Lighthouse',
        previewProjectWordCount: 'Project total: 48,300 words',
        previewWordCount: '1,240 words',
        privateDetail: 'May give your story away',
        projectName: 'Project name',
        title: 'Discord',
        toggleAria: 'Show on Discord that I am writing',
        shareProjectName: 'Project name',
        shareProjectNameDescription: 'The name of the open project.',
        sharePageName: 'Page name',
        sharePageNameDescription: 'The name of the segment, concept or page you are on.',
        shareWordCount: 'Words of the page',
        shareWordCountDescription: 'How many words the open page has.',
        shareProjectWordCount: 'Words of the project',
        shareProjectWordCountDescription: 'How many words the whole project has.',
      },
      title: 'Connections to other services',
    },
    available: 'What this project uses',
    toggleAria: 'Turn {{module}} on or off',
    items: {
      harper: {
        label: 'Harper',
        description: 'Local English grammar and punctuation checking in your editors.',
        disabledDescription: 'Turning this off stops grammar checking and removes its underlines.',
      },
      timeline: {
        label: 'Timeline & Chronology',
        description: 'Chronology view, calendar tools, and concept dates.',
        disabledDescription:
          'Turning this off hides Chronology and calendar-related controls. Timeline settings and dates are not deleted and will reappear when enabled.',
      },
      manuscript: {
        label: 'Manuscript',
        description: 'Manuscript composition and paginated preview.',
        disabledDescription:
          'Turning this off hides manuscript composition and preview controls. Existing manuscripts will not be deleted and will reappear if you turn the module back on.',
      },
      storygraph: {
        label: 'Story Graph',
        description: 'Relationship graph on Dashboard.',
        disabledDescription:
          'Turning this off hides Story Graph on Dashboard. Existing concepts and relationships are not deleted and will reappear if you turn the module back on.',
      },
      kanban: {
        label: 'Kanban',
        description: 'Task board powered by Kanban-scoped tags and notes.',
        disabledDescription:
          'Turning this off hides the Kanban board. Existing Kanban tags and note assignments are not deleted and will reappear if you turn the module back on.',
      },
      map: {
        label: 'Cartography',
        description: 'Map editor, pins, regions, and cartography tools.',
        disabledDescription:
          'Turning this off hides the Cartography workspace. Existing maps, pins, regions, and artwork are not deleted and will reappear if you turn the module back on.',
      },
      music: {
        label: 'Music',
        description: 'Listen to local audio while writing.',
        disabledDescription:
          'Turning this off stops playback and hides the player. Imported tracks remain available when you turn it back on.',
      },
    },
  },
  online: {
    errors: {
      unavailable: 'The website can’t be reached right now. Please try again later.',
      disabled: 'Online is turned off.',
      'invalid-input': 'Please check what you have typed.',
      'rate-limited': 'That was a little too often. Wait a few minutes, then try again.',
      cancelled: 'Cancelled.',
      'invalid-code': 'This code is not right. Check it, or ask for a new one.',
      'no-reservation': 'No username is reserved for this e-mail address. Reserve one first.',
      'sign-in-again': 'Please connect your username again.',
      'storage-unavailable':
        'This computer can’t open the saved connection. Please connect your username again.',
      'revocation-unconfirmed':
        'You are disconnected on this computer. The website could not be told, so the connection there ends by itself.',
    },
    integration: {
      description: 'Connects your workspace with a profile page on the Larkspine website.',
      offlineIntro: 'Without it, Larkspine still uses the internet for:',
      privacy: 'Your texts never leave this computer unless you share them.',
      title: 'Online',
      offlineReasons: {
        updates: 'updates, and the count of finished ones',
        languages: 'languages that you install',
        music: 'music that you download',
        linkPreviews: 'the titles of web links that you save',
      },
    },
    profile: {
      connect: 'Connect your username',
      connected: 'Your username is connected.',
      disconnect: 'Disconnect',
      emailPlaceholder: 'E-mail address',
      enable: 'Turn on Online',
      openWebsite: 'Open the website',
      reserve: 'Reserve a username',
      sessionOnly: 'Connected until you close Larkspine',
      status: {
        connected: 'Connected as @{{username}}',
        disabled: 'Online is off',
        notConnected: 'Not connected',
      },
      steps: {
        reserve: 'Choose a username on the website, then come back here.',
        email: 'We send a code to the e-mail address of your username.',
        code: 'Type the six digits from the e-mail.',
      },
      sendCode: 'Send code',
      codeLabel: 'Code',
    },
  },
  commands: {
    palette: {
      enterCommandMode: 'Enter command mode',
      closePalette: 'Close palette',
    },
    pageCommands: {
      title: 'Page Commands',
    },
    shortcuts: {
      title: 'Keyboard Shortcuts',
      change: 'Change shortcut',
      reset: 'Reset shortcut',
      enable: 'Enable shortcut',
      disable: 'Disable shortcut',
      disabled: 'Disabled',
      pressKeys: 'Press keys…',
      openGlobalSearch: 'Open global search',
      closeCurrentTab: 'Close current tab',
      backInTabHistory: 'Back in tab history',
      forwardInTabHistory: 'Forward in tab history',
      togglePrimarySidebar: 'Toggle primary sidebar',
      findInEditor: 'Find in editor',
      toggleSegmentConceptSidebar: 'Toggle right sidebar',
    },
  },
  updates: {
    backups: {
      copyFolder: {
        containsWorkspace: 'Your workspace lies inside this folder. Choose another one.',
        copyBehind: 'The newest backup has not been copied yet.',
        copyNow: 'Copy now',
        copyNowFailed: 'Could not copy the backup. Check the folder and try again.',
        failed: 'This folder can’t be used. Choose another one.',
        folderUnavailable:
          'This folder can’t be reached. Connect the drive, or choose another folder.',
        insideWorkspace: 'This folder lies inside your workspace. Choose one outside it.',
        nestedClouds:
          'This folder is synced by several services at once ({{providers}}). Choose a folder that only one of them syncs.',
        noCloudBackups:
          'Nothing seems to carry this folder off this computer. If the computer is lost, so are the copies.',
        noCloudSync:
          'Nothing seems to carry this folder to your other computers. Choose one that your cloud service syncs.',
        syncedAnotherWay: 'I sync it another way',
        useDefault: 'Keep copies on this computer',
      },
      copyInAppDataDescription:
        'Copies the newest backups to another place on this computer, in case the workspace folder is damaged or deleted.',
      copyInCloudFolderDescription:
        'Copies the newest backups to your sync folder. From there your cloud service takes them off this computer.',
      copyInFolderDescription: 'Copies the newest backups to your sync folder.',
      copyTitle: 'Backup copies',
      copyUnavailable: 'There is no place for copies yet.',
      createBackup: 'Create backup',
      deleteDescription: 'This backup will be gone for good.',
      description: 'Larkspine backs up your workspace every day. You can go back to any of these.',
      empty: 'No backups yet',
      figures_one: '{{count}} backup, {{size}}',
      figures_other: '{{count}} backups, {{size}}',
      filesTitle: 'Backups',
      localCopyFailed: 'Could not change backup copies. Please try again.',
      manualBackup: 'Made by hand',
      newestCopy: 'Newest copy: {{date}}',
      beforeRestoring: 'Automatic backup before restoring the one of {{date}}',
      restoreAndRestartConfirm:
        'Your workspace goes back to the state of this backup, and Larkspine starts again. What is there now is kept as a backup of its own.',
      restoreBackup: 'Restore backup',
      restoring: 'Restoring…',
      searchPlaceholder: 'Search backups',
      showLocalCopyFolderFailed: 'Could not show the folder.',
      syncFolderTitle: 'Sync folder',
      totalSize: 'Total size',
      folder: {
        loadFailed: 'The sync folder could not be loaded.',
        none: 'No sync folder yet',
        noneDescription:
          'Choose a folder that a cloud service carries between your computers. Sync and backup copies use it.',
        usedByEveryWorkspace: 'All your workspaces use this folder.',
      },
      sync: {
        chooseWorkspace: 'The folder holds more than one workspace. Which one is yours?',
        chooseWorkspaceFailed: 'Could not choose this workspace. Please try again.',
        deviceActions: 'Actions for {{device}}',
        deviceAlsoOpen: 'Open there now',
        deviceLastSaved: 'Last saved {{date}}',
        deviceLastSeen: 'Last seen {{date}}',
        deviceRetired: 'No longer syncing',
        devicesBehind: '{{devices}} don’t have your latest changes yet',
        devicesHaveLatest: '{{devices}} have your latest changes',
        devicesTitle: 'Your other computers',
        failed: 'Could not change sync. Please try again.',
        folderOverlapsWorkspace:
          'The sync folder and your workspace lie inside one another. Choose another sync folder.',
        load: 'Load changes from {{device}}',
        moveAndSync: 'Move the workspace and sync',
        offDescription:
          'Write on several computers. Choose a folder that they share, and your work follows you.',
        offInFolderDescription:
          'Write on several computers. Your work travels through the sync folder.',
        onInFolderDescription: 'Your work travels through the sync folder.',
        onlyThisComputer: 'Only this computer so far',
        removeDevice: 'Remove from the list',
        removeDeviceCancel: 'Keep',
        removeDeviceConfirm: 'Remove',
        removeDeviceDescription:
          'Its files leave the sync folder. What you wrote on {{device}} and synced is kept. When it syncs again, it comes back.',
        removeDeviceFailed: 'Could not remove {{device}}. Please try again.',
        removeDeviceOpenWarning:
          'Larkspine is open on {{device}}. Close it there first, or changes may be missing.',
        removeDeviceSuccess: '{{device}} removed.',
        removeDeviceTitle: 'Remove {{device}}?',
        removingDevice: 'Removing…',
        savedAt: 'Saved {{date}}',
        title: 'Sync between computers',
        useWorkspace: 'Use this one',
        useWorkspaceNamed: 'Use the workspace with {{projects}}',
        workspaceEmpty: 'No projects yet',
        workspaceInCloud:
          'Your workspace lies in a folder of {{provider}}. Syncing it there can damage it, so it has to move first.',
        workspaceSavedBy: '{{device}}, {{date}}',
        workspaceUnlisted: 'Projects unknown',
        copy: {
          description: 'This workspace was synced from another folder before:',
          failed: 'That did not work. Please try again.',
          originalGone: 'That folder is no longer there.',
          originalRemains: 'That folder still exists.',
          moved: {
            title: 'I moved the workspace',
            detail: 'It is the same workspace in a new place. Go on syncing.',
            action: 'Moved',
          },
          separate: {
            title: 'I made a copy',
            detail: 'It becomes a workspace of its own, and the other one stays as it is.',
            action: 'Copied',
          },
        },
        move: {
          confirm: 'Move and sync',
          description:
            '{{provider}} copies files while you write, which can damage your workspace. In a folder of this computer it is safe, and sync carries your work instead.',
          destinationEmpty: 'No folder chosen yet',
          destinationInCloud:
            'This folder belongs to {{provider}}, too. Choose one that stays on this computer.',
          destinationInvalid: 'This folder can’t be used. Choose another one.',
          destinationLabel: 'New place',
          failed: 'Could not move the workspace. It is still where it was.',
          movedWithoutSync:
            'Your workspace has moved, but sync is not on yet. Restart, then turn it on. The sync folder is {{folder}}.',
          moving: 'Moving…',
          otherComputers:
            'Larkspine on your other computers then syncs through the sync folder. Close it there before you go on.',
          restart: 'Restart',
          syncFolderLabel: 'Sync folder',
          title: 'Move your workspace out of {{provider}}',
        },
        devicesBehind_one: '{{devices}} doesn’t have your latest changes yet',
        devicesHaveLatest_one: '{{devices}} has your latest changes',
      },
    },
    checkForUpdates: 'Look for updates',
    checking: 'Looking…',
    progress: '{{transferred}} of {{total}}',
    statusLoadFailed: 'The update status could not be loaded.',
    whatsNew: 'What’s new',
    download: {
      downloadUpdate: 'Download update',
      installUpdate: 'Restart and install',
      newVersionAvailable: 'A new version is here',
    },
    facts: {
      released: 'Released',
      size: 'Size',
    },
    notification: {
      isAvailable: 'is available.',
    },
    state: {
      available: {
        description: 'You can go on writing while it downloads.',
        title: 'Larkspine {{version}} is available',
      },
      checking: {
        description: 'This takes a moment.',
        title: 'Looking for updates',
      },
      downloaded: {
        description: 'Larkspine saves your work, restarts and is up to date.',
        title: 'Larkspine {{version}} is ready',
      },
      downloading: {
        description: 'You can go on writing.',
        title: 'Downloading Larkspine {{version}}',
      },
      idle: {
        description: 'New versions are found by themselves.',
        title: 'Larkspine is up to date',
      },
      noFeed: {
        description: 'It runs from its sources, or its updates are switched off.',
        title: 'This copy of Larkspine does not update itself',
      },
      storeManaged: {
        description: 'New versions arrive through the store you got it from.',
        title: 'Your store keeps Larkspine up to date',
      },
    },
    toast: {
      backupCreated: 'Backup created.',
      backupDeleted: 'Backup deleted.',
      backupRestored: 'Backup restored.',
      failedCheck: 'Could not look for updates. Check your connection and try again.',
      failedCreateBackup: 'Could not create the backup. Check that there is enough disk space.',
      failedDeleteBackup: 'Could not delete the backup. Please try again.',
      failedDownload: 'Could not download the update. Please try again.',
      failedInstall: 'Could not install the update. Please try again.',
      failedRestoreBackup: 'Could not restore the backup. Your workspace is as it was.',
      failedUpdateGeneric: 'The update did not work. Please try again later.',
      restartByHand: 'Close Larkspine and start it again before you go on writing.',
      restoreLeftIncomplete:
        'The restore failed, and your workspace could not be put back completely.',
      restoredWithoutRestart: 'The backup was restored, but Larkspine could not start again.',
      restoreWaitingForSaves:
        'Your latest text is still being saved. Wait a moment, then try again.',
      unknownError: 'Unknown problem',
      updateDownloaded: 'Version {{version}} is ready to install.',
      updateError: 'The update did not work: {{message}}',
    },
  },
  readableBackups: {
    folder: {
      missing: 'No folder chosen yet',
      title: 'Folder for the copies',
    },
    formats: {
      docx: 'Word files',
      markdown: 'Markdown files',
    },
    lastSuccess: 'Last copied {{date}}',
    noProject: 'Open a project to set this up.',
    noSuccessfulRun: 'Nothing copied yet',
    pending: '{{count}} pages waiting',
    runNow: 'Copy now',
    statusLoadFailed: 'This could not be loaded.',
    readable: {
      description: 'Keeps every text of this project as a file that any computer can open.',
      detail:
        'A page is copied a little while after you change it. Changes you make to the copies don’t come back into Larkspine.',
      disabled: 'Turn this on to choose a folder.',
      enable: 'Keep readable copies',
    },
    toasts: {
      actionFailed: 'That did not work.',
      runComplete: 'All texts are copied.',
    },
    pending_one: '{{count}} page waiting',
    status: {
      idle: 'Ready',
      running: 'Copying the project…',
      complete: 'The whole project is copied',
      paused: 'Paused after a problem',
    },
  },
  workspaceLocation: {
    confirmAndMove: 'Move the workspace',
    confirmDescription: 'Everything moves to the new place, and Larkspine starts again.',
    confirmTitle: 'Move your workspace?',
    currentDataLocation: 'Where your workspace is',
    moving: 'Moving…',
    openAnother: 'Open another workspace',
    renameMenu: 'Rename',
    renameWorkspace: 'Rename workspace',
    typeToConfirm: 'Type {{name}} to go on',
    warningDoNotClose: 'Leave Larkspine open until it has finished.',
    warningFreeSpace: 'The new place needs enough room for everything.',
    workspaceNameFallback: 'workspace',
    errors: {
      changeDir: 'Could not open this workspace: {{message}}',
      move: 'Could not move the workspace. It is still where it was.',
      openInFiles: 'Could not show the folder.',
      openPicker: 'Could not open the folder picker. Please try again.',
      restart: 'Larkspine could not restart. Close it and start it again.',
      sameFolder: 'Your workspace is already there.',
    },
    rename: {
      confirmDescription: 'Its folder gets the new name, and Larkspine starts again.',
      error: 'Could not rename the workspace. Please try again.',
      renaming: 'Renaming…',
    },
    storage: {
      free: '{{size}} free',
      loadFailed: 'The space in use could not be worked out.',
      title: 'Storage',
      used: '{{size}} used',
      reclaimable: {
        description:
          'Larkspine doesn’t use these files. They go to the system’s trash, so you can still get them back.',
        details: '{{size}} · {{date}}',
        moveAllToTrash: 'Move all to the trash',
        moveToTrash: 'Move to the trash',
        moved: '{{count}} items moved to the trash.',
        nothingToFree: 'Nothing to tidy up',
        review: 'Review',
        showFailed: 'Could not show this file.',
        summary: '{{size}} can be freed',
        title: 'Files that are no longer needed',
        trashFailed: 'Could not move this to the trash.',
        moved_one: '{{count}} item moved to the trash.',
        reasons: {
          unlistedBackup: {
            title: 'Backups that are not in your list',
            description:
              'Folders of backups that were started but never finished, or that were put there by hand.',
          },
          unusedDatabase: {
            title: 'Old databases',
            description: 'Left behind by earlier versions or restores.',
          },
        },
      },
      categories: {
        database: 'Texts',
        media: 'Images and music',
        backups: 'Backups',
        backupCopies: 'Backup copies',
        sync: 'Sync',
        other: 'Other',
      },
    },
  },
  importSettings: {
    errors: {
      dropSupported: 'Choose Word or Markdown files.',
      importFailed: 'Could not import this. Your project has not been changed.',
      parse: 'This file could not be read.',
      someSkipped: 'Some files were left out. Only Word and Markdown files can be imported.',
    },
  },
  debug: {
    console: {
      filters: {
        all: 'All',
      },
    },
  },
  supportSettings: {
    cta: 'Become a member',
    freePromise: 'Larkspine is free, and your books stay <em>yours</em>.',
    heroTitle: 'Made for people who write',
    kofiCta: 'Give once',
    maintenance: 'A small team looks after it, mends what breaks and listens to writers.',
    title: 'Support Larkspine',
    voluntarySupport:
      'If it helps you write, you can help us go on. Nothing in Larkspine depends on it.',
  },
  changelog: {
    allVersions: 'All versions',
    empty: 'Nothing has been written about this version yet.',
    loadError: 'The list of changes could not be loaded.',
    newer: 'Newer version',
    older: 'Older version',
    otherVersions: 'Other versions',
    releaseHistory: 'Earlier versions',
  },
  licensesSettings: {
    artwork: {
      description: 'The pictures in Larkspine were made by an artist.',
      title: 'Artwork',
    },
    harper:
      'Grammar suggestions come from Harper, which works on this computer and sends nothing anywhere.',
    readLicense: 'Read the licence: {{title}}',
    title: 'Licences',
    icons: {
      description: 'The game icons were drawn by many people, who share them for everyone to use.',
      title: 'Icons',
    },
    music: {
      allCredits: 'All music credits',
      covers: 'Cover photos by',
      description: 'Larkspine offers music that its makers gave to everyone.',
      fantasy: 'Music for far-off worlds',
      lofi: 'Quiet music to write to',
      title: 'Music',
    },
    software: {
      description: 'Larkspine is built on the work of many people. Thank you.',
      notices: 'Software notices',
      title: 'Software',
    },
  },
} as const
