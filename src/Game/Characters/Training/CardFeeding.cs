namespace Brindlemoor.Characters;

/// <summary>What a card is worth to the character that consumes it. Cards of the same character, or at least of its element, are worth more.</summary>
public static class CardFeeding
{
    public static int GetFeedXP(UserItemData card, int characterItemID)
    {
        DataManager data = DataManager.pInstance!;
        float experience = data.GetFeedXPMultiplier(DataManager.GetStarLevel(card)) * CharacterTrainingManager.GetCharactersXP(card, isForFeed: true);
        return (int)MathF.Round(experience + (experience * ByKinship(card, characterItemID, data._SameItemXPBonus, data._SameElementXPBonus)), MidpointRounding.ToEven);
    }

    /// <summary>The chance of a higher ability level by training, in percent.</summary>
    public static int GetTrainingChance(IEnumerable<UserItemData> cards, int characterItemID)
    {
        DataManager data = DataManager.pInstance!;
        return GetChance(cards, characterItemID, data._AbilityLevelUpBaseChance, data._AbilityLevelUpSameItemChance, data._AbiltyLevelUpElementTypeChance);
    }

    /// <summary>The chance of a higher ability level by ascending, in percent.</summary>
    public static int GetAscensionChance(IEnumerable<UserItemData> cards, int characterItemID)
    {
        DataManager data = DataManager.pInstance!;
        return GetChance(cards, characterItemID, data._AbilityEvolveBaseChance, data._AbilityEvolveSameItemChance, data._AbilityEvolveElementTypeChance);
    }

    private static int GetChance(IEnumerable<UserItemData> cards, int characterItemID, int basis, int forItem, int forElement)
    {
        foreach (UserItemData card in cards)
        {
            basis += (int)ByKinship(card, characterItemID, forItem, forElement);
        }
        return basis;
    }

    private static float ByKinship(UserItemData card, int characterItemID, float sameItem, float sameElement)
    {
        int id = card.Item.ItemID;
        bool isKin = DataManager.pInstance.GetElementTypeByItemID(id) == DataManager.pInstance.GetElementTypeByItemID(characterItemID);
        return id == characterItemID ? sameItem : isKin ? sameElement : 0f;
    }
}
