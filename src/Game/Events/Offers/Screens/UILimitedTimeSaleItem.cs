/*
 * Counts down to the end of the offer whose package is the widget's data. SetDetails, which needs
 * that data to be set, drops any earlier timer, reads the end time and registers a countdown with
 * the TimerManager. Its ticks refresh the time left or, at zero, raise the expiry event, and the
 * timer is removed with the widget.
 */
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>An offer on the hub's main screen, with the time left.</summary>
public class UILimitedTimeSaleItem : UIWidget
{
    public UIWidget? _DealName;
    public UIWidget? _Timer;

    private GameFlow.TimerManager.TimerUtility? mTimerUtility;
    private DateTime mOfferEndTime;

    public event Action<UILimitedTimeSaleItem>? OnOfferTimeExpired;

    /// <summary>Shows the package that is the widget's data.</summary>
    public void SetDetails()
    {
        StopTimer();
        var package = (PromoPackage)pData!;
        SetText(_DealName, package.Title.GetLocalizedString());
        mOfferEndTime = package.GetOfferEndTime();
        // GetOfferEndTime falls back to the current time if the offer has no readable start or no
        // duration; such an offer gets no countdown.
        if (mOfferEndTime > ServerTime.pCurrentTime && GameFlow.TimerManager.pInstance != null)
        {
            mTimerUtility = GameFlow.TimerManager.pInstance.AddCountdown(mOfferEndTime, OnTick);
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        StopTimer();
    }

    private void StopTimer()
    {
        if (mTimerUtility is not null && GameFlow.TimerManager.pInstance != null)
        {
            GameFlow.TimerManager.pInstance.RemoveTimer(mTimerUtility);
        }
        mTimerUtility = null;
    }

    private void OnTick(double seconds)
    {
        if (seconds > 0)
        {
            SetText(_Timer, ServerTime.FormatTimeLeft(mOfferEndTime));
        }
        else
        {
            OnOfferTimeExpired?.Invoke(this);
        }
    }
}
