/*
 * Both text fields come from `part` with the same `field` class.
 */
import { Input as Primitive } from '@base-ui/react/input'
import { part } from './part'

export const Input = part(Primitive, 'input', 'field')
export const Textarea = part('textarea', 'textarea', 'field')
