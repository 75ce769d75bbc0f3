/** What the theme editor calls each token. A token without its entry fails the type check there. */
export const themeTokenTexts = {
  background: { label: 'Page', description: 'The paper behind your text and most screens.' },
  'shell-background': {
    label: 'Window frame',
    description: 'Behind the tabs, the rail and the status bar.',
  },
  'shell-foreground': { label: 'Frame text', description: 'Text and icons on the window frame.' },
  'shell-accent': { label: 'Frame badge', description: 'Counts and marks on the window frame.' },
  'shell-accent-foreground': {
    label: 'Frame badge text',
    description: 'The text of those badges.',
  },
  'shell-border': { label: 'Frame lines', description: 'Separators on the window frame.' },
  'sidebar-background': { label: 'Sidebar', description: 'Behind the list of segments.' },
  'sidebar-border': {
    label: 'Sidebar lines',
    description: 'The edge of the sidebar and the lines of its tree.',
  },
  'secondary-sidebar': {
    label: 'Panels',
    description: 'Behind the concepts and the right sidebar.',
  },
  border: { label: 'Lines', description: 'Lines between things on a page.' },
  'secondary-sidebar-border': {
    label: 'Panel lines',
    description: 'Lines in the concepts and the right sidebar.',
  },
  foreground: { label: 'Text', description: 'Menus, lists and buttons.' },
  'muted-foreground': { label: 'Quiet text', description: 'Descriptions, captions and hints.' },
  'sidebar-foreground': { label: 'Sidebar text', description: 'Names in the sidebar.' },
  'sidebar-accent': {
    label: 'Sidebar selection',
    description: 'Behind the open row of the sidebar.',
  },
  'nav-main-accent': { label: 'Rail selection', description: 'Behind the open page in the rail.' },
  'nav-main-accent-foreground': {
    label: 'Rail selection icon',
    description: 'The icon of the open page in the rail.',
  },
  'editor-foreground': { label: 'Writing', description: 'The text that you write.' },
  'accent-foreground': {
    label: 'Menu selection text',
    description: 'The text of the highlighted menu item.',
  },
  'secondary-sidebar-foreground': {
    label: 'Panel text',
    description: 'Text in the concepts and the right sidebar.',
  },
  'secondary-sidebar-muted-foreground': {
    label: 'Quiet panel text',
    description: 'Captions and attribute names in the panels.',
  },
  'secondary-sidebar-accent': {
    label: 'Panel cards',
    description: 'Cards and raised parts of the panels.',
  },
  'secondary-sidebar-accent-foreground': {
    label: 'Panel card text',
    description: 'The text on those cards.',
  },
  'secondary-sidebar-primary': {
    label: 'Panel accent',
    description: 'Headings and main buttons in the panels.',
  },
  'secondary-sidebar-primary-foreground': {
    label: 'Panel button text',
    description: 'The text of main buttons in the panels.',
  },
  'sidebar-primary': {
    label: 'Sidebar accent',
    description: 'Headings in the sidebar, and the line to the open row.',
  },
  primary: { label: 'Accent', description: 'Main buttons, switches and links.' },
  'primary-foreground': { label: 'Button text', description: 'The text of main buttons.' },
  muted: { label: 'Quiet surface', description: 'Behind notices and second buttons.' },
  input: { label: 'Field edges', description: 'The edge of text fields and switches.' },
  ring: { label: 'Focus ring', description: 'Around whatever has the keyboard.' },
  accent: { label: 'Menu selection', description: 'Behind the highlighted menu item.' },
  highlight: { label: 'Highlighter', description: 'Highlighted text.' },
  selection: { label: 'Selected text', description: 'Behind the text that you select.' },
  destructive: { label: 'Warning', description: 'Errors, and buttons that delete.' },
  'destructive-foreground': {
    label: 'Warning button text',
    description: 'The text of buttons that delete.',
  },
  'dialogue-highlight': { label: 'Dialogue', description: 'Marks spoken lines.' },
  'secondary-sidebar-active': { label: 'Panel selection', description: 'Behind the open concept.' },
  'colour-1': {
    label: 'Colour 1',
    description: 'The first colour of icons, charts and categories.',
  },
  'colour-2': {
    label: 'Colour 2',
    description: 'The second colour of icons, charts and categories.',
  },
  'colour-3': {
    label: 'Colour 3',
    description: 'The third colour of icons, charts and categories.',
  },
  'colour-4': {
    label: 'Colour 4',
    description: 'The fourth colour of icons, charts and categories.',
  },
  'storygraph-background': { label: 'Graph background', description: 'Behind the story graph.' },
  'storygraph-node': { label: 'Graph points', description: 'The points of the story graph.' },
  'storygraph-edge': { label: 'Graph lines', description: 'The lines of the story graph.' },
  'storygraph-active': {
    label: 'Graph selection',
    description: 'What is selected in the story graph.',
  },
  radius: { label: 'Corner radius', description: 'How round the corners are.' },
} as const
