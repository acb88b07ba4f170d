using System.Globalization;
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// Now and then a token is free for whoever watches an ad.
public partial class UiCharacterSummon
{
    public int _AdIntervalInSeconds;
    public UIWidget? _WatchAd;

    /// <summary>Can be clicked, or dragged to the crystal like a token.</summary>
    public UIWidget? _PlayButton;
    public UI? _AdRewardUI;
    public UIButton? _ClaimAdRewardButton;
    public TextElement? _AdCooldown;
    public TextElement? _FreeText;

    /// <summary>In place of both when today's ads are used up.</summary>
    public TextElement? _TomorrowText;

    private const string AD_COOLDOWN_PAIRDATA_KEY = "CHARACTER_SUMMON_AD_COOLDOWN";

    /// <summary>For whoever leaves before the end.</summary>
    public LocaleString _AdLeftText = new("You left before the end, so there is no free seal this time.");

    /// <summary>The services don't answer.</summary>
    public LocaleString _AdRewardLateText = new("Your seal is still on its way. It will be with the others as soon as it arrives.");

    private bool mIsAdFinished;
    private float mAdIntervalTimer;
    private DateTime? mPausedTime;

    public bool IsTimerRunning => mAdIntervalTimer > 0f;

    public void DeductTimeFromTimer(float time) => mAdIntervalTimer = MathF.Max(0f, mAdIntervalTimer - time);

    /// <summary>The items of which watching an ad brings one.</summary>
    private static int[] pAdRewards => AdManager.pInstance == null
        ? []
        : [.. AdManager.pInstance.GetAdReward(AdEventType.SUMMONS).Split(',').Select(static item => StringUtil.Parse(item, 0)).Where(static item => item > 0)];

    /// <summary>Told by the ads when one was watched to its end.</summary>
    public void OnAdFinished(string reward) => mIsAdFinished = true;

    /// <summary>Told by the ads when one has gone from the screen.</summary>
    public void OnAdClosed()
    {
        if (!mIsAdFinished)
        {
            GameUtilities.ShowMessage(_AdLeftText.GetLocalizedString());
        }
        mIsAdFinished = false;
    }

    /// <summary>Told by the ads when the services have counted one that was watched.</summary>
    public void OnAdWatched(bool success)
    {
        if (!success)
        {
            VlxDebug.Log("Rewarded Ad failed.");
            return;
        }
        StartCooldown(_AdIntervalInSeconds);
        if (pAdRewards is { Length: > 0 } rewards)
        {
            SetBusy(true);
            UICursorManager.ShowExclusiveLoadingGear(true);
            FreeSeals.Fetch(rewards[Runtime.Current.Random.Range(0, rewards.Length)], SummonFreeToken);
        }
    }

    protected override void OnPaused(bool paused)
    {
        base.OnPaused(paused);
        if (!paused && mPausedTime is { } start)
        {
            DeductTimeFromTimer(MathF.Max(0f, (float)(ServerTime.pCurrentTime - start).TotalSeconds));
        }
        // A wait that begins during the pause, as after an ad, has not passed with it.
        mPausedTime = paused && IsTimerRunning ? ServerTime.pCurrentTime : null;
    }

    private void StartCooldown(int seconds)
    {
        mAdIntervalTimer = seconds;
        GamePairData.pPairData?.SetValue(AD_COOLDOWN_PAIRDATA_KEY, ServerTime.pCurrentTime.AddSeconds(seconds).ToString(Utilities.pEnglish));
        GamePairData.Save();
    }

    private void ReadAdCooldown()
    {
        string end = GamePairData.pPairData?.GetStringValue(AD_COOLDOWN_PAIRDATA_KEY, "") ?? "";
        if (DateTime.TryParse(end, Utilities.pEnglish, DateTimeStyles.None, out DateTime time))
        {
            // An end that is further away was reckoned with a clock that went wrong.
            mAdIntervalTimer = Math.Clamp((float)(time - ServerTime.pCurrentTime).TotalSeconds, 0f, _AdIntervalInSeconds);
        }
        if (_WatchAd != null)
        {
            // Ads without a daily limit are not counted, and only those that are bring something.
            _WatchAd.pVisible = AdManager.pInstance != null && AdManager.pInstance.AdSupported(AdEventType.SUMMONS, AdType.REWARDED_VIDEO)
                && AdManager.GetEventData(AdEventType.SUMMONS) is { LimitsPerDay: > 0 } && pAdRewards.Length > 0;
        }
    }

    private void CountAdCooldown(float seconds)
    {
        DeductTimeFromTimer(seconds);
        if (_WatchAd != null && !pIsTutorial && !mIsBusy)
        {
            _WatchAd.pState = IsTimerRunning ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        }
        bool isOver = AdManager.IsUsedUp(AdEventType.SUMMONS);
        if (_TomorrowText != null)
        {
            _TomorrowText.Owner.IsActive = isOver;
        }
        if (_AdCooldown != null)
        {
            _AdCooldown.Owner.IsActive = IsTimerRunning && !isOver;
            _AdCooldown.Text = GameUtilities.FormatTimeMMSS(mAdIntervalTimer);
        }
        if (_FreeText != null)
        {
            _FreeText.Owner.IsActive = !IsTimerRunning && !isOver;
        }
    }

    private void WatchAd()
    {
        if (AdManager.pInstance != null && AdManager.pInstance.AdAvailable(AdEventType.SUMMONS, AdType.REWARDED_VIDEO, showErrorMessage: true))
        {
            AdManager.DisplayAd(AdEventType.SUMMONS, AdType.REWARDED_VIDEO, Owner);
        }
    }

    private void SummonFreeToken(UserItemData? token)
    {
        if (this == null)
        {
            return;
        }
        UICursorManager.ShowExclusiveLoadingGear(false);
        if (token is null)
        {
            EndWithoutReveal(_AdRewardLateText);
            return;
        }
        if (token.Item.Category is null)
        {
            EndWithoutReveal();
            return;
        }
        if (_AdRewardUI != null)
        {
            _AdRewardUI.pVisible = true;
        }
        ShowCharacter(token);
    }
}
