"""
Ranks, achievements and invented players. Rewards are written as "5 gems, 1 Golden Chest": coins, gems, experience, or items
by their names in catalogue.py.
"""

# The player's ranks. The first two victories bring one rank each, all levels together about twenty.
RANK_TITLES = ["Inkling", "Scribbler", "Page Turner", "Word Catcher", "Rhyme Weaver", "Wordsmith", "Quill Bearer", "Chronicler", "Keeper of Tales", "Living Legend"]
RANKS_WITH_A_TITLE = 5
SOCIAL_RANKS = 10
CREATURE_RANKS = 20


def rank_value(rank):
    """The experience needed for a rank; ranks count from 1."""
    return 40 * (rank - 1) + 12 * (rank - 1) * (rank - 2)


def social_value(rank):
    return 10 * rank * (rank - 1)


def creature_value(rank):
    return 50 * (rank - 1) + 10 * (rank - 1) * (rank - 2)


# Attributes that a player or creature has from this rank on, until a higher rank changes them.
RANK_ATTRIBUTES = {rank: {"HEALTH": 100 + 5 * rank} for rank in range(1, 51, 5)}
CREATURE_ATTRIBUTES = {rank: {"HAPPINESS": 95 + 5 * rank, "ENERGY": 95 + 5 * rank} for rank in range(1, CREATURE_RANKS + 1)}

# Gifts for a new rank, given when the next level is won. Only items are possible. Every tenth rank has the largest gift and
# every fifth a large one; the others take turns. Below them are the gifts of the first hour that differ from this.
RANK_GIFTS = {rank: "1 Gold Seal, 1 Great Golden Chest" if rank % 10 == 0 else "1 Silver Seal, 1 Golden Chest" if rank % 5 == 0
              else ("1 Leaf Seal", "2 Honey Cake", "1 Heal All", "3 Stardust")[rank % 5 - 1] for rank in range(2, 51)}
RANK_GIFTS |= {2: "1 Sunflower Hat", 3: "1 Silver Seal", 4: "5 Stardust", 7: "1 Fang Rune", 8: "5 Stardust, 1 Heal All"}

# The game reports these at every login, but they are paid once. The experience stands for the first battle, which is a lesson
# and can't bring any itself.
LOGIN_ACHIEVEMENTS = {205368: "20 experience", 205369: "2 Honey Cake"}

# The points that a pet gets for each kind of care, once a day. PfSanctuaryData says which number is which kind.
CARE_ACHIEVEMENTS = {number: 10 for number in range(201721, 201726)}

# The rewards of minigames, by module name and lowest score.
PAYOUTS = {"WordGame": {1: "10 coins", 100: "25 coins", 500: "60 coins", 2000: "120 coins"}}

# Rewards for completed difficulties: each one of a land is a star. The first two numbers (task and group) are also in
# GameData.template.xml.
WORLD_STARS = (5201, 6201, {1: "1 Golden Chest", 3: "1 Great Silver Chest", 5: "1 Great Golden Chest", 7: "1 Great Golden Chest, 10 gems", 9: "2 Great Golden Chest, 30 gems"})

# Achievements that can be completed only once, by the game's name for them: for each level the total count that it needs, and
# its reward. Tasks are numbered from 5301, their groups from 6301, the first group's rewards from 73011 and the second's from
# 73021.
ACHIEVEMENTS = {
    "COMPLETE_TUTORIAL": {1: "5 gems"},
    "FIRSTCHARACTER_LEVELUP": {1: "200 coins", 25: "1 Silver Chest", 100: "1 Golden Chest"},
    "CHARACTER_ASCENSION": {1: "5 gems", 5: "1 Golden Chest", 20: "1 Great Golden Chest"},
    "FIRSTTIME_FEEDER": {1: "2 Honey Cake", 25: "2 Forest Soup"},
    "COLLECT_RARE": {1: "200 coins", 10: "1 Silver Seal", 30: "1 Gold Seal"},
    "COMPLETE_LAND": {1: "10 gems", 3: "1 Gold Seal"},
    "DEFEAT_ENEMIES": {50: "200 coins", 250: "500 coins, 5 gems", 1000: "1 Golden Chest", 5000: "1 Great Golden Chest"},
    "SPELL_WORDS": {50: "200 coins", 250: "500 coins, 5 gems", 1000: "1 Golden Chest", 5000: "1 Great Golden Chest"},
    "BUY_SUMMON": {1: "2 Swap Letters", 10: "1 Silver Seal"},
    "REGISTER": {1: "20 gems"},
    "CODEX_COMMON": {4: "300 coins", 8: "1 Silver Seal"},
    "CODEX_RARE": {4: "10 gems", 8: "1 Gold Seal"},
    "CODEX_EPIC": {2: "15 gems", 4: "1 Gold Seal"},
    "CODEX_LEGENDARY": {2: "25 gems", 4: "2 Gold Seal"},
    "CODEX_COMPLETION": {12: "1 Great Silver Chest", 24: "2 Great Golden Chest, 50 gems"},
}

