using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Shows the contents of the deal of the day, its discount and the time left.</summary>
public class UIStoreDailyDealsMenu : UILimitedTimeSaleMenu
{
    /// <summary>Shown if the deal is available only for a limited time.</summary>
    public UIWidget? _AniAvailability;
    public UIWidget? _TxtDiscount;
    public UIWidget? _TxtTimer;

    /// <summary>Shows the item's multiplier, which is its attribute "bm".</summary>
    public UIWidget? _AniMultiplyer;

    /// <summary>{0} to {3} are days, hours, minutes and seconds.</summary>
    public string _RemainingTimeFormat = "{0}d {1:D2}:{2:D2}:{3:D2}";

    private const string MULTIPLIER = "bm";

    private DateTime? mEnd;
    private long mLastSecond;

    public void SetDeal(ItemData deal, int storeID)
    {
        ItemData.ItemSale? sale = deal.GetCurrentSale();
        string multiplier = deal.GetAttribute(MULTIPLIER, "");
        mEnd = sale?.mEndDate;
        SetText(_TxtDiscount, OfferGoods.GetDiscountPercent(sale).ToString(CultureInfo.InvariantCulture) + "% Off", sale is not null);
        SetVisible(_TxtTimer, sale is not null);
        SetVisible(_AniAvailability, sale is not null);
        SetText(_AniMultiplyer, multiplier, sale is not null && multiplier.Length > 0);
        ShowTimeLeft();
        ShowContents(deal, storeID);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (ServerTime.IsUpdateDue(ref mLastSecond))
        {
            ShowTimeLeft();
        }
    }

    private void ShowTimeLeft()
    {
        if (_TxtTimer != null && mEnd is { } end)
        {
            TimeSpan timeLeft = TimeSpan.FromSeconds(ServerTime.GetSecondsLeft(end));
            _TxtTimer.pText = string.Format(
                CultureInfo.InvariantCulture, _RemainingTimeFormat, timeLeft.Days, timeLeft.Hours, timeLeft.Minutes, timeLeft.Seconds);
        }
    }
}
