/*
 * Connects the manager to the ad providers: registering one subscribes to its events, and the
 * handlers turn these into cursor changes, muted sound, messages to the requesting object and
 * counted rewards. Two fields carry the state from one event to the next: mTimeOut runs while a
 * player waits for an ad to open, and mIsAdShown is set while one is open. OnFrame counts the
 * time-out down through UpdateTimeOut; opening, cancelling or failure stops it earlier. EndAd
 * leads back to the normal state.
 */
using Veltrix.Ui;

namespace Veltrix.Ad;

// Handles the events of the ad providers.
public partial class AdManager
{
    private const string LOADING = "Loading";
    private const string ARROW = "Arrow";

    /// <summary>Raised when the game is paused, with whether an ad is shown, and with false when the game resumes after an ad.</summary>
    public event Action<bool>? OnAppPaused;

    /// <summary>
    /// Seconds left for an ad to open; 0 while no player is waiting.
    /// </summary>
    private float mTimeOut;
    private bool mIsAdShown;

    /// <summary>Registers an ad provider. Returns false if there is already one of that name.</summary>
    public static bool RegisterPlugin(AdPlugin inAdPlugin)
    {
        if (inAdPlugin == null)
        {
            VlxDebug.LogError("AdManager.RegisterPlugin inAdPlugin is null.");
            return false;
        }
        if (pInstance == null)
        {
            return false;
        }
        // Names must be unique, because the rows of the settings find their provider by name
        // alone.
        if (pInstance.FindPlugin(inAdPlugin._ProviderName) != null)
        {
            VlxDebug.LogError("AdManager.RegisterPlugin. Ignoring attempt to register duplicate plugin " + inAdPlugin._ProviderName);
            return false;
        }
        pInstance.Listen(inAdPlugin);
        return true;
    }

    public static void UnregisterPlugin(AdPlugin inAdPlugin)
    {
        // A provider that is being destroyed equals null, but must still be unregistered.
        if (ReferenceEquals(inAdPlugin, null))
        {
            VlxDebug.LogError("AdManager.UnregisterPlugin inAdPlugin is null.");
        }
        else if (pInstance != null)
        {
            pInstance.Unsubscribe(inAdPlugin);
        }
    }

    protected override void OnPaused(bool paused)
    {
        if (paused)
        {
            OnAppPaused?.Invoke(mIsAdShown);
        }
        else if (mIsAdShown)
        {
            // Resuming counts as the end of the ad, even if the provider has not reported that it
            // closed.
            EndAd();
            OnAppPaused?.Invoke(false);
        }
    }

    private AdPlugin? FindPlugin(string provider) => mAdProviders.Find(plugin => plugin._ProviderName == provider);

    /// <summary>
    /// Each subscription here needs its counterpart in Unsubscribe, or a removed provider would
    /// keep calling the manager.
    /// </summary>
    private void Listen(AdPlugin plugin)
    {
        mAdProviders.Add(plugin);
        plugin.Destroying += UnregisterPlugin;
        plugin.RewardPointsEarned += OnRewardPointsEarned;
        plugin.AdRequested += OnAdRequested;
        plugin.AdRequestCancelled += OnAdRequestCancelled;
        plugin.AdOpened += OnAdOpened;
        plugin.AdFinished += OnAdFinished;
        plugin.AdClosed += OnAdClosed;
        plugin.AdSkipped += OnAdSkipped;
        plugin.ShowAdFailed += OnShowAdFailed;
    }

    private void Unsubscribe(AdPlugin plugin)
    {
        mAdProviders.Remove(plugin);
        plugin.Destroying -= UnregisterPlugin;
        plugin.RewardPointsEarned -= OnRewardPointsEarned;
        plugin.AdRequested -= OnAdRequested;
        plugin.AdRequestCancelled -= OnAdRequestCancelled;
        plugin.AdOpened -= OnAdOpened;
        plugin.AdFinished -= OnAdFinished;
        plugin.AdClosed -= OnAdClosed;
        plugin.AdSkipped -= OnAdSkipped;
        plugin.ShowAdFailed -= OnShowAdFailed;
        // Once unsubscribed, the provider can no longer report that its ad closed, so the sound
        // must be restored here.
        if (mIsAdShown)
        {
            EndAd();
        }
    }

