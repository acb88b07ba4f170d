using System.Linq;

namespace Veltrix.Items;

/// <summary>The kinds of relationship between an item and another one.</summary>
public static class ItemRelationshipType
{
    /// <summary>Opening the item can yield the other one.</summary>
    public const string PRIZE = "Prize";

    /// <summary>The item contains the other one.</summary>
    public const string BUNDLE = "Bundle";

    /// <summary>The player may choose the other item.</summary>
    public const string USER_SELECTION = "UserSelection";

    /// <summary>The item is a part of the other one.</summary>
    public const string GROUP_CHILD = "GroupChild";

    /// <summary>The other item is a part of this one.</summary>
    public const string GROUP_PARENT = "GroupParent";
}

public partial class ItemData
{
    public bool IsPrizeItem() => GetRelated(ItemRelationshipType.PRIZE).Any();

    public bool IsBundleItem() => GetRelated(ItemRelationshipType.BUNDLE).Any();

    public bool IsUserSelectionItem() => GetRelated(ItemRelationshipType.USER_SELECTION).Any();

    public bool IsSubPart() => Relationship is [{ Type: ItemRelationshipType.GROUP_CHILD }, ..];

    /// <summary>Whether it is a group, such as an outfit, to which other items belong.</summary>
    public bool IsGroup() => GetRelated(ItemRelationshipType.GROUP_PARENT).Any();

    public List<int>? GetGroupItems() => GetIDs(GetRelated(ItemRelationshipType.GROUP_PARENT));

    /// <summary>Returns the items that it can yield when opened; null if it has no prizes.</summary>
    public List<int>? GetPrizes() => GetIDs(GetRelated(ItemRelationshipType.PRIZE));

    /// <summary>Returns the prizes, the rarest first.</summary>
    public List<int>? GetPrizesSorted() => GetIDs(GetRelated(ItemRelationshipType.PRIZE).OrderBy(static prize => prize.Weight));

    /// <summary>Returns the rarest prize; -1 if it has no prizes.</summary>
    public int GetRarestPrize() => GetRelated(ItemRelationshipType.PRIZE).MinBy(static prize => prize.Weight)?.ItemId ?? -1;

    public List<int>? GetBundledItems() => GetIDs(GetRelated(ItemRelationshipType.BUNDLE));

    public List<int>? GetUserSelectionItems() => GetIDs(GetRelated(ItemRelationshipType.USER_SELECTION));

    /// <summary>Returns the first item with this relationship; 0 if there is none.</summary>
    public int GetIDFromRelationship(string inRelationship) => GetRelated(inRelationship).FirstOrDefault()?.ItemId ?? 0;

    public int? GetRelationshipItemQuantity(int itemID) => Relationship?.FirstOrDefault(related => related.ItemId == itemID)?.Quantity;

    private static List<int>? GetIDs(IEnumerable<ItemDataRelationship> related) =>
        related.Select(static item => item.ItemId).ToList() is { Count: > 0 } ids ? ids : null;

    private IEnumerable<ItemDataRelationship> GetRelated(string type) => (Relationship ?? []).Where(related => related.Type == type);
}
