"""The colours and clothes of the invented players' figures. For everything that isn't listed they wear the default of their
gender."""
from progress import MEN
from server import tag, tags

SKIN = {"pale": "#FFE3CC", "fair": "#FFD3AE", "tan": "#E8B183", "brown": "#B97F52", "dark": "#8A5A3B"}
HAIR = {"copper": "#D9783A", "chestnut": "#8A4B2A", "blond": "#EBC269", "black": "#3A2E33", "berry": "#A8456B", "blue": "#4C78B8", "moss": "#5E8C4A", "silver": "#CFCAD6"}
EYES = {"green": "#6FBF73", "amber": "#C98A4B", "blue": "#5AA9D6", "violet": "#9A7BD0"}

# Colours of skin, hair and eyes, then clothes: models in the bundles "avatar...", and face paint.
FIGURES = {
    "Hazel Inkwell": "fair chestnut green HairBraids JacketWool SlipperL Freckles",
    "Barnaby Quill": "tan black amber HatStraw TrousersMoss",
    "Juniper Moss": "brown moss green HairBun JacketCape TrousersMoss",
    "Otto Semicolon": "pale copper blue JacketRain RainBootL Freckles",
    "Winnie Wordsworthy": "fair blond blue HairCurls HatStraw TrousersBerry",
    "Casper Comma": "pale silver violet JacketCape MaskFox",
    "Marigold Page": "dark black amber HairCurls JacketRain RainBootL",
    "Finn Footnote": "tan blue green HatWool JacketWool",
    "Tilly Thistle": "pale berry violet HairBraids JacketRain LeafPaint",
    "Rufus Rhyme": "fair copper amber HairCurls HatStar JacketCape Freckles",
    "Dot Ellipsis": "tan black blue HairBun TrousersBerry SlipperL",
    "Percy Parchment": "brown chestnut amber JacketWool TrousersMoss Satchel",
    "Ivy Inkberry": "fair moss violet HatStraw JacketWool TrousersMoss LeafPaint",
    "Gus Gazette": "dark black green HatWool JacketRain Satchel",
    "Pearl Paragraph": "pale silver blue HairBun JacketCape SlipperL",
    "Alder Anagram": "tan moss green HatStraw JacketCape LeafPaint",
    "Sable Stanza": "dark berry amber HairBraids HatStar JacketCape TrousersBerry",
    "Bruno Bookmark": "brown black amber HairCurls JacketRain TrousersMoss",
    "Clementine Clause": "fair copper green HairCurls HatWool JacketWool",
    "Magnus Metaphor": "tan blond blue HairBraids JacketCape RainBootL",
    "Opal Oxymoron": "brown blue violet HairBun HatStar JacketRain",
    "Linus Limerick": "pale blond green HatWool TrousersBerry SlipperL Freckles",
    "Saffron Saga": "dark copper violet HairBraids JacketRain TrousersBerry MaskFox",
    "Old Mr Thesaurus": "fair silver blue HatStar JacketWool TrousersBerry Satchel",
}
FOLDERS = {"Hair": "avatarhair", "Hat": "avatarhats", "Jacket": "avatarjackets", "Trousers": "avatartrousers", "RainBoot": "avatarshoes", "Slipper": "avatarshoes", "Mask": "avatarthings", "Satchel": "avatarthings"}


def part(kind, models, textures=("__EMPTY__",), more=""):
    geometries, pictures = ("".join(tag(name, value) for value in values) for name, values in (("Geometry", models), ("Texture", textures)))
    return f"<Part>{tag('PartType', kind)}{more}<Geometries>{geometries}</Geometries><Textures>{pictures}</Textures></Part>"


def offsets(positions):
    return "<Offsets>" + "".join(f"<Offset>{tags(X=x, Y=y, Z=z)}</Offset>" for x, y, z in positions) + "</Offsets>"


def colour(text):
    return [round(int(text[i:i + 2], 16) / 255, 3) for i in (1, 3, 5)]


def figure(name):
    """All parts of a figure, as the XML elements of its record."""
    skin, hair, eyes, *worn = FIGURES[name].split()
    gender = "M" if name in MEN else "F"

    def choose(prefixes, default):
        """The listed clothes of a kind, otherwise the default ones."""
        return next((f"{FOLDERS[kind]}/{piece}" for piece in worn for kind in prefixes.split() if piece.startswith(kind)), default)

    def pair(left):
        return [left, left[:-1] + "R"]

    paint = next((f"avatar/{piece}" for piece in worn if piece in ("Freckles", "LeafPaint")), "avatar/BareSkin")
    decals = [paint, "avatar/BareSkin"] if paint.endswith("Freckles") else ["avatar/BareSkin", paint]
    yield f"<Part>{tag('PartType', 'Version')}{offsets([(6, 1, 0)])}</Part>"
    yield part("Legs", [choose("Trousers", f"avatar/Legs{gender}")])
    yield part("Feet", pair(choose("RainBoot Slipper", f"avatar/Shoe{gender}L")), ["__EMPTY__"] * 2)
    yield part("Hand", ["avatar/HandL", "avatar/HandR"], ["avatar/BareSkin"] * 2)
    yield part("Torso", [choose("Jacket", f"avatar/Torso{gender}")])
    yield part("Head", [f"avatar/Head{gender}"], [f"avatar/Face{gender}", "__EMPTY__", f"avatar/Eyes{gender}", "avatar/EyesMask", *decals],
               offsets([colour(SKIN[skin]), colour(HAIR[hair]), colour(EYES[eyes]), colour("#E5505C")]))
    yield part("Hair", [choose("Hair", f"avatar/Hair{gender}")], ["__EMPTY__"] * 3)
    for kind, prefix in (("Hat", "Hat"), ("FaceMask", "Mask"), ("Back", "Satchel")):
        yield part(kind, [choose(prefix, "NULL")])

