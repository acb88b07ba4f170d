"""
The stories. lands.py says in which levels they are shown; make.py draws them.

A story is a list of frames. A frame has a landscape, a text of one or two short sentences, and the things in the picture, from
back to front. Positions are in canvas units (1080 x 1920), x from the middle and y from the bottom; the page with the text covers
the lowest 400 units. `entrance` says how a thing appears: from the "left" or "right", moving "up" or "down", or growing ("pop"). With
"hop" it is there already and hops for joy; if it is empty, it just stands there.
"""


def figure(name, x, y, scale=1.5, entrance="", mood="", left=False, without=""):
    """A character; `without` names parts of its rig to hide. Moods: "cheer", "fallen", "sad" or none. It looks to the right, or
    with `left` to the left."""
    return {"kind": "figure", "name": name, "x": x, "y": y, "scale": scale, "entrance": entrance, "mood": mood, "left": left, "without": without.split()}


def hero(x, y, size=640, entrance="", left=False):
    """The player's own creature in its current clothes."""
    return {"kind": "hero", "x": x, "y": y, "size": size, "entrance": entrance, "left": left}


def word(text, x, y, size=150, entrance="down", lean=5):
    """A row of letter tiles. A space leaves a gap, an underscore shows an empty cell."""
    return {"kind": "word", "text": text, "x": x, "y": y, "size": size, "entrance": entrance, "lean": lean}


def picture(sprite, x, y, size, entrance="", rotation=0, colour="White"):
    return {"kind": "picture", "sprite": sprite, "x": x, "y": y, "size": size, "entrance": entrance, "rotation": rotation, "colour": colour}


def prop(drawing, x, y, size, entrance="", rotation=0, colour="White"):
    """A drawing from ../icons/svg, which stays sharp when it is large."""
    return picture("Story" + drawing.title().replace("-", ""), x, y, size, entrance, rotation, colour) | {"drawing": drawing}


def ink(x, y, size):
    """An ink stain on the ground, seen from the side."""
    return {"kind": "ink", "x": x, "y": y, "size": size, "entrance": "pop"}


def shine(x, y, size=900, colour="GoldLight 0.7"):
    """Rays of light behind something precious."""
    return {"kind": "shine", "x": x, "y": y, "size": size, "colour": colour}


def rain(kind):
    """Particles that fall over the picture: "confetti", "letters", "petals" or "stars"."""
    return {"kind": "rain", "of": kind}


def frame(land, text, *things, light="", title="", sound="Page", close=False):
    """A frame. Light: "dusk" when something evil is near, "evening", "night", or empty for daylight. `close` enlarges the
    landscape, which hides the plants at its edges."""
    return {"land": land, "text": text, "things": things, "light": light, "title": title, "sound": sound, "close": close}


def found(land, letter, text, *others, light=""):
    """A frame in which one of the five letters of the first word is found."""
    return frame(land, text, shine(-40, 930, 1000), *others, word(letter, -40, 1270, 320, "down", 0), hero(-190, 430, 720, "hop"), light=light, sound="Star")


