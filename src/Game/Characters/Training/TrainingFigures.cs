using System.Linq;

namespace Brindlemoor.Characters;

/// <summary>What a training with some cards would bring and cost. It is known before anything is spent.</summary>
public sealed class TrainingFigures
{
    public TrainingFigures(UserItemData character, IReadOnlyList<UserItemData> cards)
    {
        DataManager data = DataManager.pInstance!;
        int item = character.Item.ItemID;
        pStarLevel = DataManager.GetStarLevel(character);
        pLevel = DataManager.GetLevel(character);
        pFeedXP = cards.Sum(card => CardFeeding.GetFeedXP(card, item));
        pCurrentXP = CharacterTrainingManager.GetCharactersXP(character, isForFeed: false);
        pAbilityChance = CardFeeding.GetTrainingChance(cards, item);
        pCost = (cards.Sum(DataManager.GetLevel) + pLevel) * data._TrainCostMultiplier;
        int reached = data.GetLevelByXP(pTotalXP, pStarLevel) + 1;
        int last = data.GetStarLevelUpData(pStarLevel)?._MaxLevels ?? reached;
        pNewLevel = Math.Min(reached, last);
        // A new character may have completed the level before the last one already.
        pIsLastLevelReached = pFeedXP > 0 && reached >= last;
        pMissingXP = Math.Max(data.GetMaxXP(pNewLevel, pStarLevel) - pTotalXP, 0);
    }

    public StarLevel pStarLevel { get; }

    public int pLevel { get; }

    public int pFeedXP { get; }

    /// <summary>All that the character has gained at its star level.</summary>
    public int pCurrentXP { get; }

    public int pTotalXP => pCurrentXP + pFeedXP;

    public int pCost { get; }

    /// <summary>In percent.</summary>
    public int pAbilityChance { get; }

    public int pNewLevel { get; }

    /// <summary>What the new level lacks.</summary>
    public int pMissingXP { get; }

    /// <summary>The cards lead to the last level of the star level: more of them would be wasted.</summary>
    public bool pIsLastLevelReached { get; }
}
