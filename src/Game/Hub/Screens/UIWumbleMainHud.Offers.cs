/*
 * Shows how many offers are active and which one ends first; WatchRewards repeats this every
 * second, so expired offers disappear without an event.
 */
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// Limited offers. Everything is hidden if there are none.
public partial class UIWumbleMainHud
{
    public UIButton? _OffersButton;
    public UIWidget? _OfferCount;
    public GraphPlayer? _OfferIconAnimator;

    /// <summary>Shows the offer that ends first.</summary>
    public UILimitedTimeSaleItem? _NextOffer;

    private void OfferCountUpdate()
    {
        List<PromoPackage> offers = DailyBonusAndPromo.pInstance?.GetActivePromoPackageOffers() ?? [];
        SetVisible(_OffersButton, offers.Count > 0);
        ShowCount(offers.Count, _OfferCount, _OfferIconAnimator);
        // MinBy returns null for an empty list, which hides the widget below.
        PromoPackage? nextOffer = offers.MinBy(static offer => offer.GetOfferEndTime());
        // Skips the refresh while the same offer stays first. OnClick later passes pData to the
        // sale popup.
        if (_NextOffer != null && _NextOffer.pData != nextOffer)
        {
            _NextOffer.pVisible = nextOffer is not null;
            _NextOffer.pData = nextOffer;
            if (nextOffer is not null)
            {
                _NextOffer.SetDetails();
            }
        }
    }
}
