"""Reads the parts of the game's design data that the generators need."""
import xml.etree.ElementTree as xml
from pathlib import Path

from named import Named

CONTENT = Path(__file__).resolve().parents[2]
TABLES = CONTENT / "builtin/gamedata"
WORLD = CONTENT / "bundles/data/GameData"
# The heroes that new players own. The first three fight beside the creature that hatches; the lesson on training heroes uses up the fourth.
STARTERS = ["Brook Otter", "Fern Fawn", "Gale Owl", "Thorn Beetle", "Candle Imp"]
# The creatures that can hatch from the player's egg.
LEADERS = ["Ember Fox", "Moss Fawn", "Spring Otter", "Storm Owl"]


def rows(table, folder=TABLES):
    return [row.attrib for row in xml.parse(folder / f"{table}.asset.xml").iter("Item")]


CHARACTERS = Named("CharacterStats.asset.xml", {row["_Name"]: row for row in rows("CharacterStats")})
MAX_LEVEL = max(int(row.get("_MaxLevels", 0)) for row in xml.parse(TABLES / "PfDataManager.template.xml").iter("Item"))
