"""
The contents of chests and seals, the goods of the stores, and the starter kit. Items are written by their names in
catalogue.py.
"""
import outfits

# The number of prizes, and the chance of each in percent. "3 x" gives three items at once.
BOXES = {
    "Little Wooden Chest": (2, "34 Handful of Coins, 6 Purse of Coins, 17 Berries, 10 Healing Potion, 10 Swap Letters, 7 3 x Stardust, 3 Leaf Seal, 10 Common Hero, 3 Rare Hero"),
    "Little Silver Chest": (3, "40 Purse of Coins, 10 Shiny Gem, 12 Honey Cake, 8 Healing Potion, 10 3 x Stardust, 3 Leaf Seal, 10 Common Hero, 6 Rare Hero, 1 Epic Hero"),
    "Little Golden Chest": (4, "30 Purse of Coins, 8 Sack of Coins, 12 Shiny Gem, 10 Honey Cake, 8 Revive Potion, 8 3 x Stardust, 6 Leaf Seal, 4 Fang Rune, 4 Heart Rune, 6 Rare Hero, 4 Epic Hero"),
    "Wooden Chest": (2, "30 Handful of Coins, 22 Purse of Coins, 12 Berries, 8 Healing Potion, 10 3 x Stardust, 3 Leaf Seal, 8 Common Hero, 3 Common Paper Hero, 4 Rare Hero"),
    "Silver Chest": (3, "38 Purse of Coins, 6 Sack of Coins, 10 Shiny Gem, 10 Honey Cake, 8 Heal All, 10 3 x Stardust, 2 Bark Rune, 10 Rare Hero, 5 Common Paper Hero, 1 Epic Hero"),
    "Golden Chest": (4, "18 Purse of Coins, 18 Sack of Coins, 10 Pouch of Gems, 8 Forest Soup, 8 Revive Potion, 8 3 x Stardust, 4 Common Paper Hero, 4 Fang Rune, 4 Heart Rune, 4 Bark Rune, 7 Rare Hero, 6 Epic Hero, 1 Legendary Hero"),
    "Great Wooden Chest": (2, "50 Purse of Coins, 12 Honey Cake, 8 Heal All, 12 3 x Stardust, 10 Rare Hero, 6 Common Paper Hero, 2 Epic Hero"),
    "Great Silver Chest": (3, "26 Purse of Coins, 20 Sack of Coins, 8 Pouch of Gems, 8 Honey Cake, 6 Revive Potion, 10 3 x Stardust, 4 Common Paper Hero, 3 Fang Rune, 3 Heart Rune, 8 Rare Hero, 3 Epic Hero, 1 Legendary Hero"),
    "Great Golden Chest": (4, "34 Sack of Coins, 12 Pouch of Gems, 2 Giant's Ring, 8 Forest Soup, 12 5 x Stardust, 4 Common Paper Hero, 4 Silver Seal, 3 Gilded Fang Rune, 3 Gilded Heart Rune, 3 Gilded Bark Rune, 12 Epic Hero, 3 Legendary Hero"),
    "Leaf Seal": (1, "80 Common Hero, 18 Rare Hero, 2 Epic Hero"),
    # For the first two summons: two different heroes, both better than those that new players own.
    "Bram's Seal": (1, "40 Cinder Scribe, 40 Thunder Beetle, 20 Comet Fox"),
    "Bram's Second Seal": (1, "40 Mushroom Imp, 40 Dewdrop Imp, 20 Moonpool Fawn"),
    "Silver Seal": (1, "40 Common Hero, 45 Rare Hero, 13 Epic Hero, 2 Legendary Hero"),
    "Gold Seal": (1, "50 Rare Hero, 38 Epic Hero, 12 Legendary Hero"),
    "Star Seal": (1, "55 Epic Hero, 45 Legendary Hero"),
    "Grand Seal": (1, "100 Legendary Hero"),
}

# Number, name, text, the categories that the store sells (items without a price are left out), and its popular items, the most
# popular first.
STORES = [
    (150, "Sundries", "Packs, tickets and a little more room.", "Packs, Tickets, Slots, Revival, Star Rites, Extra Time", "Picnic Basket, Five Sleeping Places"),
    (151, "Wardrobe", "Dress up, but leave room for the tail.", "Paint, Backgrounds, Hats, Jackets, Belts, Shoes", "Paper Crown"),
    (152, "Summons", "Break a seal and see who comes.", "Seals, Eggs", "Gold Seal, Leaf Seal"),
    (153, "Coins", "Gems in, coins out.", "Coins", "Wishing Well's Best"),
    (154, "Market", "Fresh food, fresh potions, second-hand stardust.", "Food, Power-ups, Runes, Stardust, Stardust Jars, Titan Horns", "Healing Potion, Honey Cake, Heart Rune"),
    (155, "Offers", "Here today, gone the day after tomorrow.", "Offers", ""),
    (156, "Deals", "Here today. Really only today.", "Deals", ""),
    # The stores of the pet's valley and its dressing room, see outfits.py.
    (93, "Pet Basket", "All that a small stomach can wish for.", ", ".join(outfits.PETS), "Brook Fish"),
    (96, "Dressing Room", "Put on whatever you like. It is all yours.", ", ".join(outfits.FIGURE), ""),
]

# Number, store, categories, discount in percent, first day, and length in days. Sales are repeated every week.
SALES = [
    (100000, 154, "Food, Power-ups", 20, "2026-01-03", 2),
    (200000, 152, "Seals", 25, "2026-01-07", 1),
    (300000, 155, "Offers", 40, "2026-01-01", 7),
]

STARTER = {
    "coins": 3000, "gems": 100,
    "items": "1 Dream Egg, 1 Bram's Seal, 1 Bram's Second Seal, 30 Sleeping Place, 10 Rune Pocket, 1 Own Colours, 1 Strawberry Milk, 1 Whisperleaf Morning, 1 Acorn Cap, 1 Woolly Scarf, 3 Berries, 3 Healing Potion, 1 Heal All, 1 Revive Potion, 2 Swap Letters, "
             "10 Crunchy Seeds, 3 Brook Fish, 1 Bouncy Ball, 1 Tug Rope, 1 Soft Brush",
}


def level_rewards(land, difficulty, level, last):
    """
    Experience, coins and gems of a level for the first victory, for later ones and for a defeat. `land`, `difficulty` and `level`
    count from 0.
    """
    experience = 20 + 10 * land + 20 * difficulty + 4 * level
    coins = 40 + 25 * land + 40 * difficulty + 5 * level
    gems = 2 + 2 * difficulty + (5 if last else 0)
    return (2 * experience, 3 * coins, gems), (experience, coins, 0), (5 + 5 * difficulty, 10 + 10 * difficulty, 0)
