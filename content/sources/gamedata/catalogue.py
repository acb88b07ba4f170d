"""
All items by category: number, name, picture, price and text. server.py adds the characters from their own table. An item
without a price isn't sold. A pack whose price is only "coins" or "gems" costs as much as its contents cost separately; the
sales in shops.py and offers.py make it cheaper.

Further fields: "also" is a second category; "holds" the contents of a pack; "coins" and "gems" what the item turns into;
"limit" how many a player can own; "rank" the player's rank from which it is sold; "stars" the quality of a seal, out of five;
"model" the model of a piece of furniture, or a wallpaper. outfits.py has the items of the player's figure and pets.
"""
import sys

import outfits
import titans
from named import Named

CATEGORIES = {
    "Characters": 603, "Leaders": 624, "Paper Heroes": 659, "Food": 590, "Power-ups": 647, "Runes": 691, "Fangs": 701, "Hearts": 702, "Barks": 703, "Stardust": 658, "Titan Horns": 661,
    "Seals": 592, "Leaf Seals": 625, "Silver Seals": 626, "Gold Seals": 627, "Star Seals": 591, "Grand Seals": 681, "Eggs": 623, "Chests": 690, "Treasure": 697, "Heroes": 698,
    "Tickets": 670, "Slots": 692, "Revival": 693, "Star Rites": 699, "Extra Time": 696, "Packs": 695, "Coins": 694, "Offers": 704, "Deals": 705, "Hoards": 706, "Stardust Jars": 707,
    "Paint": 622, "Backgrounds": 587, "Hats": 19, "Jackets": 12, "Belts": 13, "Shoes": 14, "Furniture": 571, "Wallpaper": 572,
    **outfits.CATEGORIES,
}

