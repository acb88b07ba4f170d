"""Writes the tables of ranks, achievements and invented players, from progress.py and the tables of missions."""
import json
import re
import sys
import uuid
from xml.sax.saxutils import escape, quoteattr

from design import CONTENT, rows
from offers import BONUS_ACHIEVEMENT, BONUS_DAYS, PACKAGES
from progress import (ACHIEVEMENT_TEXTS, ACHIEVEMENTS, CARE_ACHIEVEMENTS, CREATURE_ATTRIBUTES, CREATURE_RANKS, FRIENDSHIPS, LOGIN_ACHIEVEMENTS, MEN, PAYOUTS, PLAYERS, RANK_ATTRIBUTES, RANK_GIFTS,
                      RANK_TITLES, RANKS_WITH_A_TITLE, SOCIAL_RANKS, WITHOUT_CREATURE, WORLD_STARS, creature_value, rank_value, social_value)
from sample_figures import figure
import titan_tables
from server import COINS, EXPERIENCE, FOLDER, GEMS, NUMBERS, parse_counts, split, tag, tags

SERVICE, PLACEHOLDER = "urn:quillhaven:service", "http://tempuri.org/"
SOCIAL, ITEM, CREATURE = 3, 6, 8
KINDS = {"coins": COINS, "gems": GEMS, "experience": EXPERIENCE}

TITLES = [title for title in RANK_TITLES for _ in range(RANKS_WITH_A_TITLE)]
RANKS = [
    *((EXPERIENCE, rank, rank_value(rank), title) for rank, title in enumerate(TITLES, start=1)),
    *((SOCIAL, rank, social_value(rank), "") for rank in range(1, SOCIAL_RANKS + 1)),
    *((CREATURE, rank, creature_value(rank), "") for rank in range(1, CREATURE_RANKS + 1)),
]


# Singular forms for texts whose count is 1.
SINGLE = {
    "1 difficulties across the lands": "one difficulty in any land", "1 difficulties in Whisperleaf Wood": "one difficulty in Whisperleaf Wood",
    "1 times": "once", "1 new stars for your friends": "a new star for a friend",
    "1 rare friends": "a rare friend", "1 seals": "a seal",
}


def tell(text, count):
    told = text.format(count)
    for many, one in SINGLE.items() if count == 1 else ():
        told = told.replace(many, one)
    return told


def ranks():
    yield f'<ArrayOfUserRank xmlns="{SERVICE}">'
    for number, (kind, rank, value, title) in enumerate(RANKS, start=1):
        yield f"  <UserRank>{tags(RankID=rank, Name=title)}<Value>{value}</Value>{tags(PointTypeID=kind, GlobalRankID=number)}</UserRank>"
    yield "</ArrayOfUserRank>"


def rank_attributes():
    yield f'<ArrayOfRankAttributeData xmlns="{PLACEHOLDER}">'
    for number, (kind, rank, *_) in enumerate(RANKS, start=1):
        found = {EXPERIENCE: RANK_ATTRIBUTES, CREATURE: CREATURE_ATTRIBUTES}.get(kind, {}).get(rank, {})
        if found:
            yield f"  <RankAttributeData>{tag('r', number)}" + "".join(f"<a>{tags(k=key, v=value)}</a>" for key, value in found.items()) + "</RankAttributeData>"
    yield "</ArrayOfRankAttributeData>"


def rewards(text, element, amount, item):
    """Parses "5 gems, 1 Golden Chest" into XML elements. The services use different names for paid and for announced rewards."""
    for number, name in parse_counts(text):
        kind = KINDS.get(name, ITEM)
        yield f"<{element}>{tags(**{amount: number, 'p': kind, item: NUMBERS[name] if kind == ITEM else None})}</{element}>"


def paid(text):
    return "".join(rewards(text, "AR", "a", "ii"))


def promised(text):
    return "".join(rewards(text, "ATR", "q", "ii"))


def achievements():
    yield "<Achievements>"
    for number, gift in LOGIN_ACHIEVEMENTS.items():
        yield f'  <Achievement ID="{number}">{paid(gift)}</Achievement>'
    for number, points in CARE_ACHIEVEMENTS.items():
        yield f'  <Achievement ID="{number}" Daily="true"><AR>{tags(a=points, p=CREATURE)}</AR></Achievement>'
    for day, gift in enumerate(BONUS_DAYS, start=1):
        yield f'  <Achievement ID="{BONUS_ACHIEVEMENT + day}" Daily="true">{paid(gift)}</Achievement>'
    for number, when, gift in titan_tables.achievements():
        yield f'  <Achievement ID="{number}" {when}>{paid(gift)}</Achievement>'
    yield "</Achievements>"


