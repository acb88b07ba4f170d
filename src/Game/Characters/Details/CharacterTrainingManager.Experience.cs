namespace Brindlemoor.Characters;

// What a character's entry says of its growth.
public partial class CharacterTrainingManager
{
    /// <summary>What is known of the character that is shown.</summary>
    public CharacterData? GetCurrentCharacterData()
    {
        if (pCurrentCharacterItem is not { } item || pCurrentEnemyCharacterData is not null)
        {
            return pCurrentEnemyCharacterData;
        }
        CharacterData? data = CharacterData.GetDataForInventoryItem(item);
        data?.pAbilityData.ForEach(ability => ability.pCurrentLevel = GetAbilityLevel(item.UserItemAttributes, 1));
        return data;
    }

    public static StarLevel GetCurrentStarLevel(PairData? inPairs) => (StarLevel)DataManager.GetPairDataIntAttribute(inPairs, DataManager.STAR_LEVEL, 1);

    public static int GetCurrentLevel(PairData? inPairs, int inDefault) => DataManager.GetPairDataIntAttribute(inPairs, DataManager.LEVEL, inDefault);

    public static int GetAbilityLevel(PairData? inPairs, int inDefault) => DataManager.GetPairDataIntAttribute(inPairs, DataManager.ABILITY_LEVEL, inDefault);

    /// <summary>All experience that a character has gained at its star level, or what it gives when it is fed to another one.</summary>
    public static int GetCharactersXP(UserItemData inItem, bool isForFeed)
    {
        DataManager data = DataManager.pInstance!;
        PairData? pairs = inItem.UserItemAttributes;
        StarLevel star = GetCurrentStarLevel(pairs);
        int level = GetCurrentLevel(pairs, 1);
        if (level < 2 && isForFeed)
        {
            return data.GetStarLevelUpData(star)?._BaseFeedXP ?? 0;
        }
        // The attribute holds what the present level still lacks. New characters have none: they have just completed theirs.
        int missing = DataManager.GetPairDataIntAttribute(pairs, DataManager.CHARACTER_XP, 0);
        bool isComplete = level >= 2 && (DataManager.GetPairByKey(pairs, DataManager.CHARACTER_XP) is null || level == data.GetStarLevelUpData(star)?._MaxLevels);
        return missing != 0 || isComplete ? data.GetMaxXP(level, star) - missing : 0;
    }

    public static int GetMaxLevelXP(UserItemData inItem) => DataManager.pInstance.GetMaxXP(DataManager.GetLevel(inItem), DataManager.GetStarLevel(inItem));
}
