/*
 * Shows the earned amounts and plays the level bar from the points before the battle to the
 * current ones. The owner sets the three reward properties first and then makes the widget
 * visible, which fills the labels and starts ShowMeterFill. That routine runs the bar's animations
 * one after another through Fill, waits for the level-up message to close and shows the points
 * still missing. It sets pIsComplete at its end, which UiResultScreenWin polls before it enables
 * its buttons.
 */
using Brindlemoor.Creatures;
using Veltrix.Sounds;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>Shows the rewards of a level and fills the level bar. The experience has already been added to the player's points.</summary>
public class UiResultScreenXpReward : UIWidget
{
    private const float START_DELAY = 1f;
    private const string SOUND_POOL = "SFX_Pool";

    public UIWidget _XpReward;
    public UIWidget _CoinReward;
    public UIWidget _GemReward;

    /// <summary>Shows the party's leader.</summary>
    public UIWidget? _IconWidget;
    public UIWidget _Level;

    /// <summary>Shows the points missing for the next level.</summary>
    public UIWidget _ToNext;
    public UiPlayerLeveledup _LevelUpPopUp;
    public UIProgressBar _XpMeter;
    public LocaleString _MaxLevelText = new("Max");

    /// <summary>Speed of the level bar in animations per second.</summary>
    public float _XPBarFillSpeed = 2f;
    public float _DelayAfterLevelUpPopUp = 1f;
    public AudioClip? _FillSFX;
    public AudioClip? _LevelUpSFX;

    private UIWumbleDisplay? mUIWumbleDisplay;

    /// <summary>Whether the bar has stopped and the message about a new level is closed.</summary>
    public bool pIsComplete { get; private set; }

    public int pCoinsReward { get; set; }

    public int pGemsReward { get; set; }

    public int pXPReward { get; set; }

    /// <summary>
    /// Counts as zero points while there is no rank data.
    /// </summary>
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
        // The first battle is a lesson and brings no experience, and a titan brings no gems.
        _XpReward.Owner.IsActive = pXPReward > 0;
        _GemReward.Owner.IsActive = pGemsReward > 0;
        _ToNext.pVisible = false;
        _LevelUpPopUp.pVisible = false;
        StartRoutine(ShowMeterFill());
        // The leader is loaded once and kept, so showing the widget again doesn't load a second
        // one.
        if (_IconWidget != null && mUIWumbleDisplay == null)
        {
            // Switched back in OnWumbleDisplayLoaded.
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
        // Without ranks there is no bar to fill, but completion must still be reported, or the
        // waiting screen would never go on.
        if (UserRankData.GetNumRanks() == 0)
        {
            pIsComplete = true;
            yield break;
        }
        // The points already include the reward, so the start is found by subtracting it: 250
        // points with a reward of 40 animate from 210 to 250. The code below reads the first
        // entry, so there must be at least one.
        LevelBarAnimation[] animations = [.. LevelBarAnimation.CreateAll(pPoints - pXPReward, pPoints)];
        SetNumber(_Level, animations[0].Level);
        _XpMeter.pProgress = animations[0].From;
        // A bar that starts full has nothing to fill, so the delay and the animations are skipped.
        if (pXPReward > 0 && animations[0].From < 1f)
        {
            yield return Wait.Seconds(START_DELAY);
            foreach (LevelBarAnimation animation in animations)
            {
                yield return Fill(animation);
            }
        }
        // More than one animation means that a new level was reached. The first and last entries
        // hold the old and new level, so a jump over several levels brings a single message.
        if (animations.Length > 1)
        {
            SoundChannel.Play(_LevelUpSFX, SOUND_POOL);
            _LevelUpPopUp.SetLevel(animations[^1].Level, previousLevel: animations[0].Level);
            yield return Wait.Seconds(_DelayAfterLevelUpPopUp);
            while (_LevelUpPopUp.pVisible)
            {
                yield return null;
            }
        }
        // Zero stands for the highest level: the label for missing points stays hidden and the bar
        // shows the maximum text instead.
        int missingPoints = LevelBarAnimation.GetPointsToNextLevel(pPoints);
        SetNumber(_ToNext, missingPoints);
        _ToNext.pVisible = missingPoints > 0;
        if (missingPoints == 0)
        {
            _XpMeter.pText = _MaxLevelText.GetLocalizedString();
        }
        pIsComplete = true;
    }

    /// <summary>
    /// Plays one stretch of the bar. At a speed of 2 it takes about half a second; from 0.2 to 0.6,
    /// the bar stands at 0.4 when progress is 0.5.
    /// </summary>
    private IEnumerator Fill(LevelBarAnimation animation)
    {
        SetNumber(_Level, animation.Level);
        // A stretch without growth plays no sound and takes no time; the bar is just set to its
        // end.
        if (animation.To > animation.From)
        {
            SoundChannel.Play(_FillSFX, SOUND_POOL);
            for (float progress = 0f; progress < 1f; progress += _XPBarFillSpeed * Runtime.Current.Time.Delta)
            {
                _XpMeter.pProgress = animation.From + ((animation.To - animation.From) * progress);
                yield return null;
            }
        }
        // The loop stops before it draws a progress of 1, so the exact end value is set here.
        _XpMeter.pProgress = animation.To;
    }
}
