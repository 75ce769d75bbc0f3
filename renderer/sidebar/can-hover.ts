/** Whether the writer points with something that can rest on a thing without pressing it. */
export const canHover = () => window.matchMedia('(hover: hover) and (pointer: fine)').matches
