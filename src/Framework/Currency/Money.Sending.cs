using System.Linq;

namespace Veltrix.Currency;

public partial class Money
{
    private const float mUpdateServerTimerDuration = 30f;
    private const float SECONDS_BETWEEN_RETRIES = 10f;

    /// <summary>Earned coins whose request failed. The same request is sent again, so the server counts it only once.</summary>
    private static readonly List<Change> mFailedChanges = [];

    /// <summary>Changes to be sent, one after the other: each response brings a new total, and a payment may need the coins earned before.</summary>
    private static readonly Queue<Change> mWaitingChanges = new();

    private static Change? mCurrentChange;
    private static float mUpdateServerTimer = mUpdateServerTimerDuration;
    private static bool mUpdateServerTimerActive;

    /// <summary>Seconds until the amounts are requested again after a failed request; 0 if no retry is due.</summary>
    private static float mSecondsToRetry;

    private static int mEarned;
    /// <summary>Spent coins that are not sent yet, as a negative number.</summary>
    private static int mSpent;

    /// <summary>Incremented whenever a change that the server has made is applied here. Responses to earlier requests are then out of date.</summary>
    private static int mAmountsVersion;

    /// <summary>
    /// Sum of the coins that are not sent yet or whose request failed. Changes that are being sent are not included, because the
    /// total in any other response may already contain them.
    /// </summary>
    private static int mDeltaGameCurrency => mEarned + mSpent + mFailedChanges.Sum(static change => change.Earned);

    /// <summary>Adds coins, or spends them if the amount is negative. The change is sent at once if forced, otherwise within 30 seconds.</summary>
    public static void AddMoney(int val, bool bForceUpdate)
    {
        if (!mIsReady)
        {
            return;
        }
        if (val > 0)
        {
            mEarned += val;
        }
        else
        {
            mSpent += val;
        }
        mUpdateServerTimerActive = true;
        if (bForceUpdate)
        {
            UpdateServer();
        }
        UpdateDisplay();
    }

    /// <summary>Requests the user's amounts from the server.</summary>
    public static void UpdateMoneyFromServer()
    {
        int requestedVersion = mAmountsVersion;
        CurrencyService.GetUserGameCurrency(
            UserInfo.pInstance?.UserID ?? "",
            (type, serviceEvent, progress, amounts, session) =>
            {
                if (amounts is UserGameCurrency && session == mUserSession && requestedVersion != mAmountsVersion)
                {
                    // Coins or gems were granted or paid meanwhile, so this response may be out of date.
                    UpdateMoneyFromServer();
                }
                else
                {
                    ServiceEventHandler(type, serviceEvent, progress, amounts, session);
                }
            },
            mUserSession);
    }

    public static void UpdateServer()
    {
        if (mIsReady)
        {
            ResetTimer();
            Save();
        }
    }

    /// <summary>Sends the unsent change of the coins, and again those that failed.</summary>
    public static void Save()
    {
        if (!mIsReady)
        {
            return;
        }
        foreach (Change change in mFailedChanges)
        {
            change.IsRepeated = true;
            mWaitingChanges.Enqueue(change);
        }
        mFailedChanges.Clear();
        (int earned, int spent) = (mEarned, mSpent);
        mEarned = mSpent = 0;
        if (earned + spent != 0)
        {
            var change = new Change(mUserSession, earned, spent);
            change.Request = CurrencyService.NewChangeRequest(earned + spent, ServiceEventHandler, change);
            mWaitingChanges.Enqueue(change);
        }
        else if (spent != 0)
        {
            // The payment used up coins that were not sent yet, so there is nothing to send; but the buyer still waits for the
            // result.
            OnHandleSetGameCurrency?.Invoke(true);
        }
        SendNext();
    }

    public static void ResetTimer()
    {
        mUpdateServerTimerActive = false;
        mUpdateServerTimer = mUpdateServerTimerDuration;
    }

    /// <summary>
    /// Sends a change that the caller stores until the server has responded, and that may have been sent before. Only <paramref
    /// name="owner"/> receives the result.
    /// </summary>
    internal static void SendStored(ServiceRequest request, int amount, ServiceEventHandler owner)
    {
        Save();
        var change = new Change(mUserSession, 0, amount) { Request = request, IsRepeated = true };
        request._EventDelegate = (type, serviceEvent, progress, result, userData) =>
        {
            ServiceEventHandler(type, serviceEvent, progress, result, change);
            owner(type, serviceEvent, progress, result, userData);
        };
        mWaitingChanges.Enqueue(change);
        SendNext();
    }