    /// <summary>
    /// Requests for other types, such as BANNER, get no loading cursor and no time-out.
    /// </summary>
    private static bool IsPlayerWaiting(AdPlugin plugin) => plugin.pCurrentAdType is AdType.WALL or AdType.VIDEO or AdType.REWARDED_VIDEO;

    private static void NotifyRequester(AdPlugin plugin, string message, object? argument = null)
    {
        if (plugin.pMessageObject != null)
        {
            plugin.pMessageObject.Send(message, argument);
        }
    }

    private static void OnRewardPointsEarned(int points) => VlxDebug.Log($"Earned Gems from Tapjoy: {points}");

    private void OnAdRequested(AdPlugin plugin)
    {
        if (IsPlayerWaiting(plugin))
        {
            UICursorManager.SetCursor(LOADING, showHideSystemCursor: true);
            mTimeOut = _TimeOutPeriod;
        }
    }

    private void OnAdRequestCancelled(AdPlugin plugin)
    {
        if (IsPlayerWaiting(plugin))
        {
            NotifyRequester(plugin, "OnAdCancelled");
            StopTimeOut();
        }
    }

    private void OnAdOpened(AdPlugin plugin)
    {
        StopTimeOut();
        mIsAdShown = true;
        Runtime.Current.Audio.Volume = 0f;
    }

    private void OnAdFinished(AdPlugin plugin)
    {
        // Without a requesting object or settings for the event, the ad is neither rewarded nor
        // counted.
        if (plugin.pMessageObject != null && GetEventData(plugin.pCurrentAdEvent) is { } eventData)
        {
            LogAdWatchedEvent(eventData.AdEventType, eventData.RewardData);
            // The requester gets the reward data before the counter is saved. If the event has a
            // daily counter, "OnAdWatched" follows with the result of the save.
            NotifyRequester(plugin, "OnAdFinished", eventData.RewardData);
            UpdateAdAvailableCount(eventData.AdEventType, plugin.pMessageObject);
        }
        // Only the flag is cleared; the volume stays at 0 until EndAd runs, for example when the
        // ad is closed.
        mIsAdShown = false;
    }

    private void OnAdClosed(AdPlugin plugin)
    {
        EndAd();
        NotifyRequester(plugin, "OnAdClosed");
    }

    private void OnAdSkipped(AdPlugin plugin)
    {
        EndAd();
        NotifyRequester(plugin, "OnAdSkipped");
    }

    private void OnShowAdFailed(AdPlugin plugin, string error)
    {
        EndAd();
        // Other types fail without a message to the player, but a requester is still told.
        LocaleString? message = plugin.pCurrentAdType switch
        {
            AdType.REWARDED_VIDEO => _VideoFailedToLoadText,
            AdType.VIDEO => _NoVideoAdsAvailableText,
            AdType.WALL => _NoAdsAvailableText,
            _ => null,
        };
        if (message is not null)
        {
            GameUtilities.ShowMessage(message.GetLocalizedString());
        }
        NotifyRequester(plugin, "OnAdFailed");
    }

    /// <summary>Resets the ad state and restores the sound volume.</summary>
    private void EndAd()
    {
        StopTimeOut();
        mIsAdShown = false;
        Sounds.SoundChannel.SyncListenerWithGlobalVolume();
    }

    private void StopTimeOut()
    {
        // The cursor is reset only if a wait was running, so that a cursor set elsewhere stays.
        if (mTimeOut > 0f)
        {
            mTimeOut = 0f;
            UICursorManager.SetCursor(ARROW, showHideSystemCursor: true);
        }
    }

    private void UpdateTimeOut(float seconds)
    {
        // With 0.5 seconds left, a frame of 0.02 leaves 0.48. With 0.01 left, the same frame ends
        // the wait. At 0 neither branch runs.
        if (mTimeOut > seconds)
        {
            mTimeOut -= seconds;
        }
        else if (mTimeOut > 0f)
        {
            StopTimeOut();
            // Loops over a copy, because a provider that unregisters meanwhile changes the list.
            // All are cancelled, as one time-out covers every provider.
            foreach (AdPlugin plugin in mAdProviders.ToArray())
            {
                plugin.CancelAdRequest();
            }
            GameUtilities.ShowMessage(_NoAdsAvailableText.GetLocalizedString());
        }
    }
}
