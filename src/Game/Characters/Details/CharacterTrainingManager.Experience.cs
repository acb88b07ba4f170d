namespace Brindlemoor.Characters;

// Level and experience from the attributes of a character's inventory entry.
public partial class CharacterTrainingManager
{
    /// <summary>Returns the data of the character that is shown, or null.</summary>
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

    /// <summary>Returns the experience that a character has gained at its star level, or what it gives when it is fed to another one.</summary>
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
        // A new character doesn't have this attribute, and counts as having completed its level.
        int missingXP = DataManager.GetPairDataIntAttribute(pairs, DataManager.CHARACTER_XP, 0);
        bool isComplete = level >= 2
            && (DataManager.GetPairByKey(pairs, DataManager.CHARACTER_XP) is null || level == data.GetStarLevelUpData(star)?._MaxLevels);
        return missingXP != 0 || isComplete ? data.GetMaxXP(level, star) - missingXP : 0;
    }

    public static int GetMaxLevelXP(UserItemData inItem) => DataManager.pInstance.GetMaxXP(DataManager.GetLevel(inItem), DataManager.GetStarLevel(inItem));
}
