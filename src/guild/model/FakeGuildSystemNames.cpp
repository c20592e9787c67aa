/*
 * Defines the two tables of words that FakeGuildSystem declares for naming its guilds and people;
 * there is nothing here but data. The initializers are constant expressions, so both tables are
 * ready before any code runs at startup, and the pointers in them lead to literals that last as
 * long as the program. Some words stand in both tables, such as "Hazel", "Button" and "Whistle",
 * so a bare word doesn't tell a guild from a player.
 */
#include "guild/model/FakeGuildSystem.h"

namespace Tavrin::Omber::GUI::Guild {

// The length is part of the type, so a word added or removed needs a new number both here and in
// the header. std::to_array counts the words itself, and a wrong count doesn't compile; a plain
// braced list that was too short would leave null pointers at the end instead. Indices run from 0,
// "Kettle", to 158, "Leek". There are eight words to a row, so "Owl", second in the second row, is
// 8 + 1 = 9. AnyOf takes its bounds from the size and needs no change when the table grows.
const std::array<const char*, 159> FakeGuildSystem::_guildFakeNames = std::to_array<const char*>(
    {"Kettle",      "Lantern",     "Bench",     "Spoon",      "Umbrella",   "Doorstep",   "Soup",       "Button",
     "Wheelbarrow", "Owl",         "Teapot",    "Ladder",     "Pillow",     "Fence",      "Ladle",      "Bowl",
     "Napkin",      "Saucer",      "Butter",    "Crumb",      "Crust",      "Dumpling",   "Pickle",     "Mustard",
     "Barley",      "Porridge",    "Pudding",   "Biscuit",    "Honey",      "Pepper",     "Candle",     "Matchbox",
     "Wick",        "Chimney",     "Hearth",    "Ember",      "Bellows",    "Tongs",      "Poker",      "Ashtray",
     "Doorbell",    "Doormat",     "Latchkey",  "Keyhole",    "Hinge",      "Shutter",    "Curtain",    "Windowsill",
     "Gutter",      "Weathercock", "Rooftop",   "Attic",      "Cellar",     "Pantry",     "Cupboard",   "Drawer",
     "Shelf",       "Stool",       "Armchair",  "Cushion",    "Blanket",    "Quilt",      "Bolster",    "Hammock",
     "Cradle",      "Mattress",    "Slipper",   "Nightcap",   "Bathrobe",   "Bathtub",    "Sponge",     "Soapdish",
     "Towel",       "Mirror",      "Comb",      "Thimble",    "Needle",     "Bobbin",     "Pincushion", "Ribbon",
     "Patch",       "Pocket",      "Apron",     "Mitten",     "Scarf",      "Galosh",     "Bootlace",   "Suitcase",
     "Hatbox",      "Basket",      "Barrel",    "Bucket",     "Mop",        "Broom",      "Dustpan",    "Feather",
     "Washtub",     "Peg",         "Flatiron",  "Inkwell",    "Envelope",   "Postcard",   "Bookmark",   "Almanac",
     "Chessboard",  "Marble",      "Skittle",   "Kite",       "Whistle",    "Fiddle",     "Accordion",  "Harmonica",
     "Bagpipe",     "Trombone",    "Metronome", "Gramophone", "Garden",     "Gatepost",   "Birdhouse",  "Beehive",
     "Henhouse",    "Haystack",    "Scarecrow", "Trowel",     "Flowerpot",  "Turnip",     "Radish",     "Pumpkin",
     "Acorn",       "Chestnut",    "Hazel",     "Bramble",    "Clover",     "Thistle",    "Dandelion",  "Moss",
     "Pebble",      "Puddle",      "Ferry",     "Anchor",     "Lighthouse", "Rowboat",    "Signpost",   "Milestone",
     "Crossroads",  "Footbridge",  "Windmill",  "Bakery",     "Teahouse",   "Tablecloth", "Toast",      "Marmalade",
     "Nutmeg",      "Cinnamon",    "Lemon",     "Plum",       "Walnut",     "Parsley",    "Leek"});

// Nine names to a row, from index 0, "Ada", to 268, "Whistle"; the length is tied to the header as
// above. Indices 203 to 237 are Chinese, Japanese and Korean, so the file must be read and
// compiled as UTF-8, and a page needs glyphs for all of them. In UTF-8 their length in bytes isn't
// their length in characters: "阿福" has two characters but six bytes, and "のんびり" four characters
// but twelve bytes. Whoever cuts or measures a name by std::string::size() has to allow for that.
const std::array<const char*, 269> FakeGuildSystem::_memberFakeNames = std::to_array<const char*>(
    {"Ada",       "Bo",        "Cleo",       "Dot",       "Eli",      "Fay",        "Gil",     "Hazel",    "Ida",
     "Jon",       "Kit",       "Lou",        "May",       "Ned",      "Oli",        "Pia",     "Abe",      "Agnes",
     "Alba",      "Alfie",     "Alma",       "Amos",      "Anni",     "Arlo",       "Asa",     "Aubrey",   "Bea",
     "Benno",     "Bert",      "Bess",       "Birdie",    "Blythe",   "Boris",      "Bram",    "Bree",     "Cass",
     "Cato",      "Cecil",     "Clem",       "Cora",      "Cosmo",    "Dag",        "Dahlia",  "Dana",     "Della",
     "Dex",       "Dilly",     "Dora",       "Duncan",    "Earl",     "Edda",       "Edie",    "Effie",    "Elmo",
     "Elsa",      "Emil",      "Enid",       "Ernie",     "Esme",     "Etta",       "Ezra",    "Faro",     "Felix",
     "Fern",      "Fergus",    "Finn",       "Flo",       "Flora",    "Fritz",      "Gerda",   "Ginny",    "Greta",
     "Gus",       "Gwen",      "Hal",        "Hanno",     "Hattie",   "Hedy",       "Henk",    "Hilda",    "Holly",
     "Hugo",      "Ike",       "Ilse",       "Ines",      "Iris",     "Ivo",        "Ivy",     "Jago",     "Jette",
     "Joss",      "Juno",      "Kai",        "Karla",     "Kasimir",  "Lars",       "Lena",    "Leo",      "Lil",
     "Linus",     "Lotte",     "Luca",       "Lulu",      "Mabel",    "Mads",       "Magnus",  "Maude",    "Mika",
     "Milo",      "Mina",      "Minnie",     "Moe",       "Nadia",    "Nell",       "Nico",    "Nils",     "Nora",
     "Odo",       "Olga",      "Opal",       "Oscar",     "Otis",     "Otto",       "Otti",    "Paco",     "Pearl",
     "Percy",     "Petra",     "Pip",        "Polly",     "Quentin",  "Quill",      "Rafi",    "Ralf",     "Remy",
     "Rhoda",     "Rolf",      "Romy",       "Rosa",      "Roy",      "Rufus",      "Runa",    "Sal",      "Selma",
     "Sid",       "Sigrid",    "Silas",      "Stella",    "Sven",     "Tabea",      "Tess",    "Theo",     "Tilda",
     "Tim",       "Tove",      "Trude",      "Ugo",       "Una",      "Ursel",      "Vera",    "Vito",     "Wally",
     "Wanda",     "Wilf",      "Wilma",      "Xaver",     "Yara",     "Yorick",     "Yves",    "Zeno",     "Zita",
     "Zoe",       "Nightowl",  "Earlybird",  "Lastbus",   "Halfpast", "Almost",     "Nearly",  "Tomorrow", "Yesterday",
     "Sometimes", "Slowcoach", "Latecomer",  "Lamplight", "Crumbs",   "Freckles",   "Giggles", "Goose",    "Mumbles",
     "Noodle",    "Pickles",   "Sleepyhead", "Sniffles",  "Socks",    "Spoons",     "Sprout",  "Stubbs",   "Teacake",
     "Waffles",   "Whiskers",  "Wobbles",    "Yawns",     "Zzz",      "阿福",       "阿蘭",    "小滿",     "小雨",
     "大熊",      "豆豆",      "湯圓",       "橘子",      "晚晚",     "慢慢",       "木木",    "貓奴",     "秋刀",
     "飯糰",      "燈籠",      "老王",       "布丁",      "麻糬",     "ひなた",     "こはる",  "ゆうた",   "みかん",
     "だんご",    "たぬき",    "のんびり",   "よもぎ",    "おにぎり", "하늘",       "보리",    "단비",     "만두",
     "두부",      "호빵",      "느림보",     "달이",      "Wink",     "Moth",       "Biscuit", "Bumble",   "Button",
     "Cricket",   "Dawdle",    "Doze",       "Drizzle",   "Dumpling", "Fidget",     "Hiccup",  "Hush",     "Jam",
     "Lull",      "Marmalade", "Muddle",     "Nap",       "Nettle",   "Peppercorn", "Pillow",  "Quiet",    "Ramble",
     "Rosehip",   "Shuffle",   "Snug",       "Supper",    "Thistle",  "Tumble",     "Twig",    "Whistle"});

}  // namespace Tavrin::Omber::GUI::Guild
