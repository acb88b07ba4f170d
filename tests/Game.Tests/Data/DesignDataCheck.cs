/*
 * Cross-checks the design tables against the world's configuration and against each other. Check
 * waits until both GameData and DataManager have turned up among the scene roots, then runs one
 * method per subject: characters, runes, abilities, levels and missions. Each of these yields a
 * message per fault and carries on, so one run shows them all. The two components may arrive in
 * either order and from different files, which is why they are kept in fields between calls.
 */
using Brindlemoor;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Game.Tests.Content;

namespace Game.Tests.Data;

/// <summary>
/// Checks that everything exists that the design data refers to by ID or name. Runs as soon as both the world and the tables have
/// been loaded.
/// </summary>
public sealed class DesignDataCheck : IContentCheck
{
    /// <summary>
    /// Both fields outlive a call, so the same instance must be given all roots. The faults are
    /// reported under the file of the root that completed the pair.
    /// </summary>
    private GameData? world;
    private DataManager? tables;

    public IEnumerable<string> Check(EngineObject asset)
    {
        if (asset is not SceneObject root)
        {
            return [];
        }
        // The single bar is deliberate in effect: both searches must run even if the first
        // succeeds, or a root holding both components would leave the tables unset. Roots with
        // neither component don't repeat the checks.
        bool isNew = Find(root, ref world) | Find(root, ref tables);
        return !isNew || world == null || tables == null
            ? []
            : [.. Characters(world, tables), .. Runes(tables), .. Abilities(tables), .. Levels(world, tables), .. Missions(world, tables)];
    }

    /// <summary>
    /// Returns whether this root has the component, not whether one is known. A root without it
    /// leaves the earlier find in place.
    /// </summary>
    private static bool Find<T>(SceneObject root, ref T? found) where T : Component
    {
        T? component = root.GetBelow<T>(includeInactive: true);
        found = component != null ? component : found;
        return component != null;
    }

    private static IEnumerable<string> Characters(GameData world, DataManager tables)
    {
        CharacterStatsImportData[] rows = DataManager.GetRows(tables._CharacterStatData);
        // Item IDs of zero or less are left out, so any number of characters may go without an
        // item.
        IEnumerable<string> itemDuplicates = FindDuplicates(rows.Where(static row => row._ItemID > 0), row => row._ItemID);
        foreach (string duplicate in FindDuplicates(rows, row => row._Index).Concat(itemDuplicates))
        {
            yield return $"Two characters have the number {duplicate}.";
        }
        foreach (CharacterStatsImportData row in rows)
        {
            if (world.GetCharacterInfoByIndex(row._Index) is null)
            {
                yield return $"{row._Name} has no looks: the characters' configuration lacks the index {row._Index}.";
            }
            if (tables.GetLevelUpStatData(row._CharacterType, row._CharacterSubType) is null)
            {
                yield return $"{row._Name} doesn't grow: no level-up row is for {row._CharacterType} {row._CharacterSubType}.";
            }
            // A key of zero or less means an empty slot and isn't looked up for the message below.
            int[] abilities = [row._AbilityKey, row._AbilityKey2, row._AbilityKey3];
            foreach (int ability in abilities.Where(key => key > 0 && tables.GetAbilityImportData(key) is null))
            {
                yield return $"{row._Name} has the ability {ability}, which no row describes.";
            }
            // A tap in battle uses only the first special.
            int[] strengths = Array.ConvertAll(abilities, key => (int?)tables.GetAbilityImportData(key)?._Strength ?? -1);
            // Slots without a described ability count as -1. Strengths of 30, 50 and -1 are a
            // fault, since 50 exceeds the first; three empty slots are not, since -1 equals the
            // maximum.
            if (strengths[0] < strengths.Max())
            {
                yield return $"{row._Name} has a stronger special than the first.";
            }
        }
        // The loop runs over the enum rather than the table, so a new member of StatType needs a
        // configuration before this passes.
        foreach (StatType type in Enum.GetValues<StatType>().Where(type => type != StatType.NONE && tables.GetStatConfig(type) is null))
        {
            yield return $"The stat {type} is not configured.";
        }
        // A limit of zero passes as no maximum. A missing ATTACK row doesn't match the pattern
        // either, but the loop above has reported it.
        if (tables.GetStatConfig(StatType.ATTACK) is { _Limits.Max: > 0f })
        {
            yield return "The stat ATTACK has a maximum: the best words lose their reward.";
        }
        foreach (StarLevel star in Enum.GetValues<StarLevel>().Where(star => tables.GetStarLevelUpData(star) is null))
        {
            yield return $"{star} has no level cap and costs.";
        }
    }

    /// <summary>Checks the growth of runes. A level costs stardust, so it must add at least a twentieth of the rune's first value.</summary>
    private static IEnumerable<string> Runes(DataManager tables) => CheckRuneGrowth(tables).Concat(
        from level in Enumerable.Range(2, 98)
        where tables.GetRuneUpgradeProbability(level + 1) > tables.GetRuneUpgradeProbability(level)
        select $"A rune's level {level + 1} succeeds more often than the one before.");

    /// <summary>
    /// With a first value of 100, a level must add at least 5. A primary stat other than the three
    /// listed gets the value 0 and is therefore always reported.
    /// </summary>
    private static IEnumerable<string> CheckRuneGrowth(DataManager tables) =>
        from row in DataManager.GetRows(tables._RuneStatsData)
        let firstValue = row._PrimaryStat switch
        {
            StatType.ATTACK => row._Attack,
            StatType.ARMOR => row._Armor,
            StatType.HEALTH => row._Health,
            _ => 0f,
        }
        where firstValue <= 0f || row._PrimaryStatScale < firstValue / 20f
        select $"The rune {row._ItemId} gives {row._PrimaryStat} {firstValue}, and a level more adds only {row._PrimaryStatScale}.";

