/*
 * Draws the steps of the daily chest and claims the one that is due. SetUpDailyRewards derives the
 * look of each step from the current index and the cooldown, and remembers the timer of the
 * current step, which the cooldown events then update. It runs again when a step gets ready or was
 * claimed. ClaimStep is reached from the click handler in the other half of the class, which
 * recognises a step by the index stored in its widget.
 */
using Veltrix.Ui;

namespace Brindlemoor.Events;

// The steps of the daily chest in a row. The next one can be clicked when its waiting time is over.
public partial class UIDailyRewards
{
    private const string PUMP = "Pump";

    public List<DailyRewardLootBoxWidgets> _DailyRewardsLootBoxs = [];

    /// <summary>Counts down until the steps start again from the first.</summary>
    public UIWidget _DailyRewardRefreshTimer;
    public Sprite? _DailyRewardsIconBg;
    public Sprite? _DailyRewardsActiveIconBg;
    public Sprite? _DailyRewardsInActiveIconBg;

    private UIWidget? mCurrentDLTimerWidget;
    private bool mIsClaimingStep;

    public void SetUpDailyRewards()
    {
        // Both timers start hidden and without a target; the next cooldown event shows them again
        // if time is left.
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
            // Widgets beyond the configured steps are hidden, and their other parts stay
            // untouched.
            widgets._IconBox.pVisible = i < steps.Count;
            if (i >= steps.Count)
            {
                continue;
            }
            GameData.RaritySprites? sprites = GameData.pInstance!._DailyRewardsLootBoxSprites.Find(entry => entry._RarityType == steps[i]._RarityType);
            // Example with current = 2: steps 0 and 1 show the open chest and the claimed mark,
            // and step 3 is closed and can't be clicked. Step 2 can be clicked and is highlighted
            // if there is no cooldown; during one it looks like step 3, except for its badge and,
            // with the next event, its timer.
            bool isNext = i == current && isReady;
            // OnClick takes an int in pData as the step to claim.
            widgets._IconBox.pData = i;
            widgets._IconBox.pState = isNext ? WidgetState.INTERACTIVE : WidgetState.NOT_INTERACTIVE;
            widgets._IconBox.pSprite = isNext ? _DailyRewardsActiveIconBg : i < current ? _DailyRewardsInActiveIconBg : _DailyRewardsIconBg;
            widgets._Icon.pSprite = i < current ? sprites?._OpenSprite : sprites?._Sprite;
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
            // At zero or below the label disappears, and the text is clamped so that it never
            // shows a negative time.
            label.pVisible = seconds > 0;
            label.pText = GameUtilities.GetTimerString(Math.Max(seconds, 0), useFullFormat: false);
        }
    }

    private void ShowStepTimer(double seconds) => ShowTime(mCurrentDLTimerWidget, seconds);

    private void ShowRefreshTimer(double seconds) => ShowTime(_DailyRewardRefreshTimer, seconds);

    /// <summary>
    /// The step number isn't needed, because the index is read anew for all steps.
    /// </summary>
    private void OnStepReady(int step) => SetUpDailyRewards();

    /// <summary>Claims the box of a step and then shows its contents.</summary>
    private void ClaimStep(int step)
    {
        // Ignores a second click during a running claim, and a click on a step that is no longer
        // current or is still cooling down. A retry passes through here too, so it is dropped if
        // the step has changed meanwhile.
        if (mIsClaimingStep || step != RewardManager.GetDailyRewardIndex() || pManager!.pIsOnCooldown)
        {
            return;
        }
        mIsClaimingStep = true;
        UICursorManager.ShowExclusiveLoadingGear(true);
        BoxClaims.ClaimStep(step, DataManager.pInstance._DailyRewardLootBoxDetails[step]._Id, isGiven =>
        {
            // Must be cleared before the retry dialog, or the retried call would return at once.
            mIsClaimingStep = false;
            UICursorManager.ShowExclusiveLoadingGear(false);
            if (!isGiven)
            {
                VlxDebug.LogError("Not Suceesfull");
                Screens.RetryDialog.Ask(() => ClaimStep(step), Screens.RetryDialog.JustClose, Screens.RetryDialog.RewardText);
            }
            else if (pManager != null)
            {
                // The manager is told even if this screen was closed during the claim; only the
                // redraw needs the screen.
                pManager.OnDailyRewardRedeemedIndex(step);
                if (this != null)
                {
                    SetUpDailyRewards();
                }
            }
        });
    }
}

/// <summary>The widgets for one step of the daily chest.</summary>
public class DailyRewardLootBoxWidgets
{
    /// <summary>Area of the step, which the player clicks.</summary>
    public UIWidget _IconBox;

    /// <summary>Image of the chest.</summary>
    public UIWidget _Icon;
    public UIWidget _Timer;
    public UIWidget _Ready;

    /// <summary>Shows the points that the step adds to the large box.</summary>
    public UIWidget _Badge;
    public UIWidget _Claimed;
}