def rank_gifts():
    yield "<RankGifts>"
    for rank, gift in RANK_GIFTS.items():
        yield f'  <RankGift Rank="{rank}">{paid(gift)}</RankGift>'
    yield "</RankGifts>"


def bonus_and_offers():
    """The login bonus and the offers, as the game shows them."""
    yield f"<DailyBonusAndPromo>{tags(DailyBonusCycleDays=len(BONUS_DAYS))}"
    for day, gift in enumerate(BONUS_DAYS, start=1):
        shown = "".join(
            f"<Rewards>{tags(Type=name.capitalize() if name in KINDS else 'Item', Value=NUMBERS.get(name), Quantity=count)}</Rewards>" for count, name in parse_counts(gift))
        yield f"  <DailyBonus>{tags(Day=day)}{shown}{tags(AchID=BONUS_ACHIEVEMENT + day)}</DailyBonus>"
    for name, store, hours, text, triggers in PACKAGES:
        begins = "".join(f"<TriggerData>{tag('Type', kind)}{tag('Value', str(value))}{tag('Evaluation', how)}</TriggerData>" for kind, value, how in triggers)
        yield (f"  <PromoPackage>{tags(ItemID=NUMBERS[name], StoreID=store)}<Repeat>true</Repeat><RepeatTriggerBuyer>672</RepeatTriggerBuyer><RepeatTriggerNonBuyer>168</RepeatTriggerNonBuyer>"
               f"<RepeatCountBuyer>-1</RepeatCountBuyer><RepeatCountNonBuyer>-1</RepeatCountNonBuyer>{begins}{tags(Duration=hours)}"
               f"<Title><Text>{escape(name)}</Text></Title><Description><Text>{escape(text)}</Text></Description></PromoPackage>")
    yield "</DailyBonusAndPromo>"


def payouts():
    yield "<Payouts>"
    for module, steps in PAYOUTS.items():
        for points, gift in steps.items():
            yield f'  <Payout Module="{module}" Points="{points}">{paid(gift)}</Payout>'
    yield "</Payouts>"


def missions(table):
    for row in rows(table):
        amounts = zip(split(row["_RewardAmount"]), split(row["_TaskRewardType"]))
        gift = ", ".join(f"{amount} {kind.lower()}" for amount, kind in amounts)
        # A friend counts once, even if the game reports it again. In challenges, two kinds of battle count once for each place;
        # only there does the game report the place.
        once = row["_TaskSubType"] == "COLLECTION" or (table == "EventMissions" and row["_TaskSubType"].startswith("DEFEAT_WITHOUT_"))
        yield row["_TaskCode"], row["_AchievementTaskId"], row["_AchievementTaskGroupId"], once, True, {row["_AchievementInfoID"]: (row["_Count"], gift)}


def lasting():
    number, group, levels = WORLD_STARS
    yield "Stars of the world", number, group, True, False, {72010 + step: level for step, level in enumerate(levels.items(), start=1)}
    for place, (name, levels) in enumerate(ACHIEVEMENTS.items(), start=1):
        infos = {73000 + 10 * place + step: level for step, level in enumerate(levels.items(), start=1)}
        # The game reports these again if the response was lost, so each friend, level or star counts once.
        once = name.startswith("CODEX") or name in ("FIRSTCHARACTER_LEVELUP", "CHARACTER_ASCENSION")
        yield name, 5300 + place, 6300 + place, once, False, infos


def all_tasks():
    """Returns all tasks. Ends the program if two of them share a number, because then the services wouldn't start."""
    found = [*missions("DailyMissions"), *missions("EventMissions"), *lasting(), *titan_tables.places()]
    bearers = {}
    for name, number, group, _, _, infos in found:
        for kind, taken in [("task", number), ("group", group), *(("info", info) for info in infos)]:
            if (kind, int(taken)) in bearers:
                sys.exit(f"{bearers[kind, int(taken)]} and {name} have the same {kind}, {taken}")
            bearers[kind, int(taken)] = name
    return found


def tasks():
    yield "<AchievementTasks>"
    for name, number, group, once, again, levels in all_tasks():
        rules = ' CountsOnce="true"' * once + ' Restarts="true"' * again
        yield f"  <!-- {name} -->"
        yield f'  <Task ID="{number}" Group="{group}"{rules}>' + "".join(
            f'<Level Info="{info}" Count="{count}">{promised(gift)}</Level>' for info, (count, gift) in levels.items()) + "</Task>"
    yield "</AchievementTasks>"


