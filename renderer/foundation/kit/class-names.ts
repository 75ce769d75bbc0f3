import { type ClassValue, clsx } from 'clsx'
import { twMerge } from 'tailwind-merge'

/** Joins class lists; of two utilities that set the same thing the later one wins. */
export const mergeClassNames = (...classes: ClassValue[]) => twMerge(clsx(classes))
