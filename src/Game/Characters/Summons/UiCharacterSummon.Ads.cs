using System.Globalization;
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

    private const string AD_COOLDOWN_PAIRDATA_KEY = "CHARACTER_SUMMON_AD_COOLDOWN";

    private float mAdIntervalTimer;
    private DateTime? mPausedTime;

    public bool IsTimerRunning => mAdIntervalTimer > 0f;

    public void DeductTimeFromTimer(float time) => mAdIntervalTimer = MathF.Max(0f, mAdIntervalTimer - time);

    /// <summary>Told by the ads when one has ended.</summary>
    public void OnAdWatched(bool success)
    {
        if (!success)
        {
            VlxDebug.Log("Rewarded Ad failed.");
            return;
        }
        StartCooldown(_AdIntervalInSeconds);
        string[] rewards = AdManager.pInstance == null ? [] : AdManager.pInstance.GetAdReward(AdEventType.SUMMONS).Split(',', StringSplitOptions.RemoveEmptyEntries);
        if (rewards.Length > 0 && int.TryParse(rewards[Runtime.Current.Random.Range(0, rewards.Length)], CultureInfo.InvariantCulture, out int token))
        {
            SetBusy(true);
            CommonInventoryData.pInstance.AddItem(token, updateServer: false, SummonFreeToken);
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
            _WatchAd.pVisible = AdManager.pInstance != null && AdManager.pInstance.AdSupported(AdEventType.SUMMONS, AdType.REWARDED_VIDEO);
        }
    }

    private void CountAdCooldown(float seconds)
    {
        DeductTimeFromTimer(seconds);
        if (_WatchAd != null && !pIsTutorial && !mIsBusy)
        {
            _WatchAd.pState = IsTimerRunning ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        }
        if (_AdCooldown != null)
        {
            _AdCooldown.Owner.IsActive = IsTimerRunning;
            _AdCooldown.Text = GameUtilities.FormatTimeMMSS(mAdIntervalTimer);
        }
        if (_FreeText != null)
        {
            _FreeText.Owner.IsActive = !IsTimerRunning;
        }
    }

    private void WatchAd()
    {
        if (AdManager.pInstance != null && AdManager.pInstance.AdAvailable(AdEventType.SUMMONS, AdType.REWARDED_VIDEO, showErrorMessage: true))
        {
            AdManager.DisplayAd(AdEventType.SUMMONS, AdType.REWARDED_VIDEO, Owner);
        }
    }

    /// <summary>The free token counts only when the server has it.</summary>
    private void SummonFreeToken(UserItemData token, object? userData)
    {
        CommonInventoryData inventory = CommonInventoryData.pInstance!;
        if (token.Item.Category is null)
        {
            EndWithoutReveal();
            return;
        }
        inventory.Save((success, _, _) =>
        {
            if (this == null)
            {
                return;
            }
            if (!success)
            {
                // Only here: the server would take one of the player's own for it. The ad can be watched again at once.
                inventory.RemoveItem(token, 1);
                StartCooldown(0);
                EndWithoutReveal(FailedText);
                return;
            }
            if (_AdRewardUI != null)
            {
                _AdRewardUI.pVisible = true;
            }
            ShowCharacter(token);
        });
    }
}
