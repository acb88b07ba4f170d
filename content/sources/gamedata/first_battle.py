"""
Writes the first battle of new players: the fighters, the two words that they are told to lay, and the rewards that they see
afterwards, which are part of the starter kit. PfFirstBattle.template.xml has the lesson itself.
"""
import xml.etree.ElementTree as xml

from catalogue import parse_counts
from design import CHARACTERS, CONTENT, STARTERS, TABLES
from server import NUMBERS
from shops import STARTER

FILE = CONTENT / "builtin/lessons/FirstBattle.template.xml"

# Name, level, turns until the first special ability (-1: as many as the ability needs by default). The first one stands in
# front. The player receives these heroes after the battle at level 1, so they must not fight at a higher one.
PARTY = [("Gale Owl", 1, 2), ("Brook Otter", 1, -1), ("Fern Fawn", 1, -1)]
# Ink Goblins take almost exactly the damage that the party's cards show: they have little armour, don't dodge, and none of the
# party is weak against water. Only Paper Otters would do as well, but they look like one of the party. The first word defeats
# one goblin, the other one strikes back, and the second word defeats that one.
WAVES = [[("Ink Goblin", 1)] * 2] * 2

# First and last step of the lesson, the word's letters, their cells (y counts from the bottom), the letters in the hand, and
# the message for a letter in the wrong cell. Used letters are replaced by the first ones of the next word's hand, after the
# last word by those of the first word. So the first hand begins with vowels, and the second one with the letters of its word.
# None of these may be left over from the first hand, because the lesson accepts only the first of two equal tiles.
WORDS = [
    (0, 4, "WORD", [(5, 4), (6, 4), (7, 4), (8, 4)], "ENORDAW", "Not there! Watch where the letter flies."),
    (7, 8, "STRY", [(6, 6), (6, 5), (6, 3), (6, 2)], "STRYEAN", "Not quite! Lay each letter where it shines through."),
]

# The rewards that players see after the battle: their heroes and the egg.
SHOWN = STARTERS + ["Dream Egg"]

LETTERS = {row.get("_Letter"): row.attrib for row in xml.parse(TABLES / "BattleRules.asset.xml").getroot().find("_LetterData")}


def attributes(**values):
    return " ".join(f'_{name}="{value}"' for name, value in values.items())


def fighter(name, level, first_special, slot):
    return attributes(Id=CHARACTERS[name]["_Index"], Name=name, SlotId=slot, Level=level, StarLevel="STAR_1", AbilityLevel=1,
                      AIDifficulty="VERY_EASY", InitialSpecialAbilityCoolDown=first_special)


def lesson():
    given = STARTERS + [name for _, name in parse_counts(STARTER["items"])]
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
        positions = ", ".join(f"{x} {y}" for x, y in cells)
        yield f'      <Item {attributes(StartStepIndex=first, EndStepIndex=last, StepWord=", ".join(word), GridPositions=positions, IncorrectWordErrorMessage=mistake)}>'
        yield "        <_Letters>" + "".join("<Item " + " ".join(f'{key}="{value}"' for key, value in LETTERS[letter].items()) + "/>" for letter in hand) + "</_Letters>"
        yield "      </Item>"
    yield "    </_StepLetterData>"
    yield "  </LevelFUEManager>"
    yield "</Object>"


def write():
    FILE.write_text("<!-- Made by content/sources/gamedata/first_battle.py. -->\n" + "\n".join(lesson()) + "\n", encoding="utf-8")
