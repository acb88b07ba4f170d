using System.Linq;
using Brindlemoor.Items;

namespace Brindlemoor.Characters;

public partial class UIDropRateInfoDB
{
    private readonly List<CharacterData> mCharacterDataList = [];
    private readonly HashSet<int> mSeen = [];

    /// <summary>Goes through boxes and groups down to the characters, a level at a time.</summary>
    private void Walk(IReadOnlyList<ItemData> items, Action onDone)
    {
        List<int> inside = [];
        foreach (ItemData item in items)
        {
            if (ItemCategory.IsCharacter(item))
            {
                AddCharacter(item);
            }
            else
            {
                inside.AddRange((item.GetPrizes() ?? []).Where(mSeen.Add));
            }
        }
        if (inside.Count == 0)
        {
            onDone();
            return;
        }
        Ask();

        void Ask() => ItemService.GetItems(ProductConfig.pProductGroupID, inside, OnItems, null);

        void OnItems(string type, ServiceEvent serviceEvent, float progress, object? result, object? userData)
        {
            if (!serviceEvent.IsFinal() || this == null)
            {
                return;
            }
            if (result is not ArrayOfItemData found)
            {
                AskAgain(Ask);
                return;
            }
            Array.ForEach(found.Items ?? [], ItemData.AddToCache);
            Walk(found.Items ?? [], onDone);
        }
    }

    private void AddCharacter(ItemData item)
    {
        if (CharacterData.GetDataForItemId(item.ItemID, 1, StarLevel.STAR_1) is { } character)
        {
            character.pCharacterItemData = new UserItemData { Item = item };
            mCharacterDataList.Add(character);
        }
    }

    /// <summary>A group's name tells its rarity, and its weight among all of the box its chance.</summary>
    private void ReadOdds(ItemData box)
    {
        ItemDataRelationship[] groups = [.. (box.Relationship ?? []).Where(static related => related.Type == ItemRelationshipType.PRIZE)];
        float total = groups.Sum(static group => group.Weight);
        int waiting = groups.Length + 1;
        foreach (ItemDataRelationship group in groups)
        {
            ItemData.Load(group.ItemId, (_, item, _) =>
            {
                foreach (RarityType rarity in Rarities.Where(rarity => item?.ItemName.Contains(rarity.ToString(), StringComparison.OrdinalIgnoreCase) == true))
                {
                    AddChance(rarity, group.Weight / total * 100f);
                }
                CountDown();
            });
        }
        CountDown();

        void CountDown()
        {
            if (--waiting == 0 && this != null)
            {
                FillRows();
            }
        }
    }

    /// <summary>Several groups of one rarity are one chance to the player.</summary>
    private void AddChance(RarityType rarity, float percent)
    {
        int at = pRarityDropList.FindIndex(drop => drop.pRarity == rarity);
        if (at < 0)
        {
            pRarityDropList.Add(new RarityDrop(rarity, [], percent));
        }
        else
        {
            pRarityDropList[at] = pRarityDropList[at] with { pWeight = pRarityDropList[at].pWeight + percent };
        }
    }
}
