/*
 * Refreshes the offer widgets of the hub from the active promo packages. One fetched list drives
 * the button, the count and the icon's animation, and the earliest end time in it picks the sale
 * item. Each widget may be missing and is then skipped.
 */
using System.Globalization;
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// What is offered for a limited time. Without an offer there is nothing to see.
public partial class UIWumbleMainHud
{
    public UIButton? _OffersButton;
    public UIWidget? _OfferCount;
    public GraphPlayer? _OfferIconAnimator;

    /// <summary>The offer that ends first.</summary>
    public UILimitedTimeSaleItem? _NextOffer;

    private void OfferCountUpdate()
    {
        List<PromoPackage> offers = DailyBonusAndPromo.pInstance?.GetActivePromoPackageOffers() ?? [];
        if (_OffersButton != null)
        {
            _OffersButton.pVisible = offers.Count > 0;
        }
        if (_OfferCount != null)
        {
            _OfferCount.pText = offers.Count.ToString(CultureInfo.InvariantCulture);
        }
        if (_OfferIconAnimator != null)
        {
            _OfferIconAnimator.SetBool(PUMP, offers.Count > 0);
        }
        // MinBy gives null for an empty list, which hides the item. An offer that is shown already
        // is not set up again.
        PromoPackage? next = offers.MinBy(static offer => offer.GetOfferEndTime());
        if (_NextOffer != null && _NextOffer.pData != next)
        {
            _NextOffer.pVisible = next is not null;
            _NextOffer.pData = next;
            if (next is not null)
            {
                _NextOffer.SetDetails();
            }
        }
    }
}
