#!/usr/bin/env python3
"""
Writes the lands from lands.py, with the enemy levels of strengths.txt, which were found by simulated battles: see
docs/balance.md. Then writes the tables of server.py (items and stores), progress_tables.py (ranks and achievements) and
first_battle.py (the first battle of new players).
"""
import xml.etree.ElementTree as xml
from pathlib import Path
from xml.sax.saxutils import quoteattr

import first_battle
import progress_tables
import server
from design import CHARACTERS, LEADERS, STARTERS, TABLES, WORLD, rows
from lands import LANDS, STORIES
from named import Named

STAT_COLUMNS = {"Health": ("_Health", "_HealthPerLevel", "_BonusHealth"),
                "Attack": ("_Attack", "_AttackPerLevel", "_BonusAttack"),
                "Armor": ("_Armour", "_ArmorPerLevel", "_BonusDefence")}

# For each difficulty: how enemies choose their targets (VERY_EASY any, the others mostly the last in the row), the turns until
# their first special ability, the energy cost, the number of the first of its three chests, and its icon.
RULES = {
    "Easy": ("VERY_EASY", 3, 1, 17301, "IconMedalBronze"),
    "Medium": ("VERY_EASY", 2, 2, 17311, "IconMedalSilver"),
    "Hard": ("HARD", 1, 3, 17321, "IconMedalGold"),
}


GROWTH = {(row["_CharacterType"], row["_CharacterSubType"]): row for row in rows("CharacterGrowth")}
TUNING = xml.parse(TABLES / "PfDataManager.template.xml").getroot().find("DataManager")
STARS = [star.attrib for star in TUNING.find("_StarLevelUpData")]


def star_and_level(gained):
    """Splits the total number of gained levels into the star and the level within that star."""
    for star, data in enumerate(STARS, start=1):
        if gained <= int(data["_MaxLevels"]):
            return star, gained
        gained -= int(data["_MaxLevels"])
    raise ValueError("more levels than all stars have together")


def enemy_star_and_level(gained):
    """
    The same for enemies. With only a few levels in a new star, an enemy keeps the previous star and continues its levels, so that
    it doesn't seem weak beside the player's characters. BattleContent.SplitEnemyLevels has the same rule.
    """
    star, level = star_and_level(gained)
    previous_max = int(STARS[star - 2]["_MaxLevels"]) if star > 1 else 0
    return (star - 1, previous_max + level) if level * 5 <= previous_max * 2 else (star, level)


def power(name, gained):
    """The power of a character, as the game calculates it."""
    row, stats = CHARACTERS[name], {}
    growth = GROWTH[row["_CharacterType"], row["_CharacterSubType"]]
    star, _ = star_and_level(gained)
    for stat, (base, per_level, bonus) in STAT_COLUMNS.items():
        bonuses = sum(float(data.get(bonus, 0)) for data in STARS[:star - 1])
        stats[stat] = float(row[base]) + float(growth[per_level]) * (gained - 1) + bonuses
    absorbed = 100 - 10000 / (stats["Armor"] + 100)
    weight = {stat: float(TUNING.get(f"_{stat}StatMultiplier")) for stat in stats}
    return weight["Attack"] * stats["Attack"] + weight["Health"] * stats["Health"] + weight["Armor"] * absorbed


def strengths():
    """The total number of levels that a level's enemies have gained, by "land, difficulty, name"."""
    lines = (Path(__file__).parent / "strengths.txt").read_text(encoding="utf-8").splitlines()
    return Named("strengths.txt", {name: int(levels) for levels, name in (line.split(maxsplit=1) for line in lines if line and not line.startswith("#"))})


STRENGTHS = strengths()


def interpolate(ends, step, steps):
    return ends[0] + (ends[1] - ends[0]) * step / max(steps, 1)


def story(field, level_name, when):
    """The attribute for the story that a level shows at this moment, or an empty string."""
    name = STORIES.get(level_name, {}).get(when)
    return f' {field}="RS_DATA/stories/PfStory{name}"' if name else ""


