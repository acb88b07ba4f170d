using System.Linq;
using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor;

public partial class GameData
{
    public PowerUp? GetPowerUp(int id) => Array.Find(_PowerUps, powerUp => powerUp._Id == id);

    public PowerUp[] GetPowerup(bool free) => Array.FindAll(_PowerUps, powerUp => powerUp._Free == free);

    public CharacterInfo? GetCharacterInfoByIndex(int index) => _CharactersConfig == null ? null : _CharactersConfig.Find(index);

    public Sprite? GetCharacterBackgroundSprite(ElementType element) => Find(element)?._CharacterBackgroundSprite;

    public Sprite? GetCharacterElementBorderSprite(ElementType element) => Find(element)?._CharacterBorderSprite;

    public Sprite? GetCharacterElementIconSprite(ElementType element) => Find(element)?._ElementIconSprite;

    public Sprite? GetElementHealthbarSprite(ElementType element) => Find(element)?._HealthBarSprite;

    public List<ElementAttributeInfo>? GetElementAttribute(ElementType element) => Find(element)?._AttributeInfo;

    public Color GetElementColor(ElementType element) => Find(element)?._Color ?? Color.White;

    /// <summary>Loads the background of an element's card and shows it on a widget.</summary>
    public void GetCharacterCardElementBackgroundSpriteFromBundle(ElementType element, UIWidget widget)
    {
        if (Find(element) is { } data)
        {
            ItemManager.CreateBundleItemData(data._CharacterCardDetailsBackgroundPath, widget, showLoadingItem: false);
        }
    }

    public void UnloadElementBackgroundBundle(ElementType element)
    {
        if (Find(element) is { } data)
        {
            ResourceManager.Unload(data._CharacterCardDetailsBackgroundPath);
        }
    }

    public Color GetRarityColor(RarityType rarity) => _RarityColorData.Find(data => data._RarityType == rarity)?._Color ?? Color.White;

    /// <summary>Returns the share of its attack that a character may use; 1 if the tables have no value.</summary>
    public float GetCharacterAttackCap(int rarity, int starLevel)
    {
        TierData? tier = _CharacterTierData
            .Where(data => data._Rarity == rarity)
            .SelectMany(data => data._StarLevel)
            .FirstOrDefault(candidate => candidate._Tier == starLevel);
        if (tier is null)
        {
            EngineLog.Error($"No character tier data found for rarity {rarity} and star level {starLevel}!");
        }
        return tier?._Multiplier ?? 1f;
    }

    /// <summary>Returns all levels of the world in order, each as the land's name followed by its own.</summary>
    public string[] GetLevelLabels() => [.. _LandData.SelectMany(land => land.AllLevels.Select(level => land._Name + level._Name))];

    /// <summary>Returns the index of a level in the world; 0 also for an unknown one.</summary>
    public int FindLevelLabelIndex(string label) => Math.Max(Array.IndexOf(GetLevelLabels(), label), 0);

    /// <summary>
    /// Decides whether a battle drops another loot box. Returns the box and adds it to <paramref name="dropped"/>, or returns null.
    /// Boxes always drop up to the level's minimum; after that chance decides, up to the maximum.
    /// </summary>
    public LootRarity? GetNextItemRarity(List<LootRarity> dropped, SelectedLevelInfo selectedLevel)
    {
        LevelData level = selectedLevel._Level!;
        bool isDropping = level._LootBoxRange.Min > dropped.Count
            || (level._LootBoxRange.Max > dropped.Count && level._LootBoxDropChance > Runtime.Current.Random.Range(0, 100));
        LootRarity? box = isDropping ? selectedLevel.GetLootBox() : null;
        if (box is not null)
        {
            dropped.Add(box);
        }
        return box;
    }

    private ElementData? Find(ElementType element) => Array.Find(_ElementData, data => data._Element == element);
}
