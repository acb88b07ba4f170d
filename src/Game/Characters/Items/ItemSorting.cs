using System.Linq;

namespace Brindlemoor.Characters;

/// <summary>Sorts the cards of characters.</summary>
public static class ItemSorting
{
    /// <summary>Sort orders for the player to choose from. Their names are shown.</summary>
    public enum SortingType
    {
        NORMAL,
        LEVEL,
        STARS,
        ELEMENT,
    }

    private static readonly ElementType[] mElements = [.. Enum.GetValues<ElementType>().Where(static element => element != ElementType.ALL)];

    /// <summary>Sorts owned cards. When sorting by element, they are removed from <paramref name="inItems"/>; cards without an element stay there.</summary>
    /// <param name="inPartyMemberInBtm">When sorting by element: whether party members come last within their element.</param>
    public static List<UserItemData> SortItemsByType(List<UserItemData> inItems, SortingType inType, bool inPartyMemberInBtm) => inType switch
    {
        SortingType.NORMAL => SortByDropTime(inItems),
        SortingType.LEVEL => [.. inItems.OrderByDescending(DataManager.GetLevel)],
        SortingType.STARS => [.. inItems.OrderByDescending(DataManager.GetStarLevel)],
        SortingType.ELEMENT => SortByElement(inItems, inPartyMemberInBtm),
        _ => inItems,
    };

    /// <summary>Groups characters by element. They are removed from <paramref name="inItems"/>; those without an element stay there.</summary>
    public static List<CharacterData> GetSortingByElement(List<CharacterData> inItems, bool SortbyMaxStarLevel)
    {
        List<CharacterData> sorted = [];
        foreach (ElementType element in mElements)
        {
            List<CharacterData> group = TakeElement(inItems, static character => character.pId, element);
            sorted.AddRange(SortbyMaxStarLevel ? group.OrderByDescending(static character => FindStats(character.pId)!._MaxStarLevel) : group);
        }
        return sorted;
    }

    /// <summary>Sorts leaders first, then by the time at which the characters arrived.</summary>
    private static List<UserItemData> SortByDropTime(List<UserItemData> items) =>
        [.. items.OrderByDescending(static item => FindStats(item.Item.ItemID)?._IsLeader ?? false).ThenBy(GetDropTime)];

    private static DateTime GetDropTime(UserItemData item)
    {
        string text = DataManager.GetPairDataAttribute(item.UserItemAttributes, DataManager.DROP_TIME, "");
        return text.Length == 0 ? DateTime.MinValue : Utilities.ParseDateTime(text);
    }

    private static List<UserItemData> SortByElement(List<UserItemData> items, bool areMembersLast)
    {
        List<UserItemData> sorted = [];
        foreach (ElementType element in mElements)
        {
            List<UserItemData> group = TakeElement(items, static item => item.Item.ItemID, element);
            sorted.AddRange(areMembersLast ? group.OrderBy(IsInParty) : group);
        }
        return sorted;
    }

    private static bool IsInParty(UserItemData item) =>
        CharacterInventoryManager.pInstance != null && CharacterInventoryManager.pInstance.IsItemInAnyParty(item.UserInventoryID);

    /// <summary>Removes all items of an element from the list and returns them in reverse order.</summary>
    private static List<T> TakeElement<T>(List<T> items, Func<T, int> getId, ElementType element)
    {
        List<T> taken = items.FindAll(item => FindStats(getId(item))?._ElementType == element);
        taken.Reverse();
        items.RemoveAll(item => FindStats(getId(item))?._ElementType == element);
        return taken;
    }

    private static CharacterStatsImportData? FindStats(int itemId) => DataManager.pInstance.GetCharacterStats(itemId);
}
