using System.Globalization;

namespace Veltrix.Ui;

public static partial class ScrollRectExtensions
{
    private const string COINS = "CoinRedemptionValue";

    private const string GEMS = "VCashRedemptionValue";

    /// <summary>Whether an item is converted into coins.</summary>
    public static bool IsCoin(this ItemData itemData) => itemData.HasAttribute(COINS);

    /// <summary>Whether an item is converted into gems.</summary>
    public static bool IsVCash(this ItemData itemData) => itemData.HasAttribute(GEMS);

    /// <summary>Number of coins into which an item is converted; -1 if it is not.</summary>
    public static int GetCoinValue(this ItemData itemData) => GetValue(itemData, COINS);

    /// <summary>Number of gems into which an item is converted; -1 if it is not.</summary>
    public static int GetVCashValue(this ItemData itemData) => GetValue(itemData, GEMS);

    private static int GetValue(ItemData itemData, string attribute) =>
        !itemData.HasAttribute(attribute) ? -1
        : int.TryParse(itemData.GetAttribute(attribute, ""), CultureInfo.InvariantCulture, out int value) ? value
        : 0;
}