# In the order in which they are shown. The five letters that the player finds make the very first word, which the ending
# reveals.
STORIES = {
    "Prologue": [
        frame("Forest", "In Quillhaven, words come true. Say “cake”, and there is cake.",
              figure("FernFawn", -280, 520, 1.4, mood="cheer"), figure("BrookOtter", 290, 500, 1.45, "right", left=True),
              prop("birthday-cake", 0, 475, 280, "pop"), word("CAKE", 0, 1250, 170), title="Once upon a time"),
        frame("Forest", "Then came the Blot King. He wanted all the letters for himself, down to the last comma.",
              rain("letters"), figure("BlotKing", 70, 450, 1.4, "up", left=True), figure("InkGoblin", -370, 410, 0.95, "left"),
              light="dusk", sound="Storm"),
        frame("Forest", "Since then, all the books are empty. And whoever calls for help can't even spell it.",
              figure("GaleOwl", 260, 450, 1.6, left=True), figure("CandleImp", -260, 440, 1.5), prop("open-book", 0, 420, 250),
              word("H_LP", 0, 1260, 170), light="evening"),
        frame("Forest", "But his goblin's basket has a hole! One after another, the letters roll through the grass, right up to your feet.",
              figure("ScribbleGoblin", 230, 830, 0.85, "left"), prop("basket", 60, 820, 210, "left"),
              word("W", -340, 690, 140, "right", -14), word("O", -130, 600, 165, "right", 9), word("R", 110, 520, 190, "right", -7), word("D", 350, 430, 215, "right", 12)),
    ],
    "Wood": [
        frame("Forest", "Only just hatched, and already in a hurry: your creature wants to bring all the letters home.",
              hero(0, 460, 860, "up"), title="Whisperleaf Wood"),
        frame("Forest", "The goblins have run into the wood. Just follow the ink stains, and wipe your feet.",
              ink(-60, 560, 190), ink(70, 680, 150), ink(30, 790, 110), ink(-30, 880, 80),
              figure("InkGoblin", -50, 950, 0.6, "right"), figure("ScribbleGoblin", 160, 900, 0.7, "right"), hero(-250, 430, 660, "left")),
    ],
    "WoodEnd": [
        frame("Forest", "The duke has slipped on his own thumbprint. At last the old oak can breathe again!",
              figure("DukeSmudge", 210, 640, 0.9, mood="fallen", left=True), hero(-230, 430, 660, "hop"), sound="Joy", close=True),
        frame("Forest", "One by one, the words come home: leaf, and moss, and the long one for squirrels.",
              rain("petals"), figure("FernFawn", -340, 560, 1.2, mood="cheer"), figure("GaleOwl", 350, 560, 1.25, mood="cheer", left=True),
              figure("ThornBeetle", 170, 430, 1.1, mood="cheer", left=True), figure("CandleImp", -160, 430, 1.1, mood="cheer"), word("MOSS", 0, 1260, 170)),
        frame("Forest", "Then an otter comes running, dripping wet. “Quick, to the shore! Somebody is bathing in our sea!”",
              figure("BrookOtter", 170, 430, 1.8, "right", left=True), hero(-290, 430, 600), picture("ParticleDrop", -70, 900, 80, "pop", 30, "Sky"),
              picture("ParticleDrop", 450, 820, 100, "pop", -20, "Sky"), picture("ParticleDrop", 420, 1010, 70, "pop", -40, "Sky")),
    ],
    "Shore": [
        frame("Shore", "The sea has swallowed half the alphabet. Now the waves can only say “sh”.",
              word("SH", 230, 1010, 190, "up"), figure("BrookOtter", 310, 440, 1.3, left=True), hero(-220, 460, 700, "left"), title="Inkwash Shore"),
        frame("Shore", "Lady Blotch takes her bath here, in ink. She has invited nobody, and least of all you.",
              figure("LadyBlotch", 0, 430, 1.5, "up", left=True), light="dusk", sound="Storm"),
    ],
    "ShoreEnd": [
        frame("Shore", "The lady has had enough. She leaves the bath, and she forgets her duck.",
              figure("LadyBlotch", 300, 900, 0.6), prop("duck", 260, 430, 270), hero(-180, 430, 760, "left"), sound="Joy"),
        frame("Shore", "The water is blue again, and every wave brings a letter home.",
              word("WAVES", 0, 1000, 160, "up", 14), figure("BrookOtter", -250, 430, 1.4, mood="cheer"), figure("GaleOwl", 270, 430, 1.35, mood="cheer", left=True)),
        frame("Mountain", "But who has lit a fire up on Quillpeak? And why does it smell of burnt paper?",
              rain("letters"), picture("Glow", 0, 420, 900, colour="#FF9A40C0"), prop("fire", 0, 600, 380, "up"), figure("CinderScribe", -310, 470, 1.2), figure("CinderScribe", 310, 470, 1.2, left=True), light="dusk", sound="Storm"),
    ],
    "Peak": [
        frame("Mountain", "Up here, long ago, somebody wrote the very first word. Nobody remembers which one it was.",
              word("_____", 0, 1290, 160, "down"), hero(0, 460, 780, "left"), title="Quillpeak"),
        frame("Mountain", "Only the Blot King knows. He keeps it behind his black gate, and he reads it all alone.",
              figure("BlotKing", 0, 430, 1.5, "up", left=True), light="dusk", sound="Storm"),
    ],
    "PeakEnd": [
        frame("Mountain", "The gate is open! But the king has run away, and he has torn the first word to pieces.",
              ink(130, 560, 230), ink(160, 700, 170), ink(110, 820, 120), figure("BlotKing", 190, 900, 0.55, "left"), hero(-260, 430, 680, "hop"), sound="Joy"),
        frame("Mountain", "Five letters, well hidden. So once more into the wood, to the shore, and back up here! Who is coming?",
              word("?????", 0, 1290, 160), figure("GaleOwl", 370, 520, 1.2, "right", "cheer", left=True), figure("FernFawn", -370, 520, 1.2, "left", "cheer"), hero(0, 430, 660, "up")),
    ],
    "FirstLetter": [
        frame("Forest", "“All right, all right!” says the duke, and he lifts his hat. “But it tickles when you take it out.”",
              figure("DukeSmudge", 150, 430, 1.6, left=True), hero(-310, 430, 540, "left")),
        found("Forest", "H", "Under the hat sits an H. It is the first letter of the first word, and it is glad to be out.",
              figure("DukeSmudge", 330, 620, 0.8, left=True)),
    ],
    "SecondLetter": [
        frame("Shore", "The music stops. Lady Blotch has danced until her fan fell apart.",
              figure("LadyBlotch", 140, 430, 1.45, left=True), hero(-310, 430, 540, "left"), light="evening"),
        found("Shore", "E", "Something was hidden between its feathers: an E! It would like to go on dancing, please.",
              figure("LadyBlotch", 330, 640, 0.75, left=True), light="evening"),
    ],
    "ThirdLetter": [
        frame("Mountain", "The king has run out of breath, and out of the room. His scribes look at each other.",
              figure("CinderScribe", -240, 440, 1.5), figure("CinderScribe", 240, 440, 1.5, left=True), light="evening"),
        found("Mountain", "L", "Then they push an L across the table. “Take it,” they whisper. “He never says please.”",
              figure("CinderScribe", 330, 640, 0.95, left=True), light="evening"),
    ],
    "FourthLetter": [
        frame("Forest", "The duke gives up, and the last leaf stays on its tree. How tightly it holds on!",
              picture("Glow", -60, 1130, 560, colour="GoldLight 0.8"), prop("maple-leaf", -60, 1300, 210, "pop", 12, "Gold"), figure("DukeSmudge", 210, 640, 0.9, "", "fallen", left=True), hero(-230, 430, 660, "left"), light="evening"),
        found("Forest", "L", "It holds on to another L, as thin as a twig. Nobody has noticed it all summer.", prop("maple-leaf", 320, 1060, 190, rotation=12, colour="Gold"), light="evening"),
    ],
    "FifthLetter": [
        frame("Shore", "The tide goes out, and the lady goes with it. She even waves.",
              figure("LadyBlotch", 200, 900, 0.7, "down", "cheer", left=True), hero(-210, 430, 700, "left")),
        found("Shore", "O", "And there, in the wet sand, lies an O, as round as a yawn. Now only the king is left.", prop("spiral-shell", 330, 450, 200)),
    ],
    "FullStop": [
        frame("Mountain", "“One full stop from me,” says the Blot King, “and every story is over. Yours, too.”",
              figure("BlotKing", 0, 430, 1.55, "up", left=True), light="dusk", sound="Storm"),
        frame("Mountain", "But nobody here has finished talking yet. And the best words are still in your hand!",
              figure("FernFawn", -350, 700, 1.2, "left"), figure("GaleOwl", 350, 700, 1.25, "right", left=True), hero(0, 540, 760, "up"),
              figure("CandleImp", -370, 410, 1.05, "left"), figure("BrookOtter", 360, 410, 1.1, "right", left=True), light="dusk"),
    ],
    "Ending": [
        frame("Mountain", "The pen drops. Without it, the king is just a blot, and a rather small one.",
              figure("BlotKing", 270, 660, 0.6, mood="sad", left=True, without="Penstaff Crown Letters"), picture("BlotKingCrown", 440, 480, 170, "down", -18),
              picture("BlotKingPenstaff", 170, 370, 290, "down", 62), hero(-230, 430, 740), light="evening"),
        frame("Mountain", "You lay the five letters side by side. So that was the very first word!",
              shine(0, 600, 1300), word("HELLO", 0, 1160, 185), hero(0, 430, 640, "hop"), sound="Star"),
        frame("Mountain", "“Nobody ever said that to me,” whispers the king. So you say it. And again, because it is so nice.",
              rain("petals"), word("HELLO", -130, 1180, 120, "pop", 7), figure("BlotKing", 250, 450, 0.8, left=True, without="Penstaff Crown Letters"), hero(-230, 430, 640), sound="Joy", close=True),
        frame("Forest", "By evening, all the books are full again. The king puts in the full stops. He is very good at dots.",
              rain("confetti"), figure("DukeSmudge", -390, 790, 0.8, mood="cheer"), figure("GaleOwl", -150, 800, 0.85, mood="cheer"),
              figure("FernFawn", 110, 800, 0.85, mood="cheer", left=True), figure("LadyBlotch", 370, 790, 0.72, mood="cheer", left=True),
              figure("BrookOtter", -420, 440, 0.95, mood="cheer"), figure("CandleImp", 440, 430, 0.95, mood="cheer", left=True),
              figure("BlotKing", 170, 430, 0.64, mood="cheer", left=True, without="Letters"), hero(-170, 420, 480, "hop"), sound="Joy"),
        frame("Forest", "And tomorrow? You have all the letters now. The next story is yours.",
              rain("stars"), picture("Glow", -420, 1400, 560, colour="SkyLight 0.7"), prop("crescent-moon", -420, 1570, 220), word("THE", 60, 1420, 170), word("END", 60, 1230, 170),
              picture("Glow", 0, 360, 1000, colour="SkyLight 0.35"), hero(0, 460, 740), light="night", sound="Star", title="Good night, Quillhaven"),
    ],
}
