"""The rewards of the daily login bonus, and the limited-time offers."""

# The achievement of each day has this number plus the day. It pays once a day, in Pacific time.
BONUS_ACHIEVEMENT = 205400
BONUS_DAYS = ["500 coins", "5 Stardust", "10 gems", "2 Healing Potion", "2 Honey Cake", "1 Leaf Seal", "1 Silver Seal"]

LAND, DIFFICULTY, LEVEL = 6, 7, 8

# Item, store, duration in hours, text, and the conditions that start the offer: kind, value and comparison (G greater, E equal,
# L less). Land, difficulty and level are known after a battle; in the hub, only the number of completed levels. The offers start
# some levels apart, so that new players don't see one after the other.
PACKAGES = [
    ("Wayfarer's Knapsack", 155, 48, "Everything for the next stretch of the way.", [(LEVEL, 9, "G")]),
    ("Trailblazer's Trunk", 155, 24, "You are getting good at this. Pack accordingly.", [(LAND, 1, "E"), (DIFFICULTY, 1, "E"), (LEVEL, 4, "G")]),
]

# The deals, one for each day, with their discounts in percent. After the last one, the first one comes again.
DEAL_STORE, DEAL_SALES = 156, 400000
DEALS = {
    "Picnic for Ten": 50, "Two Silver Letters": 40, "Apothecary's Attic": 50, "Stargazer's Broom": 50, "Golden Envelope": 30, "Letter Lover's Tin": 40, "Sleepover Set": 50,
}
