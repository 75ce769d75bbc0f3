/*
 * Keeps what is particular to each language: whether its one-letter words are kept off the end of
 * a line, and which small words are frequent in it. The rows are written as plain strings to stay
 * readable, and are turned once, on loading, into a map whose word lists are sets. A lookup goes
 * by the part of the normalised tag before the first hyphen, so a tag such as `de-AT` shares the
 * row of `de`. A missing or empty tag is read as `en`, while a language without a row gives
 * undefined, which callers have to handle.
 */
import { normalizeLanguageCode } from '../spelling/languages'

/**
 * A row as it is written below. Words are parted by exactly one space, since a second one would
 * put an empty word into the set. Neighbours share many words, and only the others tell them
 * apart: `nb` and `da` both begin with `og i det`, but one ends in `ble nå noe` and the other in
 * `blev nu noget`. A word added to both would not help. The row `sr` lists its words in Cyrillic
 * and again in Latin letters, so that text in either script can match.
 */
type Row = {
  /** No line ends with a word of one letter. Elsewhere, "a", "i" and "o" may be the last. */
  readonly joinsLetters: boolean
  /** The small words that its stories use most. Close neighbours are told apart by the last ones. */
  readonly words: string
}

/**
 * Follows the keys of ROWS, so a new row widens this type by itself. That works because ROWS is
 * checked with `satisfies`; an annotation as `Record<string, Row>` would turn the type into plain
 * `string`.
 */
export type LanguageCode = keyof typeof ROWS

