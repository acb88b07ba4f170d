namespace Brindlemoor.Characters;

/// <summary>How much of its attack a character of a rarity may use, by star level.</summary>
public class CharacterTierData
{
    /// <summary>The number of a <see cref="RarityType"/>.</summary>
    public int _Rarity;
    public TierData[] _StarLevel = [];
}

public class TierData
{
    public int _Tier;
    public float _Multiplier;
}
