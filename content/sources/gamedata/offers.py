"""The days of the login bonus, and what is offered for a limited time."""

# A day's achievement has this number and the day's; it pays once on each Pacific day.
BONUS_ACHIEVEMENT = 205400
BONUS_DAYS = ["200 coins", "3 Berries", "10 gems", "2 Healing Potion", "500 coins", "1 Leaf Seal", "1 Silver Seal"]

LAND, DIFFICULTY, LEVEL = 6, 7, 8

# The item, its store, the hours that an offer lasts, the text, and what begins it: kind, value, and G for greater, E for equal
# or L for less. The result of a battle tells land, difficulty and level; the hub only how many levels are done.
PACKAGES = [
    ("Wayfarer's Knapsack", 155, 48, "Everything for the next stretch of the way.", [(LEVEL, 3, "G")]),
    ("Trailblazer's Trunk", 155, 24, "You are getting good at this. Pack accordingly.", [(LAND, 1, "E"), (DIFFICULTY, 1, "E"), (LEVEL, 4, "G")]),
]

# What the sale of its day takes off each of the deals, in percent; then they begin again.
DEAL_STORE, DEAL_SALES = 156, 400000
DEALS = {
    "Picnic for Ten": 50, "Two Silver Letters": 40, "Apothecary's Attic": 50, "Stargazer's Broom": 50, "Golden Envelope": 30, "Letter Lover's Tin": 40, "Sleepover Set": 50,
}