ITEMS = {
    "Food": [
        (17401, "Berries", "IconBerries", "40 coins", "A small snack. Beware of purple teeth. Gives one energy."),
        (17402, "Honey Cake", "IconCupcake", "180 coins", "The bees wrote the recipe, and they buzz with pride. Gives five energy."),
        (17403, "Forest Soup", "IconSoup", "500 coins", "One bowl, and nobody asks, “Are we there yet?” Gives fifteen energy."),
    ],
    "Power-ups": [
        (17201, "Healing Potion", "IconPotionRed", "100 coins", "Gives one hero half their health back. Tastes of cherries, and a little of socks."),
        (17202, "Heal All", "IconPotionGreen", "220 coins", "One glass each: heals everyone a little."),
        (17203, "Revive Potion", "IconPotionGold", "350 coins", "Wakes a fallen hero. Shake the bottle, not the hero."),
        (17204, "Swap Letters", "IconTiles", "80 coins", "A Q and no U? Swap the letters that you choose."),
        (17205, "New Letters", "IconRecycle", "", "Swaps all your letters, but ends your turn."),
        (17206, "Clean Page", "IconBroom", "", "Sweeps all words off the board, but ends your turn."),
    ],
    "Runes": [
        (17501, "Fang Rune", "IconSword", "600 coins", "For heroes who bite. Makes attacks stronger.", {"also": "Fangs"}),
        (17502, "Heart Rune", "IconHeart", "600 coins", "It beats when you hold it. Gives more health.", {"also": "Hearts"}),
        (17503, "Bark Rune", "IconShield", "600 coins", "Knock on wood: it knocks back. Gives thicker armour.", {"also": "Barks"}),
        (17511, "Gilded Fang Rune", "IconSwordGold", "3000 coins", "A golden tooth, polished every night. Makes attacks much stronger.", {"also": "Fangs", "rank": 8}),
        (17512, "Gilded Heart Rune", "IconHeartGold", "3000 coins", "Worth its weight in hugs. Gives much more health.", {"also": "Hearts", "rank": 8}),
        (17513, "Gilded Bark Rune", "IconShieldGold", "3000 coins", "From the one tree that the lightning missed. Gives much thicker armour.", {"also": "Barks", "rank": 8}),
    ],
    "Stardust": [
        (17431, "Stardust", "IconSparkles", "50 coins", "Swept up where a star has landed. Heroes need it to earn a new star."),
    ],
    # The higher stars take up to 100.
    "Stardust Jars": [
        (17432, "Five Stardust", "IconLantern", "240 coins", "A whole lantern of it. Moths love it.", {"holds": "5 Stardust"}),
        (17433, "Twenty-five Stardust", "IconComet", "1100 coins", "The tail of a comet. It grows another one.", {"holds": "25 Stardust"}),
    ],
    "Titan Horns": [
        (17411, "Titan Horn", "IconShell", "5 gems", "Blow it once, and a titan turns round."),
        (17412, "Five Titan Horns", "IconShells", "20 gems", "A whole brass band. Best played outdoors."),
    ],
    "Seals": [
        (17351, "Leaf Seal", "SealLeaf", "250 coins", "Break the seal, and somebody comes out of the wood.", {"also": "Leaf Seals", "stars": 2}),
        (17356, "Bram's Seal", "SealLeaf", "", "Bram has asked around for you. Somebody special said yes.", {"also": "Leaf Seals", "stars": 3}),
        (17357, "Bram's Second Seal", "SealLeaf", "", "Bram has asked twice. Somebody else said yes, too.", {"also": "Leaf Seals", "stars": 3}),
        (17352, "Silver Seal", "SealSilver", "1000 coins", "A letter with good news, and a hero who brings it.", {"also": "Silver Seals", "stars": 3}),
        (17353, "Gold Seal", "SealGold", "60 gems", "Only the bold answer this one, and some of them are legends.", {"also": "Gold Seals", "stars": 4}),
        (17354, "Star Seal", "SealStar", "120 gems", "It fell from the sky, addressed to you.", {"also": "Star Seals", "stars": 4.5}),
        (17355, "Grand Seal", "SealGrand", "240 gems", "Whoever comes, there is a book about them.", {"also": "Grand Seals", "stars": 5}),
    ],
    "Eggs": [
        (17361, "Dream Egg", "IconEgg", "80 gems", "Somebody is tapping from inside. Choose who it will be."),
    ],
    "Chests": [
        (17301, "Little Wooden Chest", "IconChestWood", "", "Found behind a tree. The tree says it knows nothing."),
        (17302, "Little Silver Chest", "IconChestSilver", "", "It rattles nicely."),
        (17303, "Little Golden Chest", "IconChestGold", "", "Small, but it cannot stop glowing."),
        (17311, "Wooden Chest", "IconChestWood", "", "Smells of old books and new adventures."),
        (17312, "Silver Chest", "IconChestSilver", "", "Somebody has polished it. With a tail, it seems."),
        (17313, "Golden Chest", "IconChestGold", "", "Open it slowly, the bright side first."),
        (17321, "Great Wooden Chest", "IconChestWood", "", "Four friends carried it here. Three of them need a nap."),
        (17322, "Great Silver Chest", "IconChestSilver", "", "The moon has left its spare silver inside."),
        (17323, "Great Golden Chest", "IconChestGold", "", "Old tales tell of this chest. The tales were too short."),
    ],
    "Treasure": [
        (17711, "Handful of Coins", "IconCoin", "", "Just enough for a snack.", {"coins": 50}),
        (17712, "Purse of Coins", "IconCoins", "", "It jingles in every pocket.", {"coins": 150}),
        (17713, "Sack of Coins", "IconMoneyBag", "", "Lift with your knees.", {"coins": 500}),
        (17721, "Shiny Gem", "IconGem", "", "A magpie will want it back.", {"gems": 1}),
        (17722, "Pouch of Gems", "IconGems", "", "Five little lights in a bag.", {"gems": 5}),
        (17723, "Giant's Ring", "IconRing", "", "Twenty gems, and no giant in sight.", {"gems": 20}),
    ],
    # Groups from which chests and seals draw a random hero. The shop shows the chances under these names.
    "Heroes": [
        (17801, "Common Hero", "GemCommon", "", "Someone from just around the corner."),
        (17802, "Rare Hero", "GemRare", "", "Someone you don't meet every day."),
        (17803, "Epic Hero", "GemEpic", "", "Someone they sing songs about."),
        (17804, "Legendary Hero", "GemLegendary", "", "Someone nobody quite believes in."),
        (17805, "Common Paper Hero", "IconLetter", "", "Folded on a rainy afternoon. Helps others to a new star."),
    ],
    "Tickets": [
        (16626, "Skip Ticket", "IconTicket", "", "Turns two pages at once: the loot of a won level, without the battle."),
        (16625, "Book of Skip Tickets", "IconTickets", "10 gems", "Five tickets for readers in a hurry.", {"holds": "5 Skip Ticket"}),
    ],
    "Slots": [
        (15100, "Sleeping Place", "IconTent", "", "Room for one more hero."),
        (15645, "Five Sleeping Places", "IconHut", "300 coins", "Five hammocks, five pillows, five more heroes.", {"holds": "5 Sleeping Place"}),
        (15101, "Rune Pocket", "IconBackpack", "50 coins", "Room for one more rune."),
    ],
    "Revival": [
        (17421, "Tickling Feather", "IconFeather", "10 gems", "Tickles the whole party awake, and the battle goes on."),
        (17422, "Morning Bell", "IconBell", "20 gems", "For those who have got used to the feather. Wakes everybody."),
        (17423, "Second Sunrise", "IconSunrise", "40 gems", "The sun gets up once more, just for you. Wakes everybody."),
    ],
    # Not listed in the shop: bought when a hero earns a star that costs gems. PfDataManager.template.xml has their names and
    # prices.
    "Star Rites": [
        (17441, "Sixth Star", "IconStarGlowing", "100 gems", "The last star is not swept up. It comes down by itself, if you ask nicely."),
    ],
    "Extra Time": [
        (16791, "Spare Minute", "IconHourglass", "2 gems", "Finishes an easy challenge that ran out of time."),
        (16792, "Spare Hour", "IconClock", "3 gems", "Finishes any challenge that ran out of time."),
    ],
    "Packs": [
        (17751, "Picnic Basket", "IconBasket", "750 coins", "Lunch for everybody, and nobody has to wash up.", {"holds": "3 Berries, 2 Honey Cake, 1 Forest Soup"}),
        (17752, "First-Aid Satchel", "IconBandage", "950 coins", "For bumps, bruises and bad spelling.", {"holds": "5 Healing Potion, 2 Heal All, 1 Revive Potion"}),
        (17753, "Storyteller's Trunk", "IconToolbox", "100 gems", "Everything that a good story needs, except the ending.",
         {"holds": "1 Gold Seal, 1 Great Golden Chest, 20 Stardust, 1 Sack of Coins"}),
    ],
    # Sold only during limited-time offers, see offers.py.
    "Offers": [
        (17761, "Wayfarer's Knapsack", "IconBackpack", "gems", "Socks, snacks and a seal. You forgot the socks.", {"holds": "1 Silver Seal, 5 Berries, 3 Healing Potion"}),
        (17762, "Trailblazer's Trunk", "IconToolbox", "gems", "For those who have come far and mean to go farther.", {"holds": "1 Gold Seal, 2 Revive Potion, 10 Stardust"}),
    ],
    # One is sold each day, in this order, with the discount in offers.py.
    "Deals": [
        (17771, "Picnic for Ten", "IconBasket", "coins", "The ants have been invited, too. They bring their own chairs.", {"holds": "10 Berries, 3 Honey Cake, 1 Forest Soup"}),
        (17772, "Two Silver Letters", "IconMailbox", "coins", "Two letters, two heroes, and one very tired postman.", {"holds": "2 Silver Seal"}),
        (17773, "Apothecary's Attic", "IconAlembic", "coins", "Everything up there still works. Most of it on people.", {"holds": "6 Healing Potion, 3 Heal All, 2 Revive Potion"}),
        (17774, "Stargazer's Broom", "IconBroom", "coins", "Last night's stars, swept up before breakfast.", {"holds": "25 Stardust"}),
        (17775, "Golden Envelope", "IconLetterGold", "gems", "Smells of honey and of heroes.", {"holds": "1 Gold Seal, 2 Leaf Seal"}),
        (17776, "Letter Lover's Tin", "IconAlphabet", "coins", "Rattles in every language.", {"holds": "12 Swap Letters, 3 Skip Ticket"}),
        (17777, "Sleepover Set", "IconTent", "coins", "Pillows for five, and room for whispering.", {"holds": "5 Sleeping Place, 2 Leaf Seal, 5 Berries"}),
    ],
    "Hoards": list(titans.hoards()),
    # From large to small: if a player lacks coins, the game offers the smallest pack that is enough.
    "Coins": [
        (17703, "Dragon's Nap Mat", "IconDragon", "100 gems", "12,000 coins. The dragon sleeps on the floor now.", {"coins": 12000}),
        (17702, "Wishing Well's Best", "IconWell", "50 gems", "5,500 coins. The wishes stay in the well.", {"coins": 5500}),
        (17701, "Squirrel's Savings", "IconSquirrel", "10 gems", "1,000 coins, dug up just in time for winter.", {"coins": 1000}),
    ],
    # wardrobe/pieces.py says how these look on the creatures.
    "Paint": [
        (17601, "Own Colours", "IconPalette", "", "The paint that you were born with. It never washes off.", {"limit": 1}),
        (17602, "Strawberry Milk", "IconStrawberryMilk", "", "Shake well before painting.", {"limit": 1}),
        (17603, "Peppermint Ink", "IconPeppermintInk", "900 coins", "Feels cool, looks cooler.", {"limit": 1}),
    ],
    "Backgrounds": [
        (17611, "Whisperleaf Morning", "IconWhisperleafMorning", "", "The leaves have just begun to whisper.", {"limit": 1}),
        (17612, "Inkwash Evening", "IconInkwashEvening", "1200 coins", "Sand, sea, and a sunset in blue-black ink.", {"limit": 1}),
        (17613, "Quillpeak Night", "IconQuillpeakNight", "2000 coins", "So high up that you can dust the stars.", {"limit": 1, "rank": 10}),
    ],
    "Hats": [
        (17621, "Paper Crown", "IconPaperCrown", "800 coins", "Folded from page one of a fairy tale.", {"limit": 1}),
        (17622, "Sunflower Hat", "IconSunflowerHat", "500 coins", "Turns your head towards the sun.", {"limit": 1, "rank": 3}),
        (17623, "Acorn Cap", "IconAcornCap", "", "On loan from a squirrel, who has others.", {"limit": 1}),
    ],
    "Jackets": [
        (17631, "Spelling Bee Rosette", "IconSpellingBeeRosette", "600 coins", "First prize. The bee came second.", {"limit": 1}),
        (17632, "Amulet of Adjectives", "IconAmuletofAdjectives", "30 gems", "Splendid, sparkling, spectacular.", {"limit": 1}),
        (17633, "Woolly Scarf", "IconWoollyScarf", "", "Grandmother knitted until the story was over.", {"limit": 1}),
    ],
    "Belts": [
        (17641, "Rope Belt", "IconRopeBelt", "400 coins", "Holds up trousers, boats and small bridges.", {"limit": 1}),
    ],
    "Shoes": [
        (17651, "Puddle Boots", "IconPuddleBoots", "500 coins", "No puddle is safe.", {"limit": 1}),
        (17652, "Cloud Slippers", "IconCloudSlippers", "25 gems", "You hardly touch the ground.", {"limit": 1}),
    ],
    # Not used in the game: rooms can only be tried in the workbench.
    "Furniture": [
        (17901, "Cosy Room", "IconHouse", "", "Three walls, so that everybody can look in.", {"model": "room/PfCosyRoom"}),
        (17902, "Wooden Table", "IconWood", "", "Has four legs and never runs away.", {"model": "room/PfWoodenTable"}),
        (17903, "Lantern", "IconLantern", "", "A firefly has written its name inside.", {"model": "room/PfLantern"}),
        (17904, "Mushroom Stool", "IconMushroom", "", "Soft, round, and not for soup.", {"model": "room/PfMushroomStool"}),
        (17905, "Potted Bush", "IconPottedPlant", "", "Likes to be read to.", {"model": "room/PfPottedBush"}),
        (17906, "Three Books", "IconBooks", "", "The first has a happy ending, the last a happy beginning.", {"model": "room/PfThreeBooks"}),
    ],
    "Wallpaper": [
        (17911, "Leaf Wallpaper", "IconLeaves", "", "Rustles when nobody listens.", {"model": "room/WallpaperLeaves"}),
        (17912, "Star Wallpaper", "IconStar", "", "For those who sleep in the daytime.", {"model": "room/WallpaperStars"}),
    ],
    **outfits.items(),
}

