using Brindlemoor.Creatures;

namespace Brindlemoor.Characters;

/// <summary>A character at a certain level: an owned card, the player's creature, an enemy or an ally.</summary>
public partial class CharacterData
{
    private string mName;

    public CharacterData(CharacterStatsImportData row, int level, StarLevel starLevel, int abilityLevel)
    {
        pIndex = row._Index;
        mName = row._Name;
        pId = row._ItemID;
        pIsLeader = row._IsLeader;
        pCharacterType = row._CharacterType;
        pLevel = level;
        pStarLevel = starLevel;
        pInfo = GameData.pInstance == null ? null : GameData.pInstance.GetCharacterInfoByIndex(pIndex);
        pStats = CharacterStats.Get(pIndex, level, starLevel);
        for (int number = 0; number < AbilityData.ABILITY_COUNT; number++)
        {
            var ability = new AbilityData(row, number) { pCurrentLevel = abilityLevel };
            if (ability.pID > 0 && !pAbilityData.Exists(other => other.pID == ability.pID))
            {
                pAbilityData.Add(ability);
            }
        }
        pElementType = row._ElementType;
        pRarityType = row._RarityType;
    }

    /// <summary>Inventory entry of the character; null for enemies and story characters.</summary>
    public UserItemData? pCharacterItemData { get; set; }

    public CharacterInfo? pInfo { get; set; }

    /// <summary>Index by which waves and design data refer to the character.</summary>
    public int pIndex { get; set; }

    /// <summary>Id of the character's item.</summary>
    public int pId { get; set; }

    public int pLevel { get; set; }

    public StarLevel pStarLevel { get; set; }

    public List<AbilityData> pAbilityData { get; set; } = [];

    public ElementType pElementType { get; set; }

    public RarityType pRarityType { get; set; }

    public CharacterStats pStats { get; set; }

    public CharacterType pCharacterType { get; set; }

    public int pInventoryId { get; set; }

    /// <summary>Whether the character is a player's own creature.</summary>
    public bool pIsLeader { get; set; }

    /// <summary>The name that the player gave a creature, or the character's usual name.</summary>
    public string pName
    {
        get => pIsLeader && WumbleData.Of(pCharacterItemData)?._Name is { Length: > 0 } givenName ? givenName : mName;
        set => mName = value;
    }

    /// <summary>Returns the character with this index, or null and an error in the log if the tables don't have it.</summary>
    public static CharacterData? GetDataForCharacterIndex(int index, int level, StarLevel starLevel, int abilityLevel) =>
        Create(DataManager.pInstance.GetCharacterStatsByIndex(index), $"index {index}", level, starLevel, abilityLevel);

    public static CharacterData? GetDataForItemId(int itemId, int level, StarLevel starLevel) =>
        Create(DataManager.pInstance.GetCharacterStats(itemId), $"item {itemId}", level, starLevel, abilityLevel: 1);

    public void UpdateStats(int level, StarLevel starLevel)
    {
        pLevel = level;
        pStarLevel = starLevel;
        pStats = CharacterStats.Get(pIndex, level, starLevel);
    }

    /// <summary>Returns the character's current power as one number; lost health lowers it.</summary>
    public int GetTotalPower()
    {
        DataManager data = DataManager.pInstance!;
        float absorbedPercent = (1f - (100f / (pStats._Armor.pCurrentValue + 100f))) * 100f;
        float power = (data._AttackStatMultiplier * pStats._Attack.pCurrentValue)
            + (data._HealthStatMultiplier * pStats._Health.pCurrentValue)
            + (absorbedPercent * data._ArmorStatMultiplier);
        return (int)MathF.Round(power, MidpointRounding.ToEven);
    }

    public float GetSpecialAbilityPower(int abilityId)
    {
        AbilityData? ability = pAbilityData.Find(candidate => candidate.pID == abilityId);
        Stat? influence = ability is null ? null : pStats.GetStat(ability.pInfluencingStat);
        return ability is null ? 0f : ability.pBaseValue + ((influence?.pTotalValue ?? 0f) * ability.pMultiplier);
    }

    public string? GetBattlePoseName() => pInfo?._BattlePoseName;

    private static CharacterData? Create(CharacterStatsImportData? row, string searchedKey, int level, StarLevel starLevel, int abilityLevel)
    {
        if (row is null)
        {
            VlxDebug.LogError($"The character stats have no row for {searchedKey}.");
            return null;
        }
        return new CharacterData(row, level, starLevel, abilityLevel);
    }
}
