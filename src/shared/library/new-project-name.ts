/** What a book is called until the writer gives it a name. */
export const NEW_PROJECT_NAME = 'New Project'