COINS_FOR_A_GEM = 100


def in_coins(price):
    amount, currency = price.split()
    return int(amount) * (COINS_FOR_A_GEM if currency == "gems" else 1)


def parse_counts(text):
    """Parses "5 Berries, 1 Honey Cake" into a list of (count, name)."""
    return [(int(number), name) for number, name in (part.split(" ", 1) for part in text.split(", "))] if text else []


def unit_price(name):
    """The lowest price of one item in coins, sold separately or in a pack that contains nothing else."""
    prices = []
    for _, sold, _, price, _, *more in (item for items in ITEMS.values() for item in items if " " in item[3]):
        contents = parse_counts(more[0]["holds"]) if more and "holds" in more[0] else [(1, sold)]
        if len(contents) == 1 and contents[0][1] == name:
            prices.append(in_coins(price) / contents[0][0])
    if not prices:
        sys.exit(f'The packs of catalogue.py: nothing named "{name}" is sold by itself')
    return min(prices)


def with_price(item):
    number, name, picture, price, text, *more = item
    if price not in ("coins", "gems"):
        return item
    worth = sum(count * unit_price(content) for count, content in parse_counts(more[0]["holds"]))
    return number, name, picture, f"{round(worth / (COINS_FOR_A_GEM if price == 'gems' else 1))} {price}", text, *more


