/** The kinds that icons can be searched by, each with the words that stand in the names of its icons. */
const WORDS_OF_KINDS: Readonly<Record<string, string>> = {
  weather:
    'sun sunny cloud clouds cloudy rain snow snowflake snowing wind windy storm lightning thunder tornado hurricane drizzle hail fog haze rainbow umbrella thermometer sunrise sunset icicles',
  animals:
    'animal animals bat bear bee beetle bird birds boar bug bull butterfly camel cat chicken cow crab cricket crocodile crow deer dog dolphin dove duck eagle elephant fish fox frog goat goose hedgehog horse lion monkey mouse narwhal owl panda paw penguin pig rabbit ram rat raven scorpion shark sheep shrimp snail snake spider squid squirrel tiger turtle whale wolf worm',
  plants:
    'acorn bamboo cactus clover fern flower flowers forest grass leaf leaves lily lotus mushroom oak pine plant plants roots rose seed shrub sprout tree trees tulip vine vines vines wheat',
  nature:
    'beach cave cliff desert fire flame forest hill island lake leaf moon mountain mountains ocean river sea stone sun tree trees valley volcano waterfall waves wood',
  food: 'apple avocado bacon banana bread burger cake candy carrot cheese cherries cherry chocolate cookie corn croissant cupcake dessert donut egg eggs fruit grape grapes ham hamburger honey kebab lemon meal meat noodles orange pancakes pear pepper pie pineapple pizza popcorn pretzel pumpkin rice salad sandwich sausage soup steak strawberry sushi tomato watermelon',
  drinks:
    'ale beer bottle brandy champagne coffee cup drink goblet juice martini milk mug soda tea wine',
  buildings:
    'barn building buildings cabin castle church cottage factory farm fort hospital hotel house houses igloo inn lighthouse manor mosque office prison pyramid ruins school shop shrine store synagogue temple tent tipi tower university village warehouse windmill',
  home: 'armchair bath bathtub bed candle carpet chair couch cup desk door drawer fireplace home house key kitchen lamp mirror oven pillow refrigerator rug shower sofa stairs table toilet wardrobe window',
  weapons:
    'arrow arrowhead axe axes blade bomb boomerang bow bullet cannon catapult crossbow dagger daggers grenade gun halberd harpoon katana knife mace missile pistol revolver rifle saber sabers scythe shotgun shuriken slingshot spear sword swords trident whip',
  armour: 'armor armour chain gauntlet helm helmet mail plate shield visor',
  people:
    'baby child dwarf elf face family female girl head human king male man ninja nurse person people pirate queen robber user users wizard witch woman knight monk',
  emotions:
    'angry annoyed crying frown frowning grin happy heart heartbreak hearts laugh love meh sad scared smile smiley smiling surprised tear worried',
  body: 'arm arms bone bones brain ear eye eyes face finger fingers fist foot hair hand hands head heart knee leg legs lips lungs mouth muscle nose skeleton skull stomach teeth tongue tooth',
  clothes:
    'boot boots cap cape cloak clothes coat dress glove gloves hat hood jacket pants sandal scarf shirt shoe shoes shorts skirt sneaker sock socks suit sweater tie trousers vest',
  magic:
    'alchemy aura crystal curse druid fairy ghost magic orb pentacle pentagram potion rune spell spells sparkle sparkles tarot unicorn wand witch wizard',
  monsters:
    'alien beast cyclops demon devil dragon ghost goblin golem griffin hydra imp mermaid minotaur monster ogre orc skeleton sphinx troll vampire werewolf zombie',
  religion:
    'altar angel bible buddha church cross devil holy khanda menorah monk mosque pray prayer praying shrine synagogue temple',
  death: 'bones coffin cross death dead grave graveyard reaper skeleton skull tombstone',
  travel:
    'airplane anchor backpack baggage boat bus camel canoe car carriage caravan compass globe luggage map motorcycle passport plane road rocket sailboat scooter ship signpost suitcase submarine taxi tent train tram truck van wagon',
  sea: 'anchor beach boat buoy coral fish harbor harbour harpoon island lighthouse lifebuoy mermaid ocean octopus pirate sail sailboat sea shark shell ship shipwreck squid submarine tide trident wave waves whale',
  space:
    'alien asteroid astronaut comet earth galaxy meteor moon orbit planet rocket satellite saturn solar star stars sun telescope ufo',
  time: 'alarm calendar clock history hourglass stopwatch sundial time timer watch',
  music:
    'accordion bell clef drum flute guitar harp horn lyre metronome microphone music musical piano trumpet tuba violin',
  art: 'brush camera canvas easel film frame image paint paintbrush painting palette pencil photo picture sculpture theater',
  writing:
    'book books bookmark feather file highlighter ink letter newspaper notebook pen pencil quill scroll typewriter',
  tools:
    'anvil axe bucket chisel drill hammer ladder nail nails pickaxe pliers rope saw scissors screwdriver shears shovel sickle spade tool tools toolbox trowel wrench',
  money:
    'bank banknote bill cash coin coins credit currency dollar euro gold money pouch purse treasure wallet yen',
  jewellery:
    'bracelet crown diamond earrings emerald gem gems jewel necklace pearl pearls ring rings',
  medicine:
    'ambulance bandage bandages doctor health hospital medical medicine nurse pill pills pulse scalpel stethoscope syringe virus',
  science:
    'atom beaker chemical dna flask formula gear magnet microscope molecule physics radioactive telescope',
  technology:
    'battery chip circuit computer cpu device keyboard laptop monitor phone printer robot server smartphone tablet usb wifi',
  sport:
    'baseball basketball bike bowling boxing football golf hockey medal racket rugby running ski skis soccer swimming tennis trophy volleyball',
  games:
    'card cards chess club clubs diamonds dice domino game gamepad joystick meeple pawn puzzle spades',
  law: 'gavel handcuffs judge law police prison scale scales',
}

/**
 * The table above turned round, from a word to the kinds that list it, so that `kindsOfIcon` needs
 * one lookup for each word of a name instead of a search through every list. A word may belong to
 * several kinds: "skeleton" leads to body, monsters and death, and "sun" to weather, nature and
 * space. A word that no kind lists has no entry, and `kindsOfIcon` counts it as having no kinds.
 * The map is filled once, when the module loads, and only read after that, so a change to the
 * table needs no other change here.
 */
const kindsByWord = new Map<string, string[]>()
// `Object.entries` gives the kinds in the order in which they are written, so each word's kinds
// are stored in that order too: "anchor" gives travel before sea. For an icon with several words,
// `kindsOfIcon` goes through the words first and keeps a kind where it first appears: "moon" and
// "sun" give nature and space, then weather, since nature and space are already there by the time
// "sun" is reached. A kind named like a whole number would break this order, because JavaScript
// puts such keys before all others.
for (const [kind, words] of Object.entries(WORDS_OF_KINDS)) {
  // The lists are split at single spaces, so two spaces in a row would add the empty text as a
  // word. Words are matched whole and in the case written here, which is why "leaf" and "leaves"
  // are both listed, and why names have to be cut into lower-case words before the lookup. Each
  // word is added to what earlier kinds stored for it, not put in its place. A word repeated
  // within one list, like "vines" under plants, stores its kind twice, and the set in
  // `kindsOfIcon` reduces that to one.
  for (const word of words.split(' '))
    kindsByWord.set(word, [...(kindsByWord.get(word) ?? []), kind])
}

/** The kinds of an icon, by the words of its name. */
export const kindsOfIcon = (words: readonly string[]): readonly string[] => [
  ...new Set(words.flatMap(word => kindsByWord.get(word) ?? [])),
]
