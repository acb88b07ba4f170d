namespace Brindlemoor.Battles;

/// <summary>A dropped loot box.</summary>
public class LootRarity
{
    public RarityType _Rarity = RarityType.COMMON;
    public int _ItemID;
}
