using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>The tokens that fights against titans cost. They refill over time like energy; rewards can exceed the refill limit.</summary>
public partial class SoloTitanTokenManager : Singleton<SoloTitanTokenManager>
{
    /// <summary>Seconds between two updates of the countdown.</summary>
    public float _RefreshTime = 1f;

    private RefillClock mTokens = new(0, 0, 0);
    private bool mIsFilled;
    private long mLastSecond;

    /// <summary>Raised with the number of tokens and the refill limit.</summary>
    public event Action<int, int>? OnSoloTitanTokenUpdate;

    /// <summary>Raised with the seconds until the next token; 0 if no refill is running.</summary>
    public event Action<double>? OnSoloTitanTokenRefillCountdown;

    public int pSoloTitanTokens => mTokens.pUnits;

    public int pMaxSoloTitanTokens => mTokens.pCap;

    private static BossBattleManager? pEvents => BossBattleManager.pInstance;

    public bool IsHavingTokens(int count) => mTokens.pUnits >= count;

    /// <summary>Adds tokens; with <paramref name="inClamp"/> only up to the refill limit.</summary>
    public void AddToken(int inCount, bool inClamp, bool inSave)
    {
        mTokens.Add(inCount, inClamp);
        if (inSave)
        {
            Save();
        }
        OnTokenDataUpdate();
    }

    /// <summary>Spends tokens. Returns false if there are too few.</summary>
    public bool RemoveToken(int inCount)
    {
        RecoverToken();
        if (!mTokens.TrySpend(inCount, ServerTime.pCurrentTime))
        {
            VlxDebug.LogError($"You have {mTokens.pUnits} token, but lost {inCount} energy");
            return false;
        }
        Save();
        OnTokenDataUpdate();
        return true;
    }

    /// <summary>Gives a player who joins an event at least the event's minimum number of tokens.</summary>
    public bool UpdateSoloTitanEventTokens()
    {
        RecoverToken();
        mTokens.Add(Math.Max(pEvents!.pEventMinimumTokensAtStart - mTokens.pUnits, 0), clamp: false);
        if (!mTokens.pIsFull && !mTokens.pIsPending)
        {
            SetNextRefillTime(ServerTime.pCurrentTime.AddSeconds(pEvents.pEventTokenReplenishTime));
        }
        Save();
        OnTokenDataUpdate();
        return true;
    }

    /// <summary>Shows the time until the next token, or hides the timer if no refill is running.</summary>
    public static void ShowCountdown(UIWidget timer, double seconds)
    {
        timer.pVisible = seconds > 0;
        timer.pText = GameUtilities.GetTimerString(seconds, useFullFormat: true);
    }

    /// <summary>Raises the events with the current values.</summary>
    public void OnTokenDataUpdate()
    {
        OnSoloTitanTokenUpdate?.Invoke(mTokens.pUnits, mTokens.pCap);
        if (mTokens.pIsFull)
        {
            OnSoloTitanTokenRefillCountdown?.Invoke(0);
        }
    }

    public void SetNextRefillTime(DateTime time) => mTokens.pNextRefill = time;

    protected override void OnStarted()
    {
        base.OnStarted();
        pEvents!.OnBossBattleProgressionReady += Init;
        AppNotifier.OnScheduleNotifications += OnScheduleNotifications;
        Init();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        AppNotifier.OnScheduleNotifications -= OnScheduleNotifications;
        if (pEvents != null)
        {
            pEvents.OnBossBattleProgressionReady -= Init;
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!ServerTime.IsUpdateDue(ref mLastSecond, _RefreshTime))
        {
            return;
        }
        AddTokensForNewHorns();
        if (!mTokens.pIsPending)
        {
            return;
        }
        RecoverToken();
        OnSoloTitanTokenRefillCountdown?.Invoke(mTokens.pIsPending ? ServerTime.GetSecondsLeft(mTokens.pNextRefill) : 0);
        OnTokenDataUpdate();
    }

    private void OnScheduleNotifications()
    {
        if (NotificationData.pIsEnabled)
        {
            SetReminder(GameData.pInstance!);
        }
    }

    /// <summary>Loads the player's tokens.</summary>
    private void Init()
    {
        BossEventTokenData saved = pEvents!.pBossEventTokenData;
        mTokens = new RefillClock(saved.Tokens, pEvents.pEventTokensCap, pEvents.pEventTokenReplenishTime) { pNextRefill = saved.NextFillTime };
        RecoverToken();
        OnTokenDataUpdate();
    }

    private void RecoverToken()
    {
        if (mTokens.Refill(ServerTime.pCurrentTime))
        {
            mIsFilled |= mTokens.pIsFull;
            Save();
        }
    }

    private void Save() => pEvents!.UpdateTokenData(mTokens.pUnits, mTokens.pNextRefill);

    /// <summary>
    /// Schedules a notification for the time when all tokens are refilled, if only few are left. Otherwise schedules a later reminder
    /// if the tokens were refilled and the player hasn't visited the titan since the game was started.
    /// </summary>
    private void SetReminder(GameData data)
    {
        string id = UserInfo.pInstance?.UserID + data._MonsterKeysFullNotification._ID;
        NotificationData.RemoveNotification(id);
        if (pEvents == null || !pEvents.IsPlayerQualifiedForEvent() || !pEvents.IsBossBattleEventActive())
        {
            return;
        }
        DateTime now = Runtime.Current.Options.TimeProvider.GetLocalNow().DateTime;
        string text = data._MonsterKeysFullNotification._Message.GetLocalizedString();
        if (data._MinimumThresholdMonsterKeysForNotifTrigger * mTokens.pCap >= mTokens.pUnits)
        {
            NotificationData.SetNotification(now.AddSeconds(mTokens.GetSecondsToFull(ServerTime.pCurrentTime)), id, text);
        }
        else if (mIsFilled && !SoloTitanState.Triggered)
        {
            NotificationData.SetNotification(now.AddMinutes(data._MonsterKeysFullNotification._NotificationTime), id, text);
        }
    }
}
