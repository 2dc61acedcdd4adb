import type { Component } from 'vue'
import { lazyPart } from '@/components/common/lazyPart'

/** Every card of a patient is a file of this folder; its name here is the file's. */
const files = import.meta.glob<{ default: Component }>(['./[a-z]*.vue', '!./detail*.vue'])
const cards = new Map<string, Component>()

export const hasCard = (name: string): boolean => `./${name}.vue` in files

export function detailCard(name: string): Component {
  const load = files[`./${name}.vue`]
  if (!load) throw new Error(`There is no card ${name}`)
  const card = cards.get(name) ?? lazyPart(load)
  cards.set(name, card)
  return card
}

/** The code of these cards together; what cannot be fetched offers a retry in the card's place. */
export const fetchCards = (names: readonly string[]) =>
  Promise.allSettled(names.map((name) => files[`./${name}.vue`]?.()))
