"""
The clothes of the player's own figure, and the items for pets: number, name, price, text and more, as in catalogue.py. "model"
(empty for nothing), "right" (the second one of a pair) and "textures" say how an item looks, "attributes" what it does, "parts"
what is put on together with it. Everything in the dressing room is free. content/sources/make outfits makes the icons.
"""
import re

FREE = "0 coins"
SUIT = {"also": "Outfits", "model": "wingsuit/WingSuitGloveL", "right": "wingsuit/WingSuitGloveR"}
BARE_HAND = {"model": "avatar/HandL", "right": "avatar/HandR", "textures": {"Style": "avatar/BareSkin"}}

CATEGORIES = {
    "Figure Hair": 18, "Figure Hats": 19, "Figure Jackets": 12, "Figure Trousers": 13, "Suit Parts Above": 12, "Suit Parts Below": 13, "Figure Shoes": 14, "Figure Masks": 434, "Figure Bags": 491,
    "Figure Eyes": 16, "Freckles": 420, "Face Paint": 421, "Outfits": 464, "Wing Suits": 228,
    "Pet Food": 383, "Fish": 384, "Pet Toys": 381, "Pet Tickets": 382, "Pet Hats": 280, "Saddles": 380, "Pet Skins": 424,
}


def shoes(model):
    return {"model": model + "L", "right": model + "R"}