ITEMS = {category: [with_price(item) for item in items] for category, items in ITEMS.items()}

# The value of characters in coins, by rarity. They aren't sold; a player who lets one go gets a tenth of it for each of its
# levels.
WORTH = {"COMMON": 100, "RARE": 250, "EPIC": 800, "LEGENDARY": 2500}

# Characters that players give away to earn new stars for other heroes.
PAPER_HEROES = ["Paper Fox", "Paper Otter", "Paper Fawn", "Paper Owl"]

CHARACTER_TEXTS = Named("CHARACTER_TEXTS of catalogue.py", {
    "Ember Fox": "Reads under the blanket, by the light of a burning tail.",
    "Brook Otter": "Hums while swimming, and hums while healing.",
    "Fern Fawn": "Small, shy, and very hard to push over.",
    "Gale Owl": "Dives first and asks “who?” later.",
    "Moss Fawn": "Has stood still all spring. There is a nest up there by now.",
    "Spring Otter": "Brings a warm towel for everybody.",
    "Storm Owl": "Counts the seconds from lightning to thunder, out loud.",
    "Thorn Beetle": "Would love a hug. Nobody dares.",
    "Mushroom Imp": "Sneezes on purpose.",
    "Bramble Knight": "Sworn to defend the hedge, the whole hedge, and nothing but the hedge.",
    "Old Oakquill": "Remembers the alphabet when it had only three letters.",
    "Candle Imp": "Afraid of the dark, and well prepared for it.",
    "Sealwax Beetle": "Can keep a secret. Nobody else can open it.",
    "Cinder Scribe": "The best sentences come out a little burnt.",
    "Lantern Hart": "Follow the light, and you will lose neither the path nor the plot.",
    "Dawnfeather": "Sings the first word of every morning.",
    "Scribble Goblin": "Cannot hold still, and neither can the lines.",
    "Thunder Beetle": "Snores until the windows rattle.",
    "Comet Fox": "Blink, and you have missed the full stop.",
    "Thunderhorn Stag": "One cough, and all clouds stand to attention.",
    "Ink Goblin": "Leaves footprints on every page.",
    "Dewdrop Imp": "Waters the flowers, the books and your shoes.",
    "Moonpool Fawn": "Drinks moonlight. It tastes of peppermint.",
    "Inkwell Sage": "Knows every answer, and wants to hear yours first.",
    "Paper Fox": "Folded from a love letter. Blushes easily.",
    "Paper Otter": "Floats very well, but only once.",
    "Paper Fawn": "Please do not water.",
    "Paper Owl": "Made of a page full of answers.",
    "Duke Smudge": "Signs everything with his thumb.",
    "Lady Blotch": "Takes a bath every day. The water never forgives her.",
    "The Blot King": "Dreams of a world without words, and of one big blot: himself.",
})