def achievement_infos():
    """What the game knows about achievements: the task by which it reports each, and the texts of their levels."""
    yield "<Object>"
    yield "  <AchievementManager>"
    yield "    <_AchievementDataList>"
    for name, number, *_ in lasting():
        if name in ACHIEVEMENTS:
            yield f'      <Item _Achievement="{name}" _TaskID="{number}"/>'
    yield "    </_AchievementDataList>"
    yield "    <_AchievementInfoList>"
    for name, _, group, _, _, levels in lasting():
        if name not in ACHIEVEMENT_TEXTS:
            continue
        picture, title, text, points = ACHIEVEMENT_TEXTS[name]
        yield f'      <Item _ID="{group}" _Icon="{picture}" _LootBoxXp="{points}"><_AchievementInfoData>'
        for info, (count, _) in levels.items():
            yield f'        <Item _AchievementInfoID="{info}" _TitleText={quoteattr(title)} _DescriptionText={quoteattr(tell(text, count))}/>'
        yield "      </_AchievementInfoData></Item>"
    yield "    </_AchievementInfoList>"
    yield "  </AchievementManager>"
    yield "</Object>"


def task_infos():
    """The numbers of the rewards for each group of tasks."""
    yield "<_AchievementTaskInfoMap><!-- Made by content/sources/gamedata/progress_tables.py. -->"
    for _, _, group, _, _, levels in all_tasks():
        yield f'      <Item _AchievementTaskGroupID="{group}" _AchievementTaskInfoIDs="{", ".join(str(info) for info in levels)}"/>'
    yield "    </_AchievementTaskInfoMap>"


def number_of(name):
    return uuid.uuid5(uuid.NAMESPACE_DNS, name)


def pairs(rank, species, name, clothes):
    """The part of a player's data that others can read: the creature that fights beside the player."""
    creature = {"_InventoryID": 1, "_Id": NUMBERS[species], "_Name": name, "_EquippedItems": [NUMBERS[item] for item in ["Own Colours", "Whisperleaf Morning", *split(clothes)]],
                "_Level": 1 + rank % 10, "_StarLevel": 1 + rank // 10}
    return {"activeWumble": "1", "wumbleDataVersion": "2.0", "playerWumbleIDs": "1", "1": json.dumps(creature, separators=(",", ":"))}


def players():
    yield "<SuggestFriendListResponse>"
    for name, rank, species, creature, clothes in PLAYERS:
        yield "  <Result>"
        for key, value in pairs(rank, species, creature, clothes).items() if name != WITHOUT_CREATURE else ():
            yield f"    <PD>{tags(PairKey=key, PairValue=value)}</PD>"
        yield f"    <TP>{rank_value(rank)}</TP>{tags(UID=number_of(name), UDN=name)}"
        yield "  </Result>"
    yield "</SuggestFriendListResponse>"


def friends():
    """How invented players behave towards others. Their friend codes are their family names."""
    yield "<Friends>"
    for name, *_ in PLAYERS:
        habits = "".join(f" {key}={quoteattr(str(value))}" for key, value in FRIENDSHIPS.get(name, {}).items())
        yield f'  <Player ID="{number_of(name)}" Code="{name.split()[-1].upper()}"{habits}/>'
    yield "</Friends>"


def figures():
    """The 3D figures of the invented players."""
    yield "<Figures>"
    for name, *_ in PLAYERS:
        yield f'  <Player ID="{number_of(name)}"><AvatarData>{"".join(figure(name))}{tags(Gender=1 if name in MEN else 2, UTD="true")}</AvatarData></Player>'
    yield "</Figures>"


def write():
    titan_tables.write()
    tables = {"Ranks": ranks, "RankAttributes": rank_attributes, "RankGifts": rank_gifts, "Achievements": achievements, "Payouts": payouts, "Tasks": tasks, "Players": players, "Friends": friends, "Figures": figures, "Rivalries": titan_tables.rivalries}
    for name, lines in tables.items():
        (FOLDER / f"{name}.xml").write_text("<!-- Made by content/sources/gamedata/progress_tables.py. -->\n" + "\n".join(lines()) + "\n", encoding="utf-8")
    (CONTENT / "builtin/gamedata/PfAchievements.template.xml").write_text("<!-- Made by content/sources/gamedata/progress_tables.py. -->\n" + "\n".join(achievement_infos()) + "\n", encoding="utf-8")
    (CONTENT / "files/data/DailyBonusAndPromo.xml").write_text("<!-- Made by content/sources/gamedata/progress_tables.py. -->\n" + "\n".join(bonus_and_offers()) + "\n", encoding="utf-8")
    world = CONTENT / "bundles/data/GameData/GameData.template.xml"
    infos = "\n".join(task_infos())
    world.write_text(re.sub("<_AchievementTaskInfoMap>.*</_AchievementTaskInfoMap>", infos, world.read_text(encoding="utf-8"), flags=re.DOTALL), encoding="utf-8")