FIGURE = {
    "Figure Hair": [
        (19001, "Tousled Hair", FREE, "Combed by the wind, and by nobody else.", {"model": "avatar/HairM"}),
        (19002, "Ear-Length Hair", FREE, "Swings along when you nod.", {"model": "avatar/HairF"}),
        (19003, "Two Braids", FREE, "One for each shoulder. They never argue.", {"model": "avatarhair/HairBraids"}),
        (19004, "Bun", FREE, "Holds itself up, and one pencil.", {"model": "avatarhair/HairBun"}),
        (19005, "Curls", FREE, "Every curl has plans of its own.", {"model": "avatarhair/HairCurls"}),
    ],
    "Figure Hats": [
        (19011, "No Hat", FREE, "Fresh air for fresh thoughts.", {"model": "", "icon": "IconForbidden"}),
        (19012, "Straw Hat", FREE, "A little summer that you can take along.", {"model": "avatarhats/HatStraw"}),
        (19013, "Bobble Hat", FREE, "The bobble does nothing. It does it beautifully.", {"model": "avatarhats/HatWool"}),
        (19014, "Stargazer's Hat", FREE, "Points at the sky, in case you forget where it is.", {"model": "avatarhats/HatStar"}),
    ],
    "Figure Jackets": [
        (19021, "Leaf Tunic", FREE, "Green, so that the wood takes you for one of its own.", {"model": "avatar/TorsoM"}),
        (19022, "Brook Dress", FREE, "Made for jumping over water, and now and then into it.", {"model": "avatar/TorsoF"}),
        (19023, "Raincoat", FREE, "Yellow enough to cheer up the clouds.", {"model": "avatarjackets/JacketRain"}),
        (19024, "Knitted Jacket", FREE, "Three buttons, and all of them still there.", {"model": "avatarjackets/JacketWool"}),
        (19025, "Traveller's Cape", FREE, "Has been farther than its owner.", {"model": "avatarjackets/JacketCape"}),
    ],
    "Figure Trousers": [
        (19031, "Midnight-Blue Trousers", FREE, "With room for a star in each pocket.", {"model": "avatar/LegsM"}),
        (19032, "Plum Trousers", FREE, "Ripe since last autumn.", {"model": "avatar/LegsF"}),
        (19033, "Moss Trousers", FREE, "Soft to sit in. Do not water.", {"model": "avatartrousers/TrousersMoss"}),
        (19034, "Berry Trousers", FREE, "No stain will ever be seen on them.", {"model": "avatartrousers/TrousersBerry"}),
    ],
    "Figure Shoes": [
        (19041, "Leather Shoes", FREE, "They know the way home.", shoes("avatar/ShoeM")),
        (19042, "Cuffed Boots", FREE, "With a cuff to keep notes in.", shoes("avatar/ShoeF")),
        (19043, "Rain Boots", FREE, "The puddles have been waiting for you.", shoes("avatarshoes/RainBoot")),
        (19044, "Light Slippers", FREE, "So light that you are a little faster.", {**shoes("avatarshoes/Slipper"), "attributes": {"Speed": 0.15}}),
    ],
    "Figure Masks": [
        (19051, "No Mask", FREE, "It is you!", {"model": "", "icon": "IconForbidden"}),
        (19052, "Fox Mask", FREE, "Nobody will know you, except for all the foxes.", {"model": "avatarthings/MaskFox"}),
    ],
    "Figure Bags": [
        (19061, "No Bag", FREE, "Both hands free, and no biscuits.", {"model": "", "icon": "IconForbidden"}),
        (19062, "Satchel", FREE, "One book, one apple, and crumbs of both.", {"model": "avatarthings/Satchel"}),
    ],
    "Figure Eyes": [
        (19071, "Round Eyes", FREE, "Wide awake and full of questions.", {"textures": {"Style": "avatar/EyesM", "EyesOpen": "avatar/EyesM", "Mask": "avatar/EyesMask"}}),
        (19072, "Long Lashes", FREE, "They catch the first snow.", {"textures": {"Style": "avatar/EyesF", "EyesOpen": "avatar/EyesF", "Mask": "avatar/EyesMask"}}),
        (19073, "Starry Eyes", FREE, "You have seen something wonderful.", {"textures": {"Style": "avatar/EyesStar", "EyesOpen": "avatar/EyesStar", "Mask": "avatar/EyesMask"}}),
    ],
    "Freckles": [
        (19081, "No Freckles", FREE, "The sun was busy elsewhere.", {"textures": {"Style": "avatar/BareSkin"}}),
        (19082, "Sun Freckles", FREE, "Ten little kisses from the sun.", {"textures": {"Style": "avatar/Freckles"}}),
    ],
    "Face Paint": [
        (19091, "Clean Cheeks", FREE, "Washed, even behind the ears.", {"textures": {"Style": "avatar/BareSkin"}}),
        (19092, "Painted Leaves", FREE, "One on each cheek, in the colour that you like best.", {"textures": {"Style": "avatar/LeafPaint"}}),
        (19093, "Painted Stars", FREE, "They only shine on good days.", {"textures": {"Style": "avatar/StarPaint"}}),
        (19094, "Painted Whiskers", FREE, "Now you know whether you fit through a gap.", {"textures": {"Style": "avatar/WhiskerPaint"}}),
    ],
    # A rider without a suit gets the first one for the figure's gender.
    "Wing Suits": [
        (19101, "Swallow Suit", FREE, "Spread your arms, and the hill lets go of you.",
         {**SUIT, "textures": {"Style": "wingsuit/WingSuitGlove"}, "attributes": {"Gender": "M"}, "parts": "Swallow Wings, Swallow Trousers"}),
        (19104, "Dragonfly Suit", FREE, "It hums a little when you glide.",
         {**SUIT, "textures": {"Style": "wingsuit/WingSuitGlove"}, "attributes": {"Gender": "F"}, "parts": "Dragonfly Wings, Dragonfly Trousers"}),
    ],
    # Only worn as parts of a suit.
    "Suit Parts Above": [
        (19102, "Swallow Wings", FREE, "The upper half of a swallow.", {"model": "wingsuit/WingSuitTorso"}),
        (19105, "Dragonfly Wings", FREE, "The upper half of a dragonfly.", {"model": "wingsuit/DragonflyTorso"}),
    ],
    "Suit Parts Below": [
        (19103, "Swallow Trousers", FREE, "The lower half of a swallow.", {"model": "wingsuit/WingSuitLegs"}),
        (19106, "Dragonfly Trousers", FREE, "The lower half of a dragonfly.", {"model": "wingsuit/DragonflyLegs"}),
    ],
    "Outfits": [
        (19111, "Forest Clothes", FREE, "For climbing trees, and for falling out of them.", {**BARE_HAND, "parts": "Leaf Tunic, Midnight-Blue Trousers, Leather Shoes"}),
        (19112, "Meadow Clothes", FREE, "For picnics, and for running away from cows.", {**BARE_HAND, "parts": "Brook Dress, Plum Trousers, Cuffed Boots"}),
        (19113, "Rainy Day", FREE, "Dry from head to toe, in any weather.", {**BARE_HAND, "parts": "Raincoat, Moss Trousers, Rain Boots"}),
        (19114, "Starry Night", FREE, "For those who stay up late to count them.", {**BARE_HAND, "parts": "Stargazer's Hat, Traveller's Cape, Berry Trousers"}),
    ],
}

