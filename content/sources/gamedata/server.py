"""
Writes the tables of content/server, in the format in which the services send them, from catalogue.py, shops.py and the design
data. docs/economy.md describes them.
"""
import re
from datetime import date, timedelta
from xml.sax.saxutils import escape

from catalogue import CATEGORIES, CHARACTER_TEXTS, ITEMS, PAPER_HEROES, WORTH, parse_counts
from design import CHARACTERS, CONTENT, MAX_LEVEL, STARTERS, WORLD, rows
from lands import LANDS
from named import Named
from offers import DEAL_SALES, DEAL_STORE, DEALS
from shops import BOXES, SALES, STARTER, STORES, level_rewards
from wardrobe import pieces as wardrobe

FOLDER = CONTENT / "server"
PORTRAITS = Named("CharacterLooks.asset.xml", {row["_Name"]: row["_IconName"] for row in rows("CharacterLooks", WORLD) if "_Name" in row})
NOT_STACKED = ["Characters", "Runes"]  # each has its own state, such as its level, so they are never stacked
# The numbers that the services use for the results of a battle and for kinds of rewards.
FIRST_WIN, WIN, LOSS = 4, 1, 2
EXPERIENCE, COINS, GEMS = 1, 2, 5


def tag(name, value):
    return f"<{name}>{escape(str(value))}</{name}>" if value not in (None, "", 0) else ""


def tags(**values):
    return "".join(tag(name, value) for name, value in values.items())


def split(text):
    return text.split(", ") if text else []


def parse_chances(text):
    """Parses "60 Berries, 40 3 x Honey Cake" into a list of (chance in percent, count, name)."""
    entries = [re.fullmatch(r"(\d+) (?:(\d+) x )?(.+)", part).groups() for part in split(text)]
    assert sum(int(chance) for chance, _, _ in entries) == 100, f"not 100 percent: {text}"
    return [(int(chance), int(number or 1), name) for chance, number, name in entries]


def character_items():
    for name, row in CHARACTERS.items():
        if int(row["_ItemID"]) < 1:
            continue
        more = {"also": "Leaders"} if row.get("_IsLeader") == "true" else {"also": "Paper Heroes"} if name in PAPER_HEROES else {}
        yield "Characters", (int(row["_ItemID"]), name, PORTRAITS[name], f"{WORTH[row['_RarityType']]} coins", CHARACTER_TEXTS[name], more)


def all_items():
    yield from character_items()
    for category, items in ITEMS.items():
        for item in items:
            yield category, (*item, {}) if len(item) == 5 else item


CATALOGUE = {item[1]: (category, *item) for category, item in all_items()}
NUMBERS = Named("The catalogue", {name: item[1] for name, item in CATALOGUE.items()})
assert len(NUMBERS) == len(list(all_items())) == len(set(NUMBERS.values())), "two items have the same name or number"


def heroes(rarity):
    """The heroes of a rarity that players can get: no bosses, and none of the creatures that hatch."""
    return [name for name, row in CHARACTERS.items()
            if row["_RarityType"] == rarity.upper() and row.get("_EnableCodex") == "true" and row.get("_IsLeader") != "true"]


def relations(category, name, more):
    """An item's relations to others, as (kind, other item, chance, count): its contents, its possible prizes, or what players
    can choose from."""
    if category == "Heroes":
        yield from (("Prize", hero, 1, 1) for hero in (PAPER_HEROES if "Paper" in name else heroes(name.split()[0])))
    if category == "Eggs":
        yield from (("UserSelection", leader, 0, 1) for leader, row in CHARACTERS.items() if row.get("_IsLeader") == "true")
    if name in BOXES:
        yield from (("Prize", prize, chance, number) for chance, number, prize in parse_chances(BOXES[name][1]))
    yield from (("Bundle", content, 0, number) for number, content in parse_counts(more.get("holds", "")))
    yield from (("GroupParent", part, 0, 1) for part in split(more.get("parts")))
    if category.startswith("Suit Parts"):
        yield from (("GroupChild", whole, 0, 1) for whole, (*_, other) in CATALOGUE.items() if name in split(other.get("parts")))


def asset(more, key="model"):
    """The path of an item's model or picture. An empty one becomes "NULL": the item takes off what is worn."""
    return key in more and ("RS_DATA/" + more[key] if more[key] else "NULL")


def item_lines(category, number, name, picture, price, text, more):
    attributes = {"CoinRedemptionValue": more.get("coins"), "VCashRedemptionValue": more.get("gems"), "Rating": more.get("stars"), **more.get("attributes", {})}
    cost, currency = price.split() if price else (0, "")
    yield "  <Items>"
    yield "    " + "".join(f"<at>{tags(k=key, v=value)}</at>" for key, value in attributes.items() if value) + "".join(
        f"<c>{tags(cid=CATEGORIES[c], cn=c)}</c>" for c in [category, more.get("also")] if c)
    layers, hidden = wardrobe.layers(name)
    yield "    " + tags(an=hidden or asset(more), g=asset(more, "right")) + tags(**{"ct2" if currency == "gems" else "ct": int(cost)}, d=text, icn=picture, im=more.get("limit"), id=number, itn=name, rid=more.get("rank"))
    for layer, path in [*layers, *((kind, "RS_DATA/" + texture) for kind, texture in more.get("textures", {}).items())]:
        yield f"    <t>{tags(n=path, t=layer)}</t>"
    for kind, other, chance, count in relations(category, name, more):
        yield f"    <r>{tags(t=kind, id=NUMBERS[other], wt=chance, q=count)}</r><!-- {other} -->"
    if category in NOT_STACKED:
        yield "    " + tags(sf=10, u=1)
    yield "  </Items>"


