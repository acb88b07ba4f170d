"""
The battle with which new players begin: who fights, the two words that they are shown, and what they get to see afterwards,
which is out of the starter kit. PfFirstBattle.template.xml has the lesson itself.
"""
import xml.etree.ElementTree as xml

from catalogue import counted
from design import CHARACTERS, CONTENT, STARTERS, TABLES
from server import NUMBERS
from shops import STARTER

FILE = CONTENT / "builtin/lessons/FirstBattle.template.xml"

# Name, levels gained, turns until the first special; -1 leaves them to the special. The first stands in front.
PARTY = [("Gale Owl", 2, 2), ("Brook Otter", 2, -1), ("Fern Fawn", 2, -1)]
# Ink Goblins take nearly what the party's cards promise: they wear little armour, don't dodge, and nobody is weak against water.
# Only Paper Otters would do as well, but they look like one of the party. The first word fells one goblin, so that another strikes
# back; the second word fells that one, too.
WAVES = [[("Ink Goblin", 1)] * 2] * 2

# The steps in which a word is laid, its letters with their cells (counted from below), the hand, and what is said of a letter
# that went astray. The hand is filled from the next word, and after the last one from the first again, always with as many
# letters as are missing: so the vowels come first there, and the letters that are needed here.
WORDS = [
    (0, 4, "WORD", [(5, 4), (6, 4), (7, 4), (8, 4)], "ESORDAW", "Not there! Watch where the letter flies."),
    (7, 8, "STRY", [(6, 6), (6, 5), (6, 3), (6, 2)], "STRYEAN", "Not quite! Lay each letter where it shines through."),
]

# The friends, and the egg with which the player goes on.
SHOWN = STARTERS + ["Dream Egg"]

LETTERS = {row.get("_Letter"): row.attrib for row in xml.parse(TABLES / "BattleRules.asset.xml").getroot().find("_LetterData")}


def attributes(**values):
    return " ".join(f'_{name}="{value}"' for name, value in values.items())


def fighter(name, level, first_special, slot):
    return attributes(Id=CHARACTERS[name]["_Index"], Name=name, SlotId=slot, Level=level, StarLevel="STAR_1", AbilityLevel=1,
                      AIDifficulty="VERY_EASY", InitialSpecialAbilityCoolDown=first_special)


def lesson():
    given = STARTERS + [name for _, name in counted(STARTER["items"])]
    numbers = ", ".join(str(NUMBERS[name]) for name in SHOWN if name in given)
    yield '<Object from="PfFirstBattle">'
    yield f'  <LevelFUEManager {attributes(RewardLookupItemIds=numbers, RewardedCoins=STARTER["coins"], RewardedGems=STARTER["gems"])}>'
    yield "    <_PlayerParty>"
    for slot, member in enumerate(PARTY):
        yield f"      <Item {fighter(*member, slot)}/>"
    yield "    </_PlayerParty>"
    yield '    <_FTUELevelData _Name="The First Word" _Description="Ink goblins have come into the wood." _OpeningSFX="SndPageTurn" _LevelMusic="MusBattle" _IntroStorySequencePath="RS_DATA/stories/PfStoryPrologue">'
    yield "      <_Waves>"
    for wave in WAVES:
        yield '        <Item _BackgroundTexturePath="ForestStage"><_Characters>'
        for slot, (name, level) in enumerate(wave):
            yield f"          <Item {fighter(name, level, 5, slot)}/>"
        yield "        </_Characters></Item>"
    yield "      </_Waves>"
    yield "    </_FTUELevelData>"
    yield "    <_StepLetterData>"
    for first, last, word, cells, hand, mistake in WORDS:
        places = ", ".join(f"{x} {y}" for x, y in cells)
        yield f'      <Item {attributes(StartStepIndex=first, EndStepIndex=last, StepWord=", ".join(word), GridPositions=places, IncorrectWordErrorMessage=mistake)}>'
        yield "        <_Letters>" + "".join("<Item " + " ".join(f'{key}="{value}"' for key, value in LETTERS[letter].items()) + "/>" for letter in hand) + "</_Letters>"
        yield "      </Item>"
    yield "    </_StepLetterData>"
    yield "  </LevelFUEManager>"
    yield "</Object>"


def write():
    FILE.write_text("<!-- Made by content/sources/gamedata/first_battle.py. -->\n" + "\n".join(lesson()) + "\n", encoding="utf-8")