/** What is special about each language, but for its hyphens: `hyphenation.ts` loads those, and has a line for each row. */
// biome-ignore format: one row a language
const ROWS = {
  en: { joinsLetters: false, words: 'the and to of a in that is it for with as was on be at by from this you he she his had not i my' },
  de: { joinsLetters: false, words: 'der die und das in den dem zu nicht sie er ich es war mit sich ein eine auf von als hatte' },
  fr: { joinsLetters: false, words: 'de la le et les des en un une que pour dans qui sur pas au du ce se il elle est était son' },
  es: { joinsLetters: false, words: 'de la que el en y a los del se las por un para con no una su al lo era había pero como' },
  ca: { joinsLetters: false, words: 'de la que el i a en els les per un una amb no del al li com però era més havia ho ja' },
  it: { joinsLetters: false, words: 'di e che il la a per in un del le si con non una al era gli nel della aveva ma più come' },
  pt: { joinsLetters: false, words: 'de a o que e do da em um para com não uma os no se na por mais ao ele ela era tinha lhe' },
  nl: { joinsLetters: false, words: 'de van het een en in is op dat te voor met als zijn maar aan die niet om hij ze was er' },
  nb: { joinsLetters: false, words: 'og i det som på en til er med den ikke han et at de var hun av seg hadde meg ut ble nå noe' },
  da: { joinsLetters: false, words: 'og i det som på en til er med den ikke han et at de var hun af sig havde mig ud blev nu noget' },
  sv: { joinsLetters: false, words: 'och i det som på en till av är för med den inte han ett att de var sig om hon hade men' },
  fi: { joinsLetters: false, words: 'ja on ei oli hän se että mutta kun niin hänen kuin vain sen joka mitä minä sitä nyt jo' },
  hu: { joinsLetters: false, words: 'a az és nem hogy is egy volt de meg csak ez mint már ha azt még ki el mert vagy aki' },
  pl: { joinsLetters: true,  words: 'i w nie się na z że jest jak ale o co za po był była było jej jego już tylko tak przez gdy' },
  cs: { joinsLetters: true,  words: 'a v na že s od to si po za ale ho mu se je jako už jen byl byla bylo když co ještě nebo' },
  sk: { joinsLetters: true,  words: 'a v na že s od to si po za ale ho mu sa je ako už len bol bola bolo keď čo ešte alebo' },
  hr: { joinsLetters: true,  words: 'i je u se na da su nije za od što kao ali sam po to bio bila kad samo gdje prije uvijek tko bih' },
  sr: { joinsLetters: true,  words: 'и је у се на да су није за од што као али сам по то био била кад само где пре увек ко шта i je u se na da su nije za od što kao ali sam po to bio bila kad samo gde pre uvek ko šta' },
  sl: { joinsLetters: true,  words: 'in je v na se da so ni za z ki pa bi kot ga po mu bil bila sem še ko ali ne kaj bilo ji že' },
  ro: { joinsLetters: false, words: 'și de la în a nu că să cu o pe se un din mai era care ce lui ca îi dar fi sa prin' },
  tr: { joinsLetters: false, words: 've bir bu da de için ne gibi çok ama daha onun sonra değil kadar ki diye vardı ben sen' },
  ru: { joinsLetters: true,  words: 'и в не на я что он с а как это по но она к у ты его из был была было от же ещё' },
  uk: { joinsLetters: true,  words: 'і в не на я що він з а як це по але вона до у ти його із був була було від же ще' },
  bg: { joinsLetters: true,  words: 'и на да се в не с от за си е по му го но беше ще как той тя до че ли ми това аз бяха' },
  lt: { joinsLetters: true,  words: 'ir į kad su iš jis buvo ne bet tai kaip o ji dar jau tik už ant prie nuo jo kai savo jos' },
  lv: { joinsLetters: true,  words: 'un ir ka no ar viņš uz bija viņa to par bet tas kā es pie vēl jau tad tikai savu nav' },
  et: { joinsLetters: false, words: 'ja ei on ta oli et see ning kui aga ma mis ka oma siis nii nagu tema seda kes veel olid' },
  id: { joinsLetters: false, words: 'yang dan di itu dengan untuk tidak ini dari dalam akan ke dia aku ia sudah ada juga tetapi tapi' },
  vi: { joinsLetters: false, words: 'và của là có không một cho đã được trong với người anh cô tôi đến khi những này để nhưng thì' },
  el: { joinsLetters: false, words: 'και το να του η της με που την από για είναι ο τα δεν οι θα στο τον μου ήταν σε είχε μια' },
  he: { joinsLetters: false, words: 'של את על לא הוא היא זה עם כי אל אבל היה היתה הייתה אני כל גם לו לה רק מה אם כמו אז' },
  ar: { joinsLetters: false, words: 'في من على إلى أن لا ما هو هي كان كانت هذا هذه عن مع لم قد كل ثم أو الذي التي لكن بعد' },
  fa: { joinsLetters: false, words: 'و در به از که را با این آن یک بود است تا هم بر او من اما ولی می نمی برای خود گفت ها' },
  ur: { joinsLetters: false, words: 'اور کے کی میں کو سے کا ایک پر تھا تھی تھے نے نہیں ہے ہیں یہ وہ بھی تو کہ ہی جو اس' },
  hi: { joinsLetters: false, words: 'और के की में को से का एक पर था थी थे ने नहीं है हैं यह वह भी तो कि ही जो उस' },
  mr: { joinsLetters: false, words: 'आणि आहे होता होती होते नाही मी तो ती ते हे या त्या पण तर ही एक जे असे मग की त्याने तिने' },
  ne: { joinsLetters: false, words: 'र छ थियो थिए थिई हो यो त्यो म पनि भने तर एक उनी अनि छन् छैन थिएन उसले मैले आफ्नो के' },
} satisfies Record<string, Row>

/**
 * Words match exactly, with their accents and in lower case as listed: `había` is in the Spanish
 * set, `habia` and `Había` are not. A word that is repeated in a row counts once.
 */
const wordsIn = ({ words }: Row): ReadonlySet<string> => new Set(words.split(' '))

/**
 * Keeps the order of the rows, so going through it starts with `en`. Codes are widened to
 * `string`, which lets a lookup try any tag, and a Map has no inherited keys that such a tag could
 * hit by chance. ROWS and wordsIn have to stand above this, as it is built while the module loads.
 */
export const LANGUAGES = new Map(
  Object.entries<Row>(ROWS).map(([code, row]) => [code, { ...row, words: wordsIn(row) }]),
)

/** Undefined for a language without a row. An unknown one is taken for English. */
export const languageRow = (tag: string | null | undefined) =>
  LANGUAGES.get(normalizeLanguageCode(tag || 'en').split('-')[0]!)
