using Brindlemoor.Screens;
using Veltrix.Achievement;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>The days of the login bonus. Today's can be fetched.</summary>
public class UIDailyBonus : UI
{
    public UIWidget _TimeLeftWidget;
    public UIMenu _UIMenu;
    public LocaleString _ClaimRewardText = new("Claim Reward in {0}");
    public LocaleString _NextRewardText = new("Next reward will be available in  {0}");
    public Sprite _GemsIcon;
    public Sprite _CoinsIcon;
    public UIWidget? _DescriptionWidget;
    public LocaleString _DescriptionText = new();
    public LocaleString _DayCount = new("Day: {0}");
    public LocaleString _GemsCount = new("Gems: {0}");
    public LocaleString _CoinsCount = new("Coins: {0}");
    public float _RefreshTimer = 1f;

    private const string mPath = "RS_DATA/pfuimonthlybonus/PfUIMonthlyBonus";

    private DateTime mEndOfDay;
    private float mRefreshTimer;
    private bool mIsClaimed;
    private UIDailyBonusItem? mFirstOpen;

    /// <summary>The calendar is gone, or did not come.</summary>
    public static event Action? OnExit;

    public static void Show(bool inCloseBtnStatus) =>
        ScreenRequest.For<UIDailyBonus>(mPath, calendar => calendar.Init(inCloseBtnStatus), onGivenUp: static () => OnExit?.Invoke()).Send();

    public void Exit()
    {
        Destroy(Owner);
        OnExit?.Invoke();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            Exit();
        }
        else if (!mIsClaimed && widget.pParentWidget is UIDailyBonusItem { pData: DailyBonus day } item && widget == item._ClaimButton)
        {
            Claim(day, item);
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mFirstOpen != null)
        {
            ScrollTo(mFirstOpen);
            mFirstOpen = null;
        }
        if ((mRefreshTimer -= Runtime.Current.Time.Delta) <= 0f)
        {
            mRefreshTimer = _RefreshTimer;
            UpdateTimer();
        }
    }

    private void Init(bool showCloseButton)
    {
        // Without a day to fetch there must be another way out.
        _BackButton!.pVisible = showCloseButton || DailyBonusAndPromo.pInstance?.CanAward() != true;
        Fill();
    }

    private void Fill()
    {
        if (!DailyBonusAndPromo.pIsReady || DailyBonusAndPromo.pInstance is not { } bonus)
        {
            VlxDebug.LogError("Daily Bonus not found!");
            return;
        }
        if (_DescriptionWidget != null)
        {
            _DescriptionWidget.pText = _DescriptionText.GetLocalizedString().Replace("{0}", $"{bonus.MaxDayCount}");
        }
        for (int day = 1; day <= bonus.MaxDayCount; day++)
        {
            if (DailyBonusAndPromo.GetBonusInfo(day) is { } info)
            {
                var item = (UIDailyBonusItem)_UIMenu.AddWidget($"Day{day}")!;
                item.pData = info;
                item.pUIDailyBonus = this;
                item.SetUp(info);
                if (mFirstOpen == null && item.pState != WidgetState.DISABLED)
                {
                    mFirstOpen = item;
                }
            }
        }
        mEndOfDay = DailyBonusAndPromo.pToday.AddDays(1);
    }

    /// <summary>Brings a day into view where the list is longer than that.</summary>
    private void ScrollTo(UIDailyBonusItem item)
    {
        ScrollView? list = _UIMenu.pScrollRect;
        if (list == null || list.Content == null || list.Viewport == null)
        {
            return;
        }
        var row = (ElementRect)item.Transform;
        float place = list.GetSnapToPositionToBringChildIntoView(row).Y;
        ElementRect content = list.Content;
        ElementRect view = list.Viewport;
        if (content.Size.Y > view.Size.Y)
        {
            content.LocalPosition = content.LocalPosition with { Y = place + (view.Size.Y / 2f) - ((row.Size.Y + view.SizeDelta.Y) / 2f) };
        }
    }

    /// <summary>The day counts as fetched once the services have answered; they pay it only once, however often they are asked.</summary>
    private void Claim(DailyBonus day, UIDailyBonusItem item)
    {
        mIsClaimed = true;
        UICursorManager.ShowExclusiveLoadingGear(true);
        AchievementService.SetUserAchievementAndGetReward(
            day.AchID,
            (_, serviceEvent, _, answer, _) =>
            {
                if (!serviceEvent.IsFinal())
                {
                    return;
                }
                UICursorManager.ShowExclusiveLoadingGear(false);
                if (this == null)
                {
                    return;
                }
                if (answer is AchievementReward[] rewards)
                {
                    OnPaid(item, rewards);
                }
                else
                {
                    RetryDialog.Ask(() => Claim(day, item), Exit);
                }
            },
            null);
    }

    private void OnPaid(UIDailyBonusItem item, AchievementReward[] rewards)
    {
        DailyBonusAndPromo.pInstance?.UpdateLastPlayedData();
        item.Mark(isClaimable: false, isDone: true);
        GameUtilities.AddRewards(rewards, inUseRewardManager: false, inImmediateShow: true, "DailyBonus", "");
        pVisible = false;
        UiRewardDisplay.ShowGranted(rewards, RewardLootBoxType.ACHIEVEMENT, Exit);
    }

    private void UpdateTimer()
    {
        if (!DailyBonusAndPromo.pIsReady || !pVisible || DailyBonusAndPromo.pInstance is not { } bonus)
        {
            return;
        }
        double left = (mEndOfDay - Utilities.GetPSTTimeFromUTC(ServerTime.pCurrentTime)).TotalSeconds;
        if (left >= 0)
        {
            LocaleString text = bonus.pDayCount < 1 ? _NextRewardText : _ClaimRewardText;
            _TimeLeftWidget.pText = text.GetLocalizedString().Replace("{0}", GameUtilities.GetTimerString(left, useFullFormat: true, showDays: false));
        }
        else if (!mIsClaimed)
        {
            bonus.GetDayCount();
            _UIMenu.ClearChildren();
            Fill();
        }
    }
}
