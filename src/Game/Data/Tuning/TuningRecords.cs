using Brindlemoor.Battles;

namespace Brindlemoor.GameFlow;

/// <summary>Increase of the maximum party size at a player level.</summary>
public class PlayerRewards
{
    public int _Level;
    public int _PartySizeIncrease;
}

public enum Currency
{
    SOFT_CURRENCY,
    HARD_CURRENCY,
}

/// <summary>The highest level that a character can reach with its stars, and the price and the bonuses of the next star.</summary>
public class StarLevelUpData
{
    public StarLevel _StarLevel;
    public int _MaxLevels;
    public Currency _CurrencyType;
    public int _Cost;

    /// <summary>Store item that is bought automatically if the cost is in gems, because gems can only be spent in the store.</summary>
    public int _GemItemID;
    public int _AscendCurrencyCost;
    public int _BonusHealth;
    public int _BonusAttack;
    public int _BonusDefence;

    /// <summary>Energy that a leader gets when it reaches this star, not the next one.</summary>
    public int _BonusEnergy;
    public int _BonusEnergyCap;

    /// <summary>Experience for using up a card of level 1 with this star, before <c>CardFeeding</c> multiplies it.</summary>
    public int _BaseFeedXP;
}

public class StarXPFeedMultiplier
{
    public StarLevel _StarLevel;
    public float _Multiplier;
}

public class EnemyWeights
{
    public List<float> _EnemyWieght = [];
}

/// <summary>The cards that characters of an element need to evolve.</summary>
public class EvolveRequirements
{
    public ElementType _Type;
    public List<StarEvolveRequirements> _StarEvolveRequirements = [];
}

public class StarEvolveRequirements
{
    /// <summary>The character's star level before it evolves.</summary>
    public StarLevel _StartLevel;
    public List<EvolveCardRequirements> _Requirements = [];
}

/// <summary>What one of the cards must be.</summary>
public class EvolveCardRequirements
{
    public ElementType _CardType;
    public int _StarsRequired;

    /// <summary>Whether a card has the element and the stars that are required.</summary>
    public bool AreMetBy(UserItemData card) =>
        (_CardType == ElementType.ALL || DataManager.pInstance.GetElementTypeByItemID(card.Item.ItemID) == _CardType)
        && (int)DataManager.GetStarLevel(card) >= _StarsRequired;
}

public class RuneUpgradeProbability
{
    public int _Level;
    public int _SuccessRate;
}

/// <summary>Additional party space that a character of a rarity takes up, by star level.</summary>
public class CharacterSizeData
{
    public RarityType _RarityType;
    public List<StarXPFeedMultiplier> _StarLevelFactor = [];
}

public class EnergyData
{
    public int _ItemID;
    public int _EnergyUnits;
}

public class SoloTokensData
{
    public int _ItemID;
    public int _SoloTokensUnits;
}

/// <summary>A deal that leaves a receipt in the inventory, which shows that it was bought.</summary>
public class DealConfig
{
    public int DealItemID;
    public int PuchaseReceiptItemID;
}

/// <summary>A named layout of modifiers on the letter board.</summary>
public class ScoringModifierMap
{
    public string _Name = "";
    public List<ScoringModifierInfo> _ScoringModifiers = [];
}
