using Veltrix.Ui;

namespace Brindlemoor.Events;

// The steps of the daily chest stand in a row; the next one can be pressed when its time has come.
public partial class UIDailyRewards
{
    private const string PUMP = "Pump";

    public List<DailyRewardLootBoxWidgets> _DailyRewardsLootBoxs = [];

    /// <summary>Counts down to a new beginning.</summary>
    public UIWidget _DailyRewardRefreshTimer;
    public Sprite? _DailyRewardsIconBg;
    public Sprite? _DailyRewardsActiveIconBg;
    public Sprite? _DailyRewardsInActiveIconBg;

    private UIWidget? mCurrentDLTimerWidget;
    private bool mIsClaimingStep;

    public void SetUpDailyRewards()
    {
        _DailyRewardRefreshTimer.pVisible = false;
        mCurrentDLTimerWidget = null;
        if (pManager == null)
        {
            return;
        }
        List<DailyRewardLootBoxDetails> steps = DataManager.pInstance._DailyRewardLootBoxDetails;
        int current = RewardManager.GetDailyRewardIndex();
        bool isReady = !pManager.pIsOnCooldown;
        for (int i = 0; i < _DailyRewardsLootBoxs.Count; i++)
        {
            DailyRewardLootBoxWidgets widgets = _DailyRewardsLootBoxs[i];
            widgets._IconBox.pVisible = i < steps.Count;
            if (i >= steps.Count)
            {
                continue;
            }
            GameData.RaritySprites? looks = GameData.pInstance!._DailyRewardsLootBoxSprites.Find(look => look._RarityType == steps[i]._RarityType);
            bool isNext = i == current && isReady;
            widgets._IconBox.pData = i;
            widgets._IconBox.pState = isNext ? WidgetState.INTERACTIVE : WidgetState.NOT_INTERACTIVE;
            widgets._IconBox.pSprite = isNext ? _DailyRewardsActiveIconBg : i < current ? _DailyRewardsInActiveIconBg : _DailyRewardsIconBg;
            widgets._Icon.pSprite = i < current ? looks?._OpenSprite : looks?._Sprite;
            widgets._Ready.pVisible = isNext;
            widgets._Claimed.pVisible = i < current;
            widgets._Timer.pVisible = false;
            widgets._Badge.pVisible = i == current;
            widgets._Badge.pText = $"+{steps[i]._ParentLootBoxPoints}";
            ShowHighlight(widgets._Icon, isNext);
            if (i == current)
            {
                mCurrentDLTimerWidget = widgets._Timer;
            }
        }
    }

    private static void ShowHighlight(UIWidget widget, bool on)
    {
        if (widget.Owner.TryGet(out GraphPlayer? player))
        {
            player.SetBool(PUMP, on);
        }
    }

    private static void ShowTime(UIWidget? label, double seconds)
    {
        if (label != null)
        {
            label.pVisible = seconds > 0;
            label.pText = GameUtilities.GetTimerString(Math.Max(seconds, 0), useFullFormat: false);
        }
    }

    private void ShowStepTimer(double seconds) => ShowTime(mCurrentDLTimerWidget, seconds);

    private void ShowRefreshTimer(double seconds) => ShowTime(_DailyRewardRefreshTimer, seconds);

    private void OnStepReady(int step) => SetUpDailyRewards();

    /// <summary>Puts the box of a step into the inventory. What it holds is seen when it is the player's.</summary>
    private void ClaimStep(int step)
    {
        if (mIsClaimingStep || step != RewardManager.GetDailyRewardIndex() || pManager!.pIsOnCooldown)
        {
            return;
        }
        mIsClaimingStep = true;
        UICursorManager.ShowExclusiveLoadingGear(true);
        TakenBox.TakeStep(step, DataManager.pInstance._DailyRewardLootBoxDetails[step]._Id, isGiven =>
        {
            mIsClaimingStep = false;
            UICursorManager.ShowExclusiveLoadingGear(false);
            if (!isGiven)
            {
                VlxDebug.LogError("Not Suceesfull");
                Screens.RetryDialog.Ask(() => ClaimStep(step), static () => { }, Screens.RetryDialog.RewardText);
            }
            else if (pManager != null)
            {
                pManager.OnDailyRewardRedeemedIndex(step);
                if (this != null)
                {
                    SetUpDailyRewards();
                }
            }
        });
    }
}

/// <summary>One step of the daily chest.</summary>
public class DailyRewardLootBoxWidgets
{
    /// <summary>The place of the step, which is pressed.</summary>
    public UIWidget _IconBox;

    /// <summary>The chest.</summary>
    public UIWidget _Icon;
    public UIWidget _Timer;
    public UIWidget _Ready;

    /// <summary>The points that the step brings for the large box.</summary>
    public UIWidget _Badge;
    public UIWidget _Claimed;
}
