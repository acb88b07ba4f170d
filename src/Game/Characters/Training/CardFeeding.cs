namespace Brindlemoor.Characters;

/// <summary>Calculates what a card is worth to the character that uses it up. Cards of the same character or element are worth more.</summary>
public static class CardFeeding
{
    public static int GetFeedXP(UserItemData card, int characterItemID)
    {
        DataManager data = DataManager.pInstance!;
        float experience = data.GetFeedXPMultiplier(DataManager.GetStarLevel(card)) * CharacterTrainingManager.GetCharactersXP(card, isForFeed: true);
        float bonus = experience * GetMatchBonus(card, characterItemID, data._SameItemXPBonus, data._SameElementXPBonus);
        return (int)MathF.Round(experience + bonus, MidpointRounding.ToEven);
    }

    /// <summary>Returns the chance in percent that training raises the ability level.</summary>
    public static int GetTrainingChance(IEnumerable<UserItemData> cards, int characterItemID)
    {
        DataManager data = DataManager.pInstance!;
        return GetChance(cards, characterItemID, data._AbilityLevelUpBaseChance, data._AbilityLevelUpSameItemChance, data._AbiltyLevelUpElementTypeChance);
    }

    /// <summary>Returns the chance in percent that ascending raises the ability level.</summary>
    public static int GetAscensionChance(IEnumerable<UserItemData> cards, int characterItemID)
    {
        DataManager data = DataManager.pInstance!;
        return GetChance(cards, characterItemID, data._AbilityEvolveBaseChance, data._AbilityEvolveSameItemChance, data._AbilityEvolveElementTypeChance);
    }

    private static int GetChance(IEnumerable<UserItemData> cards, int characterItemID, int chance, int sameItemChance, int sameElementChance)
    {
        foreach (UserItemData card in cards)
        {
            chance += (int)GetMatchBonus(card, characterItemID, sameItemChance, sameElementChance);
        }
        return chance;
    }

    private static float GetMatchBonus(UserItemData card, int characterItemID, float sameItem, float sameElement)
    {
        int id = card.Item.ItemID;
        bool isSameElement = DataManager.pInstance.GetElementTypeByItemID(id) == DataManager.pInstance.GetElementTypeByItemID(characterItemID);
        return id == characterItemID ? sameItem : isSameElement ? sameElement : 0f;
    }
}
