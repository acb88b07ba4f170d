using System.Linq;

namespace Brindlemoor.Characters;

/// <summary>What training with the chosen cards would bring and cost, calculated before anything is spent.</summary>
public sealed class TrainingPreview
{
    public TrainingPreview(UserItemData character, IReadOnlyList<UserItemData> cards)
    {
        DataManager data = DataManager.pInstance!;
        int itemID = character.Item.ItemID;
        pStarLevel = DataManager.GetStarLevel(character);
        pLevel = DataManager.GetLevel(character);
        pFeedXP = cards.Sum(card => CardFeeding.GetFeedXP(card, itemID));
        pCurrentXP = CharacterTrainingManager.GetCharactersXP(character, isForFeed: false);
        pAbilityChance = CardFeeding.GetTrainingChance(cards, itemID);
        pCost = (cards.Sum(DataManager.GetLevel) + pLevel) * data._TrainCostMultiplier;
        int reachedLevel = data.GetLevelByXP(pTotalXP, pStarLevel) + 1;
        int maxLevel = data.GetStarLevelUpData(pStarLevel)?._MaxLevels ?? reachedLevel;
        pNewLevel = Math.Min(reachedLevel, maxLevel);
        // Without cards this stays false, even if a new character's experience is already enough for the last level.
        pIsLastLevelReached = pFeedXP > 0 && reachedLevel >= maxLevel;
        pMissingXP = Math.Max(data.GetMaxXP(pNewLevel, pStarLevel) - pTotalXP, 0);
    }

    public StarLevel pStarLevel { get; }

    public int pLevel { get; }

    public int pFeedXP { get; }

    /// <summary>Total experience at the current star level.</summary>
    public int pCurrentXP { get; }

    public int pTotalXP => pCurrentXP + pFeedXP;

    public int pCost { get; }

    /// <summary>Chance in percent that an ability improves.</summary>
    public int pAbilityChance { get; }

    public int pNewLevel { get; }

    /// <summary>Experience still missing to complete the new level.</summary>
    public int pMissingXP { get; }

    /// <summary>Whether the cards lead to the last level of the star level, so that more cards would be wasted.</summary>
    public bool pIsLastLevelReached { get; }
}
