using System.Globalization;

namespace Veltrix.Ui;

/// <summary>What lists of goods ask of their view and of what they show.</summary>
public static class ScrollRectExtensions
{
    private const string COINS = "CoinRedemptionValue";
    private const string GEMS = "VCashRedemptionValue";

    /// <summary>The place of the content at which one of its children is seen.</summary>
    public static Vector2 GetSnapToPositionToBringChildIntoView(this ScrollView instance, ElementRect child)
    {
        LayoutGroup.UpdateAll();
        Vector3 place = -(instance.Viewport!.LocalPosition + child.LocalPosition);
        return new Vector2(place.X, place.Y);
    }

    /// <summary>Whether an item turns into coins.</summary>
    public static bool IsCoin(this ItemData itemData) => itemData.HasAttribute(COINS);

    /// <summary>Whether an item turns into gems.</summary>
    public static bool IsVCash(this ItemData itemData) => itemData.HasAttribute(GEMS);

    /// <summary>How many coins an item turns into; -1 where it turns into none.</summary>
    public static int GetCoinValue(this ItemData itemData) => GetValue(itemData, COINS);

    /// <summary>How many gems an item turns into; -1 where it turns into none.</summary>
    public static int GetVCashValue(this ItemData itemData) => GetValue(itemData, GEMS);

    private static int GetValue(ItemData itemData, string attribute) =>
        !itemData.HasAttribute(attribute) ? -1
        : int.TryParse(itemData.GetAttribute(attribute, ""), CultureInfo.InvariantCulture, out int value) ? value
        : 0;
}
