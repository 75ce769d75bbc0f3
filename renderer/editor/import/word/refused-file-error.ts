/** Tells the writer why a file can't be imported. */
export class RefusedFileError extends Error {}
