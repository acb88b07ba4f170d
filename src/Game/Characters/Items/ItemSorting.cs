using System.Linq;

namespace Brindlemoor.Characters;

/// <summary>Orders the cards of characters.</summary>
public static class ItemSorting
{
    /// <summary>The names are what the player chooses from.</summary>
    public enum SortingType
    {
        NORMAL,
        LEVEL,
        STARS,
        ELEMENT,
    }

    private static readonly ElementType[] mElements = [.. Enum.GetValues<ElementType>().Where(static element => element != ElementType.ALL)];

    /// <summary>Sorts owned cards. By element, cards leave the list that was given, and those without an element stay behind.</summary>
    /// <param name="inPartyMemberInBtm">By element: members of a party come last among their like.</param>
    public static List<UserItemData> SortItemsByType(List<UserItemData> inItems, SortingType inType, bool inPartyMemberInBtm) => inType switch
    {
        SortingType.NORMAL => SortByDropTime(inItems),
        SortingType.LEVEL => [.. inItems.OrderByDescending(DataManager.GetLevel)],
        SortingType.STARS => [.. inItems.OrderByDescending(DataManager.GetStarLevel)],
        SortingType.ELEMENT => SortByElement(inItems, inPartyMemberInBtm),
        _ => inItems,
    };

    /// <summary>Groups characters by element. They leave the list that was given; those without an element stay behind.</summary>
    public static List<CharacterData> GetSortingByElement(List<CharacterData> inItems, bool SortbyMaxStarLevel)
    {
        List<CharacterData> sorted = [];
        foreach (ElementType element in mElements)
        {
            List<CharacterData> group = TakeElement(inItems, static character => character.pId, element);
            sorted.AddRange(SortbyMaxStarLevel ? group.OrderByDescending(static character => FindRow(character.pId)!._MaxStarLevel) : group);
        }
        return sorted;
    }

    /// <summary>Leaders first, then by the time at which they came.</summary>
    private static List<UserItemData> SortByDropTime(List<UserItemData> items) =>
        [.. items.OrderByDescending(static item => FindRow(item.Item.ItemID)?._IsLeader ?? false).ThenBy(GetDropTime)];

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

    /// <summary>Takes what has an element out of a list, the last one first.</summary>
    private static List<T> TakeElement<T>(List<T> items, Func<T, int> getId, ElementType element)
    {
        List<T> taken = items.FindAll(item => FindRow(getId(item))?._ElementType == element);
        taken.Reverse();
        items.RemoveAll(item => FindRow(getId(item))?._ElementType == element);
        return taken;
    }

    private static CharacterStatsImportData? FindRow(int itemId) => DataManager.pInstance.GetCharacterStats(itemId);
}
