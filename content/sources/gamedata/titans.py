"""
The hunt for the titans: whose turn it is, what kills bring, and who is the best. One titan after another, for ever; nobody has
to do anything for it. Rewards are told as in progress.py.
"""

BEGIN = "2024-01-01"  # In UTC. Each turn is so many hours long, and its first minutes are a pause.
HOURS, PAUSE = 2, 15

# Name, stage, the line that introduces it, and who may follow the player home: for the sixth rung and for the last.
TITANS = [
    ("Grumbleroot", "ForestStageBoss", "It slept for a hundred years, and somebody read aloud.", "Mushroom Imp", "Bramble Knight"),
    ("Cinderjaw", "MountainStageBoss", "Eats encyclopaedias. Likes them well done.", "Cinder Scribe", "Lantern Hart"),
    ("Undertow", "ShoreStageBoss", "Wears the flagship of the Paper Fleet as a hat.", "Dewdrop Imp", "Moonpool Fawn"),
    ("Rumblewing", "MountainStageBoss", "When it turns over in bed, all clocks stop.", "Thunder Beetle", "Comet Fox"),
]

# Whose turn it is, by the places in that list. A day has twelve turns: with seven of them in a row, whoever plays at the same hour
# meets another titan each day. A row that went into a day would bring the same one for ever, with the ladder already climbed.
TURNS = [0, 1, 2, 3, 0, 1, 2]

# The ladder: tier, kills after those of the rung before, experience, coins, and what lies in the hoard.
RUNGS = [
    ("BRONZE1", 1, 20, 60, "1 Berries"),
    ("BRONZE2", 1, 20, 60, "1 Swap Letters"),
    ("BRONZE3", 1, 30, 80, "1 Healing Potion"),
    ("SILVER1", 1, 30, 100, "3 Stardust"),
    ("SILVER2", 1, 40, 100, "1 Titan Horn"),
    ("SILVER3", 2, 60, 150, "1 {friend}"),
    ("GOLD1", 1, 40, 150, "1 Honey Cake, 1 Swap Letters"),
    ("GOLD2", 2, 80, 200, "1 Titan Horn, 1 Leaf Seal"),
    ("GOLD3", 2, 100, 250, "5 Stardust, 1 Revive Potion"),
    ("PLATINUM1", 2, 120, 300, "1 Silver Seal"),
    ("PLATINUM2", 2, 140, 350, "2 Titan Horn, 10 Stardust"),
    ("PLATINUM3", 2, 200, 500, "1 {hero}, 1 Silver Seal"),
]
TIERS = {"BRONZE": ("Bronze", "IconMedalBronze"), "SILVER": ("Silver", "IconMedalSilver"), "GOLD": ("Gold", "IconMedalGold"), "PLATINUM": ("Platinum", "IconTrophy")}

# What the three best of a turn get when it is over.
PLACES = ["10 gems, 1 Silver Seal", "5 gems, 1 Leaf Seal", "300 coins, 1 Leaf Seal"]

# Between what scores the invented players end. Three defeats of a titan are worth about 11,000, nine of them 50,000.
RIVALS = (1500, 60000)

# Numbers: a titan's hoards follow each other by rung, the achievements of a turn by kills; the places are tasks with one level.
HOARDS, KILLS, STEP = 18000, 205500, 100
PLACE_TASKS, PLACE_GROUPS, PLACE_INFOS = 5400, 6400, 74000

TOTAL_KILLS = sum(kills for _, kills, *_ in RUNGS)


def ladder(titan):
    """The rungs of a titan, counted from 0: tier, kills for it, kills in all, experience, coins, and its hoard's number and contents."""
    _, _, _, friend, hero = TITANS[titan]
    through = 0
    for rung, (tier, kills, experience, coins, hoard) in enumerate(RUNGS, start=1):
        through += kills
        yield tier, kills, through, experience, coins, HOARDS + STEP * (titan + 1) + rung, hoard.format(friend=friend, hero=hero)


def tier_name(tier):
    return f"{TIERS[tier[:-1]][0]} {'I' * int(tier[-1])}"


def cover(name, element):
    """The bundle with the titan's pictures, which the game reckons in the same way."""
    return f"{name}cursed{element}battlepose".replace(" ", "").lower()


def hoards():
    """Items that only stand for what a rung brings."""
    for titan, (name, *_) in enumerate(TITANS):
        for tier, *_, number, holds in ladder(titan):
            yield number, f"{name}'s Hoard, {tier_name(tier)}", TIERS[tier[:-1]][1], "", "Found where the titan fell over.", {"holds": holds}
