namespace Brindlemoor.GameFlow;

/// <summary>Row of a loot table: a rarity, its chance relative to the other rows, and its items.</summary>
public class RarityData
{
    public RarityType _Rarity = RarityType.COMMON;
    public float _AppearanceChance;
    public ItemRarityData[] _ItemRarityData = [];
}

public class ItemRarityData
{
    public int _ItemID;
    public float _AppearanceChance;
}

/// <summary>Entry of a loot table as shown to the player.</summary>
public class RarityLootData(int itemID, RarityType rarity)
{
    public int itemID = itemID;
    public int sortParameter = rarity is RarityType.RARE or RarityType.EPIC or RarityType.LEGENDARY ? 0 : 1;
    public RarityType rarity = rarity;
}

public class LootData
{
    public int _Id;
    public Sprite? _Icon;
}