    private static IEnumerable<string> Abilities(DataManager tables)
    {
        foreach (AbilityImportData ability in DataManager.GetRows(tables._AbilityImportData))
        {
            foreach (int[] effect in new[] { ability._StatusEffect1, ability._StatusEffect2, ability._StatusEffect3 }.Where(effect => effect.Length > 0))
            {
                // An effect is a pair: both numbers together select its row, and the first alone
                // selects its condition. The length is tested first, so that the lookups can't
                // read past the end of a shorter array.
                if (effect.Length != 2
                    || tables.GetStatStatusEffectImportData(effect[0], effect[1]) is null
                    || tables.GetStatusConditionData(effect[0]) is null)
                {
                    yield return $"Ability {ability._ID} has the status effect {string.Join(", ", effect)}, which no row and condition describe.";
                }
            }
        }
    }

    private static IEnumerable<string> Levels(GameData world, DataManager tables)
    {
        foreach (LandData land in world._LandData)
        {
            // Counts the different numbers of levels: lengths 10, 10 and 12 give two and are a
            // fault. A land without difficulties gives zero and is reported too.
            if (land._DifficultyLevels.DistinctBy(difficulty => difficulty._Levels.Length).Count() != 1)
            {
                yield return $"{land._Name}: all difficulties must have equally many levels.";
            }
            foreach (LevelData level in land.AllLevels)
            {
                string levelLabel = $"{land._Name}, {level._Name}";
                // Story characters of zero or less are unused places and are skipped, but the IDs
                // in waves are looked up as they stand. A missing character is reported once per
                // level, however many waves name it.
                foreach (int id in level._Waves.SelectMany(wave => wave._Characters).Select(character => character._Id)
                    .Concat(level._PlayableStoryCharacters._CharacterIds.Where(id => id > 0))
                    .Distinct()
                    .Where(id => tables.GetCharacterStatsByIndex(id) is null))
                {
                    yield return $"{levelLabel}: there is no character {id}.";
                }
                foreach (LevelData.ModifierSelection choice in level._ModifierSelectionList.Where(
                    choice => !tables._ScoringModifierPresets.Exists(preset => preset._Name == choice._Name)))
                {
                    yield return $"{levelLabel}: there are no board modifiers named \"{choice._Name}\".";
                }
                if (level._Waves.Length == 0 || level._Waves.Any(wave => wave._Characters.Length == 0))
                {
                    yield return $"{levelLabel}: a wave without enemies can't be fought.";
                }
                if (level._Waves.Any(static wave => wave._ClearBoard && wave.pIsBossWave))
                {
                    yield return $"{levelLabel}: a boss wave can't clear the board, because only one of the two would be announced.";
                }
                // All is also true for no rows, so a level without any rarity data counts as
                // having an empty loot table. One row with an entry is enough to pass.
                if (level._LootBoxRange.Min > 0f && level._RarityData.All(row => row._ItemRarityData.Length == 0))
                {
                    yield return $"{levelLabel}: loot boxes must drop, but the loot table is empty.";
                }
            }
            // Names are compared within one difficulty only, so the same level may keep its name
            // across difficulties.
            foreach (string duplicate in land._DifficultyLevels.SelectMany(difficulty => FindDuplicates(difficulty._Levels, level => level._Name)))
            {
                yield return $"{land._Name}: two levels of a difficulty are named {duplicate}.";
            }
        }
    }

    private static IEnumerable<string> Missions(GameData world, DataManager tables)
    {
        // Daily and cross-over missions are joined before the search, so a code must be unique
        // across both tables.
        DailyRewardsStatsImportData[] missions =
        [
            .. DataManager.GetRows(tables._DailyRewardStatsData),
            .. DataManager.GetRows(tables._CrossOverEventImportData),
        ];
        foreach (string duplicate in FindDuplicates(missions, mission => mission._TaskCode))
        {
            yield return $"Two missions have the code {duplicate}.";
        }
        foreach (DailyRewardsStatsImportData mission in missions)
        {
            int[] unlock = mission._UnlockRequirements;
            // No requirement means the mission is open. Otherwise the pair is land and level, both
            // counted from 1: [2, 5] needs a second land, found at index 1, with at least five
            // levels in AllLevels. The bounds of the land are tested before it is used as an
            // index.
            bool isReachable = unlock.Length == 0
                || (unlock.Length == 2
                    && unlock[0] >= 1
                    && unlock[0] <= world._LandData.Length
                    && unlock[1] >= 1
                    && unlock[1] <= world._LandData[unlock[0] - 1].AllLevels.Count());
            if (!isReachable || mission._TaskRewardType.Length != mission._RewardAmount.Length)
            {
                yield return $"Mission {mission._TaskCode} names a level that isn't there, or doesn't have an amount for each of its rewards.";
            }
        }
    }

    /// <summary>
    /// Yields each repeated key once, however often it occurs: the keys 4, 7, 7, 7 give just "7".
    /// </summary>
    private static IEnumerable<string> FindDuplicates<TRow, TKey>(IEnumerable<TRow> rows, Func<TRow, TKey> key) where TKey : notnull =>
        rows.CountBy(key).Where(count => count.Value > 1).Select(count => count.Key.ToString()!);
}
