/*
 * Answers balancing questions from the tuning lists, partly combined with the player's state: the
 * rank sets party size and mission count, the inventory shows bought deals, and an item's
 * attributes give its star level. Searches take the first matching entry, and a missing entry
 * yields a fallback, mostly 0 or null, instead of an exception. Party space adds a character's
 * table size to an extra amount that depends on rarity and stars.
 */
using System.Linq;

namespace Brindlemoor.GameFlow;

public partial class DataManager
{
    /// <summary>
    /// Worked out again on each access from the achievement points, which count as 0 while there is
    /// no rank data.
    /// </summary>
    private static int PlayerRank => UserRankData.GetUserRankByValue(UserRankData.pInstance?.AchievementPointTotal ?? 0).RankID;

    /// <summary>
    /// Both arguments are used directly as indexes, so wave 0 is the first wave and the weight for
    /// three enemies is the fourth entry. An index out of range gives 0.
    /// </summary>
    public float EnemyWaveWeight(int wave, int enemyCount) =>
        _WaveWeights.ElementAtOrDefault(wave)?._EnemyWieght.ElementAtOrDefault(enemyCount) ?? 0f;

    public StarLevelUpData? GetStarLevelUpData(StarLevel starLevel) => _StarLevelUpData.Find(data => data._StarLevel == starLevel);

    public int GetStarLevelUpStatBonus(StatType type, StarLevel starLevel)
    {
        StarLevelUpData? data = GetStarLevelUpData(starLevel);
        return type switch
        {
            StatType.ARMOR => data?._BonusDefence ?? 0,
            StatType.ATTACK => data?._BonusAttack ?? 0,
            StatType.HEALTH => data?._BonusHealth ?? 0,
            _ => 0,
        };
    }

    public float GetFeedXPMultiplier(StarLevel starLevel) => GetFactor(_XPFeedMultiplier, starLevel);

    /// <summary>Returns the cards that a character needs to evolve.</summary>
    public List<EvolveCardRequirements>? GetEvolveRequirements(UserItemData character) =>
        GetCharacterStats(character.Item.ItemID) is { } row ? GetEvolveRequirementsByStarLevel(row._ElementType, GetStarLevel(character)) : null;

    /// <summary>
    /// The element must match exactly; ALL is no wildcard here. Entries without star requirements
    /// are skipped, so a later entry for the same element can still be found.
    /// </summary>
    public List<EvolveCardRequirements>? GetEvolveRequirementsByStarLevel(ElementType element, StarLevel starLevel) =>
        _EvolveRequirements.Find(data => data._Type == element && data._StarEvolveRequirements.Count > 0)
            ?._StarEvolveRequirements.Find(data => data._StartLevel == starLevel)?._Requirements;

    /// <summary>Returns the chance of success in percent; 100 for levels that are not listed.</summary>
    public int GetRuneUpgradeProbability(int runeLevel) => _RuneUpgradeProbability.Find(data => data._Level == runeLevel)?._SuccessRate ?? 100;

    public StatConfig? GetStatConfig(StatType type) => _StatsConfig.Find(config => config._type == type);

    public int GetEnergyUnitsByItemID(int itemId) => _EnergyFeedData.Find(data => data._ItemID == itemId)?._EnergyUnits ?? 0;

    public int GetSoloTokenUnitsByItemID(int itemId) => _SoloTokensData.Find(data => data._ItemID == itemId)?._SoloTokensUnits ?? 0;

    /// <summary>Whether the player owns the receipt of a deal.</summary>
    public bool IsDealAlreadyPurchased(int itemID) =>
        _DealConfigs.Find(deal => deal.DealItemID == itemID) is { } deal && CommonInventoryData.pInstance.FindItem(deal.PuchaseReceiptItemID) is not null;

    /// <summary>
    /// Returns the party size that the player's level allows. The rewards must be sorted by level, because reading stops at the first
    /// one above the player's level.
    /// </summary>
    public int GetMaxPartySize()
    {
        // Kept in a variable because the condition below runs once per reward. With a base of 15
        // and increases of 5 at levels 2, 4 and 6, rank 5 gives 25.
        int rank = PlayerRank;
        return _BasePartySize + _PlayerRewards.TakeWhile(reward => reward._Level <= rank).Sum(reward => reward._PartySizeIncrease);
    }

    /// <summary>
    /// The cast drops the fraction, so a factor of 2.9 adds 2.
    /// </summary>
    public int GetLevelUpCharacterSize(RarityType rarity, StarLevel starLevel) =>
        (int)GetFactor(_CharacterSizeData.Find(data => data._RarityType == rarity && data._StarLevelFactor.Count > 0)?._StarLevelFactor ?? [], starLevel);

    public int GetCharacterPartySize(UserItemData character) => GetPartySize(GetCharacterStats(character.Item.ItemID), character);

    /// <summary>
    /// The table row comes from the battle data's index, but the stars still come from the
    /// inventory item.
    /// </summary>
    public int GetCharacterPartySize(UserItemData character, CharacterData characterData) =>
        GetPartySize(GetCharacterStatsByIndex(characterData.pIndex), character);

    /// <summary>Returns the number of daily missions at the player's level.</summary>
    public int GetMaxMissionsCount()
    {
        int rank = PlayerRank;
        // The increment is a divisor and must not be 0. With a base of 1, a step of 3 and a
        // maximum of 5, rank 3 gives 1 mission, rank 4 gives 2, and rank 16 would give 6 but is
        // capped at 5.
        int additional = rank > _MissionCountIncrementerByLevel ? (rank - 1) / _MissionCountIncrementerByLevel : 0;
        return Math.Min(_BaseActiveMissionsCount + additional, _MaxActiveMissionsCount);
    }

    private int GetPartySize(CharacterStatsImportData? row, UserItemData character) =>
        row is null ? 0 : row._CharacterSize + GetLevelUpCharacterSize(row._RarityType, GetStarLevel(character));

    /// <summary>
    /// A star level without an entry gives 0, not a neutral 1.
    /// </summary>
    private static float GetFactor(List<StarXPFeedMultiplier> factors, StarLevel starLevel) =>
        factors.Find(factor => factor._StarLevel == starLevel)?._Multiplier ?? 0f;
}
