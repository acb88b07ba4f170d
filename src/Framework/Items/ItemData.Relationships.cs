using System.Linq;

namespace Veltrix.Items;

/// <summary>What relationships say of the item that has them.</summary>
public static class ItemRelationshipType
{
    /// <summary>It can yield the other one when it is opened.</summary>
    public const string PRIZE = "Prize";

    /// <summary>It holds the other one.</summary>
    public const string BUNDLE = "Bundle";

    /// <summary>The player may choose the other one.</summary>
    public const string USER_SELECTION = "UserSelection";

    /// <summary>It is a part of the other one.</summary>
    public const string GROUP_CHILD = "GroupChild";

    /// <summary>The other one is a part of it.</summary>
    public const string GROUP_PARENT = "GroupParent";
}

public partial class ItemData
{
    public bool IsPrizeItem() => Related(ItemRelationshipType.PRIZE).Any();

    public bool IsBundleItem() => Related(ItemRelationshipType.BUNDLE).Any();

    public bool IsUserSelectionItem() => Related(ItemRelationshipType.USER_SELECTION).Any();

    public bool IsSubPart() => Relationship is [{ Type: ItemRelationshipType.GROUP_CHILD }, ..];

    /// <summary>Whether it is an outfit: others belong to it.</summary>
    public bool IsGroup() => Related(ItemRelationshipType.GROUP_PARENT).Any();

    public List<int>? GetGroupItems() => IdsOf(Related(ItemRelationshipType.GROUP_PARENT));

    /// <summary>What can come out of it; none for an item that holds no prizes.</summary>
    public List<int>? GetPrizes() => IdsOf(Related(ItemRelationshipType.PRIZE));

    /// <summary>The rarest prize first.</summary>
    public List<int>? GetPrizesSorted() => IdsOf(Related(ItemRelationshipType.PRIZE).OrderBy(static prize => prize.Weight));

    /// <summary>-1 for an item that holds no prizes.</summary>
    public int GetRarestPrize() => Related(ItemRelationshipType.PRIZE).MinBy(static prize => prize.Weight)?.ItemId ?? -1;

    public List<int>? GetBundledItems() => IdsOf(Related(ItemRelationshipType.BUNDLE));

    public List<int>? GetUserSelectionItems() => IdsOf(Related(ItemRelationshipType.USER_SELECTION));

    /// <summary>The first item that is related in this way; 0 when there is none.</summary>
    public int GetIDFromRelationship(string inRelationship) => Related(inRelationship).FirstOrDefault()?.ItemId ?? 0;

    public int? GetRelationshipItemQuantity(int itemID) => Relationship?.FirstOrDefault(related => related.ItemId == itemID)?.Quantity;

    private static List<int>? IdsOf(IEnumerable<ItemDataRelationship> related) =>
        related.Select(static item => item.ItemId).ToList() is { Count: > 0 } ids ? ids : null;

    private IEnumerable<ItemDataRelationship> Related(string type) => (Relationship ?? []).Where(related => related.Type == type);
}
