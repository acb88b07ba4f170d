#!/usr/bin/env python3
"""Writes the lands of the game from lands.py, with enemies as strong as the expected party can bear."""
import xml.etree.ElementTree as xml
from pathlib import Path
from xml.sax.saxutils import quoteattr

from lands import LANDS

CONTENT = Path(__file__).resolve().parents[2]
TABLES = CONTENT / "builtin/gamedata"
STARTERS = ["Ember Fox", "Brook Otter", "Fern Fawn", "Gale Owl"]
STAT_COLUMNS = {"Health": ("_Health", "_HealthPerLevel", "_BonusHealth"),
                "Attack": ("_Attack", "_AttackPerLevel", "_BonusAttack"),
                "Armor": ("_Armour", "_ArmorPerLevel", "_BonusDefence")}

# By difficulty: what a wave's power is at most, as a share of the party's, from the first wave to the last; how well enemies
# choose; the energy; the first of the three chests.
RULES = {
    "Easy": ((0.35, 0.55), "EASY", 1, 17301, "IconMedalBronze"),
    "Medium": ((0.38, 0.58), "MEDIUM", 2, 17311, "IconMedalSilver"),
    "Hard": ((0.40, 0.60), "HARD", 3, 17321, "IconMedalGold"),
}


def rows(table):
    return [row.attrib for row in xml.parse(TABLES / f"{table}.asset.xml").iter("Item")]


CHARACTERS = {row["_Name"]: row for row in rows("CharacterStats")}
GROWTH = {(row["_CharacterType"], row["_CharacterSubType"]): row for row in rows("CharacterGrowth")}
TUNING = xml.parse(TABLES / "PfDataManager.template.xml").getroot().find("DataManager")
STARS = [star.attrib for star in TUNING.find("_StarLevelUpData")]


def star_and_level(gained):
    """Splits levels gained in all into the star level and the level within it."""
    for star, data in enumerate(STARS, start=1):
        if gained <= int(data["_MaxLevels"]):
            return star, gained
        gained -= int(data["_MaxLevels"])
    raise ValueError("nobody gains so many levels")


def power(name, gained):
    """The power that the game reckons for a character."""
    row, stats = CHARACTERS[name], {}
    growth = GROWTH[row["_CharacterType"], row["_CharacterSubType"]]
    star, _ = star_and_level(gained)
    for stat, (base, step, bonus) in STAT_COLUMNS.items():
        bonuses = sum(float(data.get(bonus, 0)) for data in STARS[:star - 1])
        stats[stat] = float(row[base]) + float(growth[step]) * (gained - 1) + bonuses
    absorbed = 100 - 10000 / (stats["Armor"] + 100)
    weight = {stat: float(TUNING.get(f"_{stat}StatMultiplier")) for stat in stats}
    return weight["Attack"] * stats["Attack"] + weight["Health"] * stats["Health"] + weight["Armor"] * absorbed


def enemy_level(names, most, party):
    """The highest level, the same for all, up to a little above the party's, at which the enemies' power stays below the given one."""
    gained = 1
    while gained < party * 1.2 + 1 and sum(power(name, gained + 1) for name in names) <= most:
        gained += 1
    return gained


def between(ends, step, steps):
    return ends[0] + (ends[1] - ends[0]) * step / max(steps, 1)


def wave(names, most, party, choice, stage):
    star, level = star_and_level(enemy_level(names, most, party))
    stage += "Boss" * any(int(CHARACTERS[name]["_Index"]) > 100 for name in names)
    yield f'            <Item _BackgroundTexturePath="{stage}"><_Characters>'
    for slot, name in enumerate(names):
        index = CHARACTERS[name]["_Index"]
        boss = ' _IsBoss="true"' if int(index) > 100 else ""
        yield (f'              <Item _Id="{index}" _Name={quoteattr(name)} _SlotId="{slot}" _Level="{level}" _StarLevel="STAR_{star}"'
               f' _AbilityLevel="{star}" _AIDifficulty="{choice}"{boss}/>')
    yield "            </_Characters></Item>"


def loot(land, label, step, chest):
    """Chests of silver and gold are the likelier the farther the player is."""
    luck = land + step + 3 * list(RULES).index(label)
    chances = {"COMMON": 70 - 2 * luck, "RARE": 25 + luck, "EPIC": 5 + luck}
    for number, (rarity, chance) in enumerate(chances.items()):
        yield (f'            <Item _Rarity="{rarity}" _AppearanceChance="{chance}"><_ItemRarityData>'
               f'<Item _ItemID="{chest + number}" _AppearanceChance="1"/></_ItemRarityData></Item>')


def level(land_number, land, label, step):
    shares, choice, energy, chest, _ = RULES[label]
    levels = land[label]["levels"]
    name, description, waves, boards = levels[step]
    waves = [[enemy.strip() for enemy in text.split(",")] for text in waves.split("|")]
    party = round(between(land[label]["party"], step, len(levels) - 1))
    party_power = sum(power(starter, party) for starter in STARTERS)
    star, ally_level = star_and_level(party)
    allies = ", ".join(CHARACTERS[ally]["_Index"] for ally in land["allies"].split(", "))

    yield f'        <Item _Name={quoteattr(name)} _Description={quoteattr(description)}'
    yield (f'          _EnergyRequired="{energy}" _PowerRequired="{round(party_power / 10) * 10}" _AllyType="BOTH"'
           f' _LootBoxRange="1 3" _LootBoxDropChance="{40 + 4 * step}" _OpeningSFX="SndPageTurn" _LevelMusic="MusBattle">')
    yield f'          <_PlayableStoryCharacters _CharacterIds="{allies}" _Level="{ally_level}" _StarLevel="STAR_{star}" _AbilityLevel="{star}"/>'
    yield "          <_ModifierSelectionList>" + "".join(f'<Item _Name={quoteattr(board)} _Weight="1"/>' for board in boards.split(", ")) + "</_ModifierSelectionList>"
    yield "          <_Waves>"
    for number, names in enumerate(waves):
        yield from wave(names, between(shares, number, len(waves) - 1) * party_power, party, choice, land["stage"])
    yield "          </_Waves>"
    yield "          <_RarityData>"
    yield from loot(land_number, label, step, chest)
    yield "          </_RarityData>"
    yield "        </Item>"


def document(number, land):
    yield "<!-- Made by content/sources/gamedata/make.py from lands.py. -->"
    yield f'<LandData _Name={quoteattr(land["name"])}>'
    yield "  <_DifficultyLevels>"
    for label, rules in RULES.items():
        yield f'    <Item _Label="{label}" _DifficultyStars="{rules[-1]}">'
        yield "      <_Levels>"
        for step in range(len(land[label]["levels"])):
            yield from level(number, land, label, step)
        yield "      </_Levels>"
        yield "    </Item>"
    yield "  </_DifficultyLevels>"
    yield "</LandData>"


for number, land in enumerate(LANDS):
    file = CONTENT / "bundles/data/GameData" / (land["name"].replace(" ", "") + ".asset.xml")
    file.write_text("\n".join(document(number, land)) + "\n")
