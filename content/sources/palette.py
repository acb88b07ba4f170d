"""The game's colours. docs/look.md says what each one is used for."""

PALETTE = {
    # surfaces
    "Parchment": "#FCEFCF", "ParchmentDark": "#F0D9A6", "ParchmentEdge": "#C8965A",
    "Wood": "#B47A45", "WoodLight": "#D9A265", "WoodDark": "#7A4A28",
    "Night": "#1F2B4A", "NightLight": "#3A4C78",
    # text
    "Ink": "#4A2C1A", "InkSoft": "#7A5638", "Cream": "#FFF8E6",
    # accents
    "Leaf": "#72BF3C", "LeafLight": "#B4E06A", "LeafDark": "#3B7D2A", "Moss": "#27512F",
    "Gold": "#FFC53A", "GoldLight": "#FFE58A", "GoldDark": "#C97A12",
    "Berry": "#E5505C", "BerryDark": "#A32A42",
    "Sky": "#4DB2EA", "SkyLight": "#BFE8FA", "SkyDark": "#2470AE",
    "Stone": "#B9B3A6", "StoneDark": "#857C6E",
    # elements
    "Fire": "#F2703A", "Water": "#3C97E6", "Nature": "#5FB346", "Storm": "#9B7BE8",
    # rarities
    "Common": "#93A886", "Rare": "#3F9CE2", "Epic": "#A760DE", "Legendary": "#F6A21E",
    # numbers and messages
    "Positive": "#2D6B1A", "Negative": "#B02A38",
    # what the statistics call these two
    "Green": "#2D6B1A", "Red": "#B02A38",
}


def _rgb(colour):
    colour = PALETTE.get(colour, colour)
    return [int(colour[i:i + 2], 16) for i in (1, 3, 5)]


def mix(a, b, share):
    """Blends two colours: a `share` of 0 gives a, 1 gives b. Each is a palette name or #RRGGBB."""
    return "#" + "".join(f"{round(x + (y - x) * share):02X}" for x, y in zip(_rgb(a), _rgb(b)))


def light(colour, share):
    """Blends a colour with warm white."""
    return mix(colour, "#FFFBEA", share)


def dark(colour, share):
    """Blends a colour with a warm, slightly violet black."""
    return mix(colour, "#3A1630", share)