# How the game shows achievements: icon, title, description, and the points that each level adds to the large chest.
ACHIEVEMENT_TEXTS = {
    "Stars of the world": ("IconGlobe", "Stars of the World", "Finish {0} difficulties across the lands.", 30),
    "COMPLETE_TUTORIAL": ("IconBook", "First Chapter", "Learn how to summon heroes.", 10),
    "FIRSTCHARACTER_LEVELUP": ("IconStrength", "Growing Up", "Make a hero stronger {0} times.", 10),
    "CHARACTER_ASCENSION": ("IconStar", "Reaching for the Stars", "Earn {0} new stars for your heroes.", 20),
    "FIRSTTIME_FEEDER": ("IconCupcake", "Picnic", "Feed your leader {0} times.", 10),
    "COLLECT_RARE": ("GemRare", "Rare Company", "Find {0} rare heroes in the chests.", 10),
    "COMPLETE_LAND": ("IconMap", "Far Travelled", "Finish {0} difficulties in Whisperleaf Wood.", 30),
    "DEFEAT_ENEMIES": ("IconSwords", "Last Word", "Defeat {0} enemies.", 10),
    "SPELL_WORDS": ("IconAlphabet", "Word Hoard", "Play words in {0} turns.", 10),
    "BUY_SUMMON": ("IconLetter", "Sent For", "Buy {0} seals.", 10),
    "REGISTER": ("IconQuill", "Signed and Sealed", "Register your account.", 10),
    "CODEX_COMMON": ("GemCommon", "Codex: Common", "Have {0} different common heroes.", 10),
    "CODEX_RARE": ("GemRare", "Codex: Rare", "Have {0} different rare heroes.", 20),
    "CODEX_EPIC": ("GemEpic", "Codex: Epic", "Have {0} different epic heroes.", 20),
    "CODEX_LEGENDARY": ("GemLegendary", "Codex: Legendary", "Have {0} different legendary heroes.", 30),
    "CODEX_COMPLETION": ("IconBooks", "The Whole Codex", "Have {0} different heroes.", 30),
}

# Invented players: name, rank, and the species, name and clothes of their creature.
PLAYERS = [
    ("Hazel Inkwell", 1, "Ember Fox", "Cinders", ""),
    ("Barnaby Quill", 1, "Storm Owl", "Hootenanny", "Puddle Boots"),
    ("Juniper Moss", 2, "Moss Fawn", "Bramble", ""),
    ("Otto Semicolon", 2, "Spring Otter", "Splash", "Rope Belt"),
    ("Winnie Wordsworthy", 3, "Ember Fox", "Ginger Snap", "Sunflower Hat"),
    ("Casper Comma", 3, "Storm Owl", "Pause", ""),
    ("Marigold Page", 4, "Moss Fawn", "Clover", "Sunflower Hat"),
    ("Finn Footnote", 5, "Spring Otter", "Ibid", "Puddle Boots"),
    ("Tilly Thistle", 6, "Moss Fawn", "Prickles", ""),
    ("Rufus Rhyme", 7, "Ember Fox", "Doc Sox", "Paper Crown, Puddle Boots"),
    ("Dot Ellipsis", 8, "Spring Otter", "To Be Continued", "Rope Belt"),
    ("Percy Parchment", 9, "Storm Owl", "Scroll", "Spelling Bee Rosette"),
    ("Ivy Inkberry", 10, "Moss Fawn", "Blueberry", "Sunflower Hat, Rope Belt"),
    ("Gus Gazette", 12, "Storm Owl", "Headline", "Paper Crown"),
    ("Pearl Paragraph", 14, "Spring Otter", "Indent", "Spelling Bee Rosette"),
    ("Alder Anagram", 16, "Ember Fox", "Ox Fern", "Rope Belt, Puddle Boots"),
    ("Sable Stanza", 18, "Storm Owl", "Nocturne", "Amulet of Adjectives"),
    ("Bruno Bookmark", 21, "Moss Fawn", "Page Ninety", "Paper Crown, Rope Belt"),
    ("Clementine Clause", 24, "Spring Otter", "Whereas", "Sunflower Hat, Spelling Bee Rosette"),
    ("Magnus Metaphor", 27, "Ember Fox", "Sunset", "Paper Crown, Amulet of Adjectives"),
    ("Opal Oxymoron", 30, "Storm Owl", "Loud Silence", "Sunflower Hat, Puddle Boots"),
    ("Linus Limerick", 34, "Moss Fawn", "Nantucket", "Paper Crown, Spelling Bee Rosette, Puddle Boots"),
    ("Saffron Saga", 40, "Ember Fox", "Volume Twelve", "Paper Crown, Amulet of Adjectives, Rope Belt"),
    ("Old Mr Thesaurus", 47, "Storm Owl", "Wise, Sage, Learned", "Paper Crown, Amulet of Adjectives, Rope Belt, Puddle Boots"),
]

# Invented players with male figures; all others have female ones.
MEN = ["Barnaby Quill", "Otto Semicolon", "Casper Comma", "Finn Footnote", "Rufus Rhyme", "Percy Parchment", "Gus Gazette", "Alder Anagram", "Bruno Bookmark", "Magnus Metaphor", "Linus Limerick", "Old Mr Thesaurus"]

# This invented player has no creature.
WITHOUT_CREATURE = "Dot Ellipsis"

# How invented players behave towards others: a habit (FriendHabitKind in the backend explains them), or the minutes until they
# answer a friend request. "Post" is a message
# that their friends can read.
FRIENDSHIPS = {
    "Hazel Inkwell": {"Habit": "Befriended", "Post": "Found a seven-letter word under a mushroom."},
    "Barnaby Quill": {"Habit": "Asks"},
    "Juniper Moss": {"Minutes": 1, "Post": "The moss is soft today."},
    "Winnie Wordsworthy": {"Habit": "KnowsEverybody"},
    "Casper Comma": {"Habit": "Refuses", "Minutes": 1},
    "Marigold Page": {"Minutes": 10, "Post": "Does anybody else talk to sunflowers?"},
}
