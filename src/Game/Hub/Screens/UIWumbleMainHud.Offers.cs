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
        SetVisible(_OffersButton, offers.Count > 0);
        ShowCount(offers.Count, _OfferCount, _OfferIconAnimator);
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
