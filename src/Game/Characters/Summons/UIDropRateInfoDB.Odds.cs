/*
 * Works out which characters a box can yield and how likely each rarity is. FindCharacters follows
 * the prizes down through nested groups and collects characters in mCharacterDataList. ReadOdds
 * looks only at the box's direct prize groups, adds up their chances in pRarityDropList and then
 * calls FillRows. Both continue in callbacks, when the component may already be gone.
 */
using System.Linq;
using Brindlemoor.Items;

namespace Brindlemoor.Characters;

public partial class UIDropRateInfoDB
{
    private readonly List<CharacterData> mCharacterDataList = [];
    /// <summary>
    /// Keeps a group that is reachable by several paths from being requested twice, and ends the
    /// search if groups contain each other.
    /// </summary>
    private readonly HashSet<int> mVisitedItemIds = [];

    /// <summary>Searches boxes and groups for characters, one level of nesting at a time.</summary>
    private void FindCharacters(IReadOnlyList<ItemData> items, Action onDone)
    {
        List<int> contentIds = [];
        foreach (ItemData item in items)
        {
            if (ItemCategory.IsCharacter(item))
            {
                AddCharacter(item);
            }
            else
            {
                // Add returns false for a known id, so prizes 7, 8 and then 8, 9 give one request
                // for 7, 8, 9.
                contentIds.AddRange((item.GetPrizes() ?? []).Where(mVisitedItemIds.Add));
            }
        }
        if (contentIds.Count == 0)
        {
            onDone();
            return;
        }
        RequestItems();

        // A retry must repeat this request with the same ids. Starting FindCharacters again would
        // find them all marked as visited and finish without their characters.
        void RequestItems() => ItemService.GetItems(ProductConfig.pProductGroupID, contentIds, OnItems, null);

        void OnItems(string type, ServiceEvent serviceEvent, float progress, object? result, object? userData)
        {
            if (!serviceEvent.IsFinal() || this == null)
            {
                return;
            }
            if (result is not ArrayOfItemData found)
            {
                OfferRetry(RequestItems);
                return;
            }
            Array.ForEach(found.Items ?? [], ItemData.AddToCache);
            FindCharacters(found.Items ?? [], onDone);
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

    /// <summary>Determines the chance of each rarity. The name of a group contains the rarity, and its share of the total weight is the chance.</summary>
    private void ReadOdds(ItemData box)
    {
        ItemDataRelationship[] groups = [.. (box.Relationship ?? []).Where(static related => related.Type == ItemRelationshipType.PRIZE)];
        float total = groups.Sum(static group => group.Weight);
        // The extra one belongs to the CountDown call after the loop, so a box without groups
        // still reaches zero and fills the rows.
        int pendingCount = groups.Length + 1;
        foreach (ItemDataRelationship group in groups)
        {
            ItemData.Load(group.ItemId, (_, item, _) =>
            {
                foreach (RarityType rarity in Rarities.Where(rarity => item?.ItemName.Contains(rarity.ToString(), StringComparison.OrdinalIgnoreCase) == true))
                {
                    // Weights of 30 and 10 give 75 and 25 percent. A group whose item is missing
                    // or names no rarity adds no chance, though its weight stays in the total.
                    AddChance(rarity, group.Weight / total * 100f);
                }
                CountDown();
            });
        }
        CountDown();

        void CountDown()
        {
            if (--pendingCount == 0 && this != null)
            {
                FillRows();
            }
        }
    }

    /// <summary>Adds the chance of a group to that of its rarity; several groups can have the same one.</summary>
    private void AddChance(RarityType rarity, float percent)
    {
        int index = pRarityDropList.FindIndex(drop => drop.pRarity == rarity);
        if (index < 0)
        {
            pRarityDropList.Add(new RarityDrop(rarity, [], percent));
        }
        else
        {
            pRarityDropList[index] = pRarityDropList[index] with { pWeight = pRarityDropList[index].pWeight + percent };
        }
    }
}
