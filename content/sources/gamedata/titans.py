"""
The titan hunt: the order of the titans, the rewards for defeating them, and the leaderboard. The titans take turns forever,
without any maintenance. Rewards are written as in progress.py.
"""

START_DATE = "2024-01-01"  # of the first turn, in UTC
TURN_HOURS, PAUSE_MINUTES = 2, 15  # each turn begins with the pause

# Name, stage, introduction, and the heroes that players can win on the sixth and on the last rung.
TITANS = [
    ("Grumbleroot", "ForestStageBoss", "It slept for a hundred years, and somebody read aloud.", "Mushroom Imp", "Bramble Knight"),
    ("Cinderjaw", "MountainStageBoss", "Eats encyclopaedias. Likes them well done.", "Cinder Scribe", "Lantern Hart"),
    ("Undertow", "ShoreStageBoss", "Wears the flagship of the Paper Fleet as a hat.", "Dewdrop Imp", "Moonpool Fawn"),
    ("Rumblewing", "MountainStageBoss", "When it turns over in bed, all clocks stop.", "Thunder Beetle", "Comet Fox"),
]

# The order of the titans, as indexes in TITANS. A day has twelve turns. Because this list has seven, someone who plays at the
# same hour meets another titan each day. If its length divided twelve, it would always be the same titan, whose ladder is
# already climbed.
TURNS = [0, 1, 2, 3, 0, 1, 2]

# The reward ladder: tier, kills needed after the previous rung, experience, coins, and the contents of the hoard. The first
# victory brings as much as a new level.
RUNGS = [
    ("BRONZE1", 1, 60, 150, "1 Leaf Seal"),
    ("BRONZE2", 1, 30, 80, "1 Healing Potion"),
    ("BRONZE3", 1, 30, 90, "1 Swap Letters, 1 Berries"),
    ("SILVER1", 1, 30, 100, "3 Stardust"),
    ("SILVER2", 1, 30, 100, "1 Titan Horn"),
    ("SILVER3", 2, 50, 150, "1 {rare}"),
    ("GOLD1", 1, 40, 150, "1 Honey Cake, 1 Swap Letters"),
    ("GOLD2", 2, 80, 200, "1 Titan Horn, 1 Leaf Seal"),
    ("GOLD3", 2, 100, 250, "5 Stardust, 1 Revive Potion"),
    ("PLATINUM1", 2, 120, 300, "1 Silver Seal"),
    ("PLATINUM2", 2, 140, 350, "2 Titan Horn, 10 Stardust"),
    ("PLATINUM3", 2, 200, 500, "1 {epic}, 1 Silver Seal"),
]
TIERS = {"BRONZE": ("Bronze", "IconMedalBronze"), "SILVER": ("Silver", "IconMedalSilver"), "GOLD": ("Gold", "IconMedalGold"), "PLATINUM": ("Platinum", "IconTrophy")}

# Rewards for the first three places at the end of a turn.
PLACE_REWARDS = ["10 gems, 1 Silver Seal", "5 gems, 1 Leaf Seal", "300 coins, 1 Leaf Seal"]

# The lowest and highest final score of the invented players. Defeating a titan three times gives about 11,000 points, nine
# times 50,000.
RIVAL_SCORES = (1500, 60000)

# The first numbers of the hoards' items (by titan and rung), of the achievements (by turn and kills) and of the places' tasks.
# The numbers of two titans or turns are NUMBER_STEP apart.
HOARDS, KILLS, NUMBER_STEP = 18000, 205500, 100
PLACE_TASKS, PLACE_GROUPS, PLACE_INFOS = 5400, 6400, 74000

TOTAL_KILLS = sum(kills for _, kills, *_ in RUNGS)


def ladder(titan):
    """The rungs of a titan's ladder: tier, kills for this rung, kills in total, experience, coins, and the number and contents
    of its hoard."""
    _, _, _, rare, epic = TITANS[titan]
    total_kills = 0
    for rung, (tier, kills, experience, coins, hoard) in enumerate(RUNGS, start=1):
        total_kills += kills
        yield tier, kills, total_kills, experience, coins, HOARDS + NUMBER_STEP * (titan + 1) + rung, hoard.format(rare=rare, epic=epic)


def tier_name(tier):
    return f"{TIERS[tier[:-1]][0]} {'I' * int(tier[-1])}"


def picture_bundle(name, element):
    """The bundle with the titan's pictures. The game builds the same name."""
    return f"{name}cursed{element}battlepose".replace(" ", "").lower()


def hoards():
    """An item for each rung that contains its rewards."""
    for titan, (name, *_) in enumerate(TITANS):
        for tier, *_, number, holds in ladder(titan):
            yield number, f"{name}'s Hoard, {tier_name(tier)}", TIERS[tier[:-1]][1], "", "Found where the titan fell over.", {"holds": holds}
