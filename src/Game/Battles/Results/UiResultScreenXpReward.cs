using Brindlemoor.Creatures;
using Veltrix.Sounds;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>Shows what a level has brought, and lets the level bar fill with the experience, which is counted already.</summary>
public class UiResultScreenXpReward : UIWidget
{
    private const float START_DELAY = 1f;
    private const string SOUNDS = "SFX_Pool";

    public UIWidget _XpReward;
    public UIWidget _CoinReward;
    public UIWidget _GemReward;

    /// <summary>Holds the leader of the party.</summary>
    public UIWidget? _IconWidget;
    public UIWidget _Level;

    /// <summary>Shows how much is missing for the next level.</summary>
    public UIWidget _ToNext;
    public UiPlayerLeveledup _LevelUpPopUp;
    public UIProgressBar _XpMeter;
    public LocaleString _MaxLevelText = new("Max");

    /// <summary>How often the bar could fill in a second.</summary>
    public float _XPBarFillSpeed = 2f;
    public float _DelayAfterLevelUpPopUp = 1f;
    public AudioClip? _FillSFX;
    public AudioClip? _LevelUpSFX;

    private UIWumbleDisplay? mUIWumbleDisplay;

    /// <summary>The bar has come to its place, and the news of a new level was closed.</summary>
    public bool pIsComplete { get; private set; }

    public int pCoinsReward { get; set; }

    public int pGemsReward { get; set; }

    public int pXPReward { get; set; }

    private static int pPoints => UserRankData.pInstance?.AchievementPointTotal ?? 0;

    public static UserRank GetCurrentRank() => UserRankData.GetUserRankByValue(pPoints);

    protected override void OnVisibleChanged(bool newVisible)
    {
        base.OnVisibleChanged(newVisible);
        if (!newVisible)
        {
            return;
        }
        StateManager.pInstance!.ShowTopHud(false);
        SetNumber(_XpReward, pXPReward);
        SetNumber(_CoinReward, pCoinsReward);
        SetNumber(_GemReward, pGemsReward);
        _ToNext.pVisible = false;
        _LevelUpPopUp.pVisible = false;
        StartRoutine(ShowMeterFill());
        if (_IconWidget != null && mUIWumbleDisplay == null)
        {
            UICursorManager.SetCursor("Arrow", true);
            UIWumbleDisplay.Load(OnWumbleDisplayLoaded, _IconWidget, UiResultScreen.pHero, showNonParts: false);
        }
    }

    private static void SetNumber(UIWidget widget, int number) => widget.pText = GameUtilities.FormatNumber(number);

    private void OnWumbleDisplayLoaded(UIWumbleDisplay display, object? userData)
    {
        mUIWumbleDisplay = display;
        UICursorManager.SetCursor("Arrow", false);
    }

    private IEnumerator ShowMeterFill()
    {
        if (UserRankData.GetNumRanks() == 0)
        {
            pIsComplete = true;
            yield break;
        }
        LevelBar[] runs = [.. LevelBar.Runs(pPoints - pXPReward, pPoints)];
        SetNumber(_Level, runs[0].Level);
        _XpMeter.pProgress = runs[0].From;
        if (pXPReward > 0 && runs[0].From < 1f)
        {
            yield return Wait.Seconds(START_DELAY);
            foreach (LevelBar run in runs)
            {
                yield return Fill(run);
            }
        }
        if (runs.Length > 1)
        {
            SoundChannel.Play(_LevelUpSFX, SOUNDS);
            _LevelUpPopUp.SetLevel(runs[^1].Level, before: runs[0].Level);
            yield return Wait.Seconds(_DelayAfterLevelUpPopUp);
            while (_LevelUpPopUp.pVisible)
            {
                yield return null;
            }
        }
        int missing = LevelBar.GetMissing(pPoints);
        SetNumber(_ToNext, missing);
        _ToNext.pVisible = missing > 0;
        if (missing == 0)
        {
            _XpMeter.pText = _MaxLevelText.GetLocalizedString();
        }
        pIsComplete = true;
    }

    private IEnumerator Fill(LevelBar run)
    {
        SetNumber(_Level, run.Level);
        if (run.To > run.From)
        {
            SoundChannel.Play(_FillSFX, SOUNDS);
        }
        for (float passed = 0f; passed < 1f && run.To > run.From; passed += _XPBarFillSpeed * Runtime.Current.Time.Delta)
        {
            _XpMeter.pProgress = run.From + ((run.To - run.From) * passed);
            yield return null;
        }
        _XpMeter.pProgress = run.To;
    }
}
