using System.Globalization;
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// From time to time, the player can watch an ad to get a free token.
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

    /// <summary>Shown in place of <see cref="_AdCooldown"/> and <see cref="_FreeText"/> when today's ads are used up.</summary>
    public TextElement? _TomorrowText;

    private const string AD_COOLDOWN_PAIRDATA_KEY = "CHARACTER_SUMMON_AD_COOLDOWN";

    /// <summary>Shown if the player closes the ad before its end.</summary>
    public LocaleString _AdLeftText = new("You left before the end, so there is no free seal this time.");

    /// <summary>Shown if the server does not respond.</summary>
    public LocaleString _AdRewardLateText = new("Your seal is still on its way. It will be with the others as soon as it arrives.");

    private bool mIsAdFinished;

    /// <summary>When the player can watch the next ad.</summary>
    private DateTime mNextAdTime;

    /// <summary>The length of the current wait for an ad. A developer command can make it longer than <see cref="_AdIntervalInSeconds"/>.</summary>
    private double mCooldownSeconds;

    public bool IsTimerRunning => mNextAdTime > ServerTime.pCurrentTime;

    public void DeductTimeFromTimer(float time) => SetCooldown(ServerTime.GetSecondsLeft(mNextAdTime) - time);

    /// <summary>Items of which the player gets one at random for watching an ad.</summary>
    private static int[] pAdRewards => AdManager.pInstance == null
        ? []
        : [.. AdManager.pInstance.GetAdReward(AdEventType.SUMMONS).Split(',').Select(static item => StringUtil.Parse(item, 0)).Where(static item => item > 0)];

    /// <summary>Called by <see cref="AdManager"/> when an ad was watched to its end.</summary>
    public void OnAdFinished(string reward) => mIsAdFinished = true;

    /// <summary>Called by <see cref="AdManager"/> when an ad has closed.</summary>
    public void OnAdClosed()
    {
        if (!mIsAdFinished)
        {
            GameUtilities.ShowMessage(_AdLeftText.GetLocalizedString());
        }
        mIsAdFinished = false;
    }

    /// <summary>
    /// Called by <see cref="AdManager"/> after an ad was watched. If the server has counted the ad, starts the cooldown and fetches
    /// the reward.
    /// </summary>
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

    private void StartCooldown(double seconds)
    {
        SetCooldown(seconds);
        GamePairData.pPairData?.SetValue(AD_COOLDOWN_PAIRDATA_KEY, mNextAdTime.ToString(Utilities.pEnglish));
        GamePairData.Save();
    }

    private void SetCooldown(double seconds)
    {
        mCooldownSeconds = seconds;
        mNextAdTime = ServerTime.pCurrentTime.AddSeconds(seconds);
    }

    private void UpdateAdButton()
    {
        string end = GamePairData.pPairData?.GetStringValue(AD_COOLDOWN_PAIRDATA_KEY, "") ?? "";
        if (DateTime.TryParse(end, Utilities.pEnglish, DateTimeStyles.None, out DateTime time))
        {
            mNextAdTime = time;
            mCooldownSeconds = _AdIntervalInSeconds;
        }
        if (_WatchAd != null)
        {
            // Ads without a daily limit are not counted, and only counted ads give a reward.
            _WatchAd.pVisible = AdManager.pInstance != null && AdManager.pInstance.AdSupported(AdEventType.SUMMONS, AdType.REWARDED_VIDEO)
                && AdManager.GetEventData(AdEventType.SUMMONS) is { LimitsPerDay: > 0 } && pAdRewards.Length > 0;
        }
    }

    private void UpdateAdCooldown()
    {
        if (ServerTime.EndsTooLate(mCooldownSeconds, mNextAdTime))
        {
            // The clock has been set back, perhaps while this screen was open. Saved, so that the wait doesn't start again at each visit.
            StartCooldown(mCooldownSeconds);
        }
        if (_WatchAd != null && !pIsTutorial && !mIsBusy)
        {
            _WatchAd.pState = IsTimerRunning ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        }
        bool isLimitReached = AdManager.IsLimitReached(AdEventType.SUMMONS);
        if (_TomorrowText != null)
        {
            _TomorrowText.Owner.IsActive = isLimitReached;
        }
        if (_AdCooldown != null)
        {
            _AdCooldown.Owner.IsActive = IsTimerRunning && !isLimitReached;
            _AdCooldown.Text = GameUtilities.FormatTimeMMSS((float)ServerTime.GetSecondsLeft(mNextAdTime));
        }
        if (_FreeText != null)
        {
            _FreeText.Owner.IsActive = !IsTimerRunning && !isLimitReached;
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
