"""The days of the login bonus, and what is offered for a limited time."""

# A day's achievement has this number and the day's; it pays once on each Pacific day.
BONUS_ACHIEVEMENT = 205400
BONUS_DAYS = ["200 coins", "3 Berries", "10 gems", "2 Healing Potion", "500 coins", "1 Leaf Seal", "1 Silver Seal"]

LAND, DIFFICULTY, LEVEL = 6, 7, 8

# The item, its store, the hours that an offer lasts, the text, and what begins it: kind, value, and G for greater, E for equal
# or L for less. The result of a battle tells land, difficulty and level; the hub only how many levels are done.
PACKAGES = [
    ("Newcomer's Knapsack", 155, 48, "Everything for the first steps into the woods.", [(LEVEL, 0, "G")]),
    ("Trailblazer's Trunk", 155, 24, "You are getting good at this. Pack accordingly.", [(LAND, 1, "E"), (DIFFICULTY, 1, "E"), (LEVEL, 4, "G")]),
]