def items():
    yield "<ItemList>"
    for item in CATALOGUE.values():
        yield from item_lines(*item)
    yield "</ItemList>"


def item_rules():
    """Rules that only the server knows: how many prizes a box gives, which prizes are replaced by one of their own prizes, and
    which items the game may report as found."""
    yield f'<ItemRules MostLevel="{MAX_LEVEL}">'
    for name, (category, number, *_, more) in CATALOGUE.items():
        rules = f' Draws="{BOXES[name][0]}"' if name in BOXES else ""
        rules += ' DrawThrough="true"' if category == "Heroes" else ""
        rules += ' ClientGrant="true"' if category in ("Chests", "Seals", "Furniture", "Wallpaper") else ""
        if rules:
            yield f'  <Item ID="{number}"{rules}/><!-- {name} -->'
    yield "</ItemRules>"


def stores():
    yield "<GetStoreResponse>"
    for number, name, text, categories, popular in STORES:
        yield f"  <Stores>{tags(i=number, s=name, d=text)}"
        for item, (category, item_number, _, _, price, *_) in CATALOGUE.items():
            if price and category in split(categories):
                yield f"    <is>{tags(id=item_number)}</is><!-- {item} -->"
        for rank, item in enumerate(reversed(split(popular)), start=1):
            yield f"    <pitem>{tags(id=NUMBERS[item], c=rank)}</pitem><!-- {item} -->"
        yield "  </Stores>"
    yield "</GetStoreResponse>"


def deal_sales():
    """Each deal is on sale on one day; from that, the game knows the deal of the day."""
    for index, (name, percent) in enumerate(DEALS.items()):
        day = date(2026, 1, 1) + timedelta(index)
        yield f'  <Sale Store="{DEAL_STORE}" Days="{len(DEALS)}"><SL>{tags(pcid=DEAL_SALES + 10000 * index, m=percent / 100, ic="IconRosette", iids=NUMBERS[name], sd=f"{day}T00:00:00Z", ed=f"{day + timedelta(1)}T00:00:00Z")}</SL></Sale>'


def sales():
    yield "<Sales>"
    for number, store, categories, percent, first_day, days in SALES:
        end = date.fromisoformat(first_day) + timedelta(days)
        yield f'  <Sale Store="{store}" Days="7"><SL>{tags(pcid=number, m=percent / 100, ic="IconRosette")}'
        yield "    " + "".join(tag("cids", CATEGORIES[category]) for category in split(categories)) + tags(sd=f"{first_day}T00:00:00Z", ed=f"{end}T00:00:00Z")
        yield "  </SL></Sale>"
    yield from deal_sales()
    yield "</Sales>"


def starter():
    yield "<Starter>"
    yield f"  <UserGameCurrency>{tags(gc=STARTER['coins'], cc=STARTER['gems'])}</UserGameCurrency>"
    for count, item in [(1, name) for name in STARTERS] + parse_counts(STARTER["items"]):
        yield f"  <CommonInventoryRequest>{tags(iid=NUMBERS[item], q=count)}</CommonInventoryRequest><!-- {item} -->"
    yield "</Starter>"


def rewards():
    yield "<LevelRewards>"
    for land_number, land in enumerate(LANDS):
        for difficulty, label in enumerate(["Easy", "Medium", "Hard"]):
            levels = land[label]["levels"]
            for level_index, (name, *_) in enumerate(levels):
                yield f"  <!-- {name} -->"
                for occasion, amounts in zip((FIRST_WIN, WIN, LOSS), level_rewards(land_number, difficulty, level_index, level_index == len(levels) - 1)):
                    given = "".join(f"<ARS>{tags(a=amount, p=kind)}</ARS>" for kind, amount in zip((EXPERIENCE, COINS, GEMS), amounts) if amount)
                    yield f"  <LevelReward>{tags(GID=land_number + 1, LID=level_index + 1, LDID=difficulty + 1, LRT=occasion)}{given}</LevelReward>"
    yield "</LevelRewards>"


def write():
    FOLDER.mkdir(exist_ok=True)
    tables = {"Items": items, "ItemRules": item_rules, "Stores": stores, "Sales": sales, "Starter": starter, "LevelRewards": rewards}
    for name, lines in tables.items():
        text = "\n".join(line for line in lines() if line.strip())
        (FOLDER / f"{name}.xml").write_text(f"<!-- Made by content/sources/gamedata/server.py. -->\n{text}\n", encoding="utf-8")
