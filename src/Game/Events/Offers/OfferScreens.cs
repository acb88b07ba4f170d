using Veltrix.Items;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>All offers that run.</summary>
public partial class UILimitedTimeSales : UI
{
    /// <summary>An offer was bought from the list.</summary>
    public static event Action<PromoPackage, ItemData>? OnPromoPackagePurchased;

    public static void Show()
    {
    }

    private static void TellBought(PromoPackage package, ItemData item) => OnPromoPackagePurchased?.Invoke(package, item);
}

/// <summary>One offer.</summary>
public partial class UILimitedTimeSalePopup : UI
{
    /// <summary>The offer was bought.</summary>
    public static event Action<PromoPackage, ItemData>? OnPromoPackagePurchased;

    public static void LoadLimitedTimeSalePopup(PromoPackage promoPackage)
    {
    }

    private static void TellBought(PromoPackage package, ItemData item) => OnPromoPackagePurchased?.Invoke(package, item);
}

/// <summary>An offer's button in the hub. The package is its data.</summary>
public partial class UILimitedTimeSaleItem : UIWidget
{
    /// <summary>The offer has ended.</summary>
    public event Action<UILimitedTimeSaleItem>? OnOfferTimeExpired;

    public void SetDetails() => OnOfferTimeExpired?.Invoke(this);
}