# Food raises the pet's meters by its attributes, up to a limit that depends on the rank. "Toy" is the PetToyType of a toy.
PETS = {
    "Pet Food": [
        (19201, "Crunchy Seeds", "5 coins", "One for you, one for me. No, both for you.", {"model": "petthings/FoodSeeds", "attributes": {"Energy": 20, "Happiness": 5}}),
        (19202, "Honey Biscuit", "15 coins", "Shaped like a bone. Nobody asked the pet.", {"model": "petthings/FoodBiscuit", "attributes": {"Energy": 30, "Happiness": 25}}),
    ],
    "Fish": [
        (19211, "Brook Fish", "10 coins", "Fresh from the pond. The pond has more.", {"also": "Pet Food", "model": "petthings/FoodFish", "attributes": {"Energy": 40, "Happiness": 10}}),
    ],
    "Pet Toys": [
        (19221, "Bouncy Ball", "20 coins", "Always comes back, most often in a mouth.", {"limit": 1, "model": "petthings/ToyBall", "attributes": {"Toy": "BALL"}}),
        (19222, "Tug Rope", "20 coins", "Two ends, and one of them has teeth.", {"limit": 1, "model": "petthings/ToyRope", "attributes": {"Toy": "TOW"}}),
        (19223, "Soft Brush", "20 coins", "What comes off makes a second pet.", {"limit": 1, "model": "petthings/ToyBrush", "attributes": {"Toy": "BRUSH"}}),
    ],
    "Pet Tickets": [
        (13370, "Name Ticket", "5 gems", "For pets that have grown out of their names.", {"icon": "IconTicket"}),
        (8227, "Hatching Ticket", "5 gems", "Knock, knock! Whoever is in the egg comes out at once.", {"icon": "IconEgg"}),
    ],
    "Pet Hats": [
        (19231, "Strawberry Cap", "150 coins", "Stays on, whatever the ears say.", {"limit": 1, "model": "petthings/PfPetCap"}),
    ],
    "Saddles": [
        (19241, "Willow Saddle", "200 coins", "Woven for two: one who runs, and one who shouts.", {"limit": 1, "model": "petsaddles/SaddleWillow", "attributes": {"FlightSpeed": 0.1}}),
    ],
    "Pet Skins": [
        (19251, "Striped Coat", "250 coins", "Ruled like a page. Please don't write on it.", {"limit": 1, "icon": "IconTiger", "model": "petskins/PfStripedCoat"}),
    ],
}


def picture(name, more):
    return more.get("icon") or "Icon" + "".join(word[0].upper() + word[1:] for word in re.findall(r"[A-Za-z]+", name.replace("'", "")))


def items():
    """All items by category, in the format of catalogue.py."""
    return {category: [(number, name, picture(name, more), price, text, more) for number, name, price, text, more in things] for category, things in {**FIGURE, **PETS}.items()}
