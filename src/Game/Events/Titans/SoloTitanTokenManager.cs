using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>The tokens that fights against titans cost. They come back like energy, and rewards may bring more than come back.</summary>
public partial class SoloTitanTokenManager : Singleton<SoloTitanTokenManager>
{
    /// <summary>Seconds between two reports of the countdown.</summary>
    public float _RefreshTime = 1f;

    private RefillClock mTokens = new(0, 0, 0);
    private bool mIsFilled;
    private float mRefreshTime;

    /// <summary>Told the tokens held, and up to how many they come back.</summary>
    public event Action<int, int>? OnSoloTitanTokenUpdate;

    /// <summary>Told the seconds until the next token; 0 when none is under way.</summary>
    public event Action<double>? OnSoloTitanTokenRefillCountdown;

    public int pSoloTitanTokens => mTokens.pUnits;

    public int pMaxSoloTitanTokens => mTokens.pCap;

    private static BossBattleManager? pEvents => BossBattleManager.pInstance;

    public bool IsHavingTokens(int count) => mTokens.pUnits >= count;

    /// <summary>Adds tokens, with a clamp no more than come back.</summary>
    public void AddToken(int inCount, bool inClamp, bool inSave)
    {
        mTokens.Add(inCount, inClamp);
        if (inSave)
        {
            Save();
        }
        OnTokenDataUpdate();
    }

    /// <summary>Spends tokens; false when there are too few.</summary>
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

    /// <summary>Whoever joins an event gets at least some tokens.</summary>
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

    /// <summary>Shows when the next token comes, if one comes.</summary>
    public static void ShowCountdown(UIWidget timer, double seconds)
    {
        timer.pVisible = seconds > 0;
        timer.pText = GameUtilities.GetTimerString(seconds, useFullFormat: true);
    }

    /// <summary>Tells the listeners how it stands.</summary>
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
        if ((mRefreshTime -= Runtime.Current.Time.Delta) > 0f)
        {
            return;
        }
        mRefreshTime = _RefreshTime;
        CountHorns();
        if (!mTokens.pIsPending)
        {
            return;
        }
        RecoverToken();
        OnSoloTitanTokenRefillCountdown?.Invoke(mTokens.pIsPending ? (mTokens.pNextRefill - ServerTime.pCurrentTime).TotalSeconds : 0);
        OnTokenDataUpdate();
    }

    private void OnScheduleNotifications()
    {
        if (NotificationData.pAreWanted)
        {
            SetReminder(GameData.pInstance!);
        }
    }

    /// <summary>The player's tokens were read.</summary>
    private void Init()
    {
        BossEventTokenData saved = pEvents!.pBossEventTokenData;
        mTokens = new RefillClock(saved.Tokens, pEvents.pEventTokensCap, pEvents.pEventTokenReplenishTime) { pNextRefill = saved.NextFillTime };
        RecoverToken();
        OnTokenDataUpdate();
    }

    private void RecoverToken()
    {
        if (mTokens.Refill(ServerTime.pCurrentTime) > 0)
        {
            mIsFilled |= mTokens.pIsFull;
            Save();
        }
    }

    private void Save() => pEvents!.UpdateTokenData(mTokens.pUnits, mTokens.pNextRefill);

    /// <summary>Tells the player when all tokens are back, or that they wait.</summary>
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