def wave(text, gained, ai_difficulty, first_special, stage, story_attribute):
    """The XML of a wave. lands.py explains the signs "!" and "~" in its text."""
    star, level = enemy_star_and_level(gained)
    opening = ' _FirstEnemyAttack="true"' if "!" in text else ' _ClearBoard="true"' if "~" in text else ""
    names = text.strip("!~ ").split(", ")
    stage += "Boss" * any(int(CHARACTERS[name]["_Index"]) > 100 for name in names)
    yield f'            <Item _BackgroundTexturePath="{stage}"{opening}{story_attribute}><_Characters>'
    for slot, name in enumerate(names):
        index = CHARACTERS[name]["_Index"]
        boss = ' _IsBoss="true"' if int(index) > 100 else ""
        yield (f'              <Item _Id="{index}" _Name={quoteattr(name)} _SlotId="{slot}" _Level="{level}" _StarLevel="STAR_{star}"'
               f' _AbilityLevel="{star}" _AIDifficulty="{ai_difficulty}" _InitialSpecialAbilityCoolDown="{first_special}"{boss}/>')
    yield "            </_Characters></Item>"


def loot(land, label, level_index, chest):
    """The chests that a level can drop. Silver and golden ones become more likely from level to level."""
    luck = land + level_index + 3 * list(RULES).index(label)
    chances = {"COMMON": 70 - 2 * luck, "RARE": 25 + luck, "EPIC": 5 + luck}
    for number, (rarity, chance) in enumerate(chances.items()):
        yield (f'            <Item _Rarity="{rarity}" _AppearanceChance="{chance}"><_ItemRarityData>'
               f'<Item _ItemID="{chest + number}" _AppearanceChance="1"/></_ItemRarityData></Item>')


def level(land_number, land, label, level_index):
    ai_difficulty, first_special, energy, chest, _ = RULES[label]
    levels = land[label]["levels"]
    name, description, waves, boards = levels[level_index]
    party = round(interpolate(land[label]["party"], level_index, len(levels) - 1))
    ally_names = land["allies"].split(", ")
    # The weakest creature that can hatch counts, so that no player gets a warning at the beginning.
    leader_power = min(power(name, party) for name in LEADERS)
    party_power = sum(power(name, party) for name in [*STARTERS[:3], ally_names[0]]) + leader_power
    star, ally_level = star_and_level(party)
    allies = ", ".join(CHARACTERS[ally]["_Index"] for ally in ally_names)

    yield f'        <Item _Name={quoteattr(name)} _Description={quoteattr(description)}'
    yield (f'          _EnergyRequired="{energy}" _PowerRequired="{int(party_power // 10) * 10}" _AllyType="BOTH"'
           f' _LootBoxRange="1 3" _LootBoxDropChance="{100 if level_index == len(levels) - 1 else 40 + 4 * level_index}" _OpeningSFX="SndPageTurn" _LevelMusic="MusBattle"{story("_IntroStorySequencePath", name, "before")}>')
    yield f'          <_PlayableStoryCharacters _CharacterIds="{allies}" _Level="{ally_level}" _StarLevel="STAR_{star}" _AbilityLevel="{star}"/>'
    yield "          <_ModifierSelectionList>" + "".join(f'<Item _Name={quoteattr(board)} _Weight="1"/>' for board in boards.split(", ")) + "</_ModifierSelectionList>"
    yield "          <_Waves>"
    *_, last = texts = waves.split("|")
    for text in texts:
        story_attribute = story("_WaveStorySequencePath", name, "last wave") if text is last else ""
        yield from wave(text, STRENGTHS[f"{land['name']}, {label}, {name}"], ai_difficulty, first_special, land["stage"], story_attribute)
    yield "          </_Waves>"
    if after := story("_VictoryStorySequencePath", name, "after"):
        yield f"          <_OutroPrefabs{after}/>"
    yield "          <_RarityData>"
    yield from loot(land_number, label, level_index, chest)
    yield "          </_RarityData>"
    yield "        </Item>"


def document(number, land):
    yield "<!-- Made by content/sources/gamedata/make.py from lands.py. -->"
    yield f'<LandData _Name={quoteattr(land["name"])} _LandPreview="RS_DATA/land{land["island"].lower()}/View{land["island"]}" _ApplyRewardGameId="{number + 1}">'
    yield "  <_DifficultyLevels>"
    for label, rules in RULES.items():
        yield f'    <Item _Label="{label}" _DifficultyStars="{rules[-1]}">'
        yield "      <_Levels>"
        for level_index in range(len(land[label]["levels"])):
            yield from level(number, land, label, level_index)
        yield "      </_Levels>"
        yield "    </Item>"
    yield "  </_DifficultyLevels>"
    yield "</LandData>"


for number, land in enumerate(LANDS):
    file = WORLD / (land["name"].replace(" ", "") + ".asset.xml")
    file.write_text("\n".join(document(number, land)) + "\n")
server.write()
progress_tables.write()
first_battle.write()
