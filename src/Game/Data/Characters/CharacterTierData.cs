namespace Brindlemoor.Characters;

/// <summary>Share of its attack that a character of a rarity may use, by star level.</summary>
public class CharacterTierData
{
    /// <summary>Numeric value of a <see cref="RarityType"/>.</summary>
    public int _Rarity;
    public TierData[] _StarLevel = [];
}

public class TierData
{
    public int _Tier;
    public float _Multiplier;
}