    /// <summary>Handles the responses to requests for the amounts and to changes of the coins.</summary>
    public static void ServiceEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        var change = inUserData as Change;
        UserSession? session = change is not null ? change.Session : inUserData as UserSession;
        if (!inEvent.IsFinal() || (session is not null && session != mUserSession))
        {
            return;
        }
        if (inType == CurrencyService.GET_USER_GAME_CURRENCY)
        {
            OnAmountsReceived(inObject as UserGameCurrency);
            // Unsent changes keep their timer: if every retry of a failed request restarted it, it would never run out.
            if ((mEarned, mSpent) == (0, 0))
            {
                ResetTimer();
            }
        }
        else if (inType == CurrencyService.SET_GAME_CURRENCY)
        {
            OnChangeResponse(change, inEvent == ServiceEvent.COMPLETE ? inObject as int? : null);
            ResetTimer();
        }
    }

    /// <summary>Stores the amounts from the server. If the request failed, keeps the current ones and retries later.</summary>
    private static void OnAmountsReceived(UserGameCurrency? amounts)
    {
        if (amounts is not null)
        {
            mSecondsToRetry = 0f;
            mIsReady = true;
            mServerValue = amounts;
            UpdateDisplay();
            return;
        }
        VlxDebug.LogError("WEB SERVICE CALL GetUserGameCurrency FAILED!!!");
        if (!mIsReady)
        {
            InitDefault();
        }
        mSecondsToRetry = SECONDS_BETWEEN_RETRIES;
    }

    private static void SendNext()
    {
        if (mCurrentChange is null && mWaitingChanges.TryDequeue(out mCurrentChange))
        {
            CurrencyService.SendChange(mCurrentChange.Request!);
        }
    }

    /// <summary>Sends all waiting changes at once, because no response will be handled any more.</summary>
    private static void SendAllWaiting()
    {
        UpdateServer();
        while (mWaitingChanges.TryDequeue(out Change? change))
        {
            CurrencyService.SendChange(change.Request!);
        }
    }

    private static void OnChangeResponse(Change? change, int? total)
    {
        mCurrentChange = null;
        if (total is not null)
        {
            mAmountsVersion++;
            mServerValue.GameCurrency = total;
        }
        else
        {
            VlxDebug.LogError("WEB SERVICE CALL SetGameCurrency FAILED!!!");
            OnChangeFailed(change);
        }
        SendNext();
        UpdateDisplay();
        if (change is not { IsRepeated: true })
        {
            OnHandleSetGameCurrency?.Invoke(total is not null);
        }
    }

    /// <summary>
    /// Keeps earned coins, to send them again. A payment is not repeated: the buyer is notified of the failure, and the amounts are
    /// requested from the server.
    /// </summary>
    private static void OnChangeFailed(Change? change)
    {
        if (change is { Spent: 0 })
        {
            mFailedChanges.Add(change);
        }
        else if (change is not null)
        {
            mEarned += change.Earned;
            UpdateMoneyFromServer();
        }
    }

    private static void CountDown(float seconds)
    {
        if (mSecondsToRetry > 0f)
        {
            mSecondsToRetry -= seconds;
            if (mSecondsToRetry <= 0f)
            {
                UpdateMoneyFromServer();
            }
        }
        if (!mUpdateServerTimerActive)
        {
            return;
        }
        mUpdateServerTimer -= seconds;
        if (mUpdateServerTimer <= 0f)
        {
            UpdateServer();
        }
    }

    private static void ClearChanges()
    {
        mEarned = mSpent = 0;
        mSecondsToRetry = 0f;
        mFailedChanges.Clear();
        mWaitingChanges.Clear();
        mCurrentChange = null;
    }

    /// <summary>A change of the coins that is sent to the server.</summary>
    private sealed record Change(UserSession Session, int Earned, int Spent)
    {
        public ServiceRequest? Request { get; set; }

        /// <summary>Whether the change may have been sent before; its result is then not reported to the buyer.</summary>
        public bool IsRepeated { get; set; }
    }
}
