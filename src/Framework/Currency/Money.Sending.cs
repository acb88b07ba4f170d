using System.Linq;

namespace Veltrix.Currency;

public partial class Money
{
    private const float mUpdateServerTimerDuration = 30f;
    private const float SECONDS_TO_NEXT_READING = 10f;

    /// <summary>Earned coins whose sending was not answered. Each goes out again as it was, and so counts once.</summary>
    private static readonly List<Change> mUnanswered = [];

    /// <summary>Changes go out one after the other: each answer brings a total, and a payment may need the coins earned before.</summary>
    private static readonly Queue<Change> mWaiting = new();

    private static Change? mUnderWay;
    private static float mUpdateServerTimer = mUpdateServerTimerDuration;
    private static bool mUpdateServerTimerActive;

    /// <summary>The time until the amounts are asked for again, which the server did not tell; 0 when they are known.</summary>
    private static float mNextReading;

    private static int mEarned;
    private static int mSpent;

    /// <summary>How often the server's amounts were changed here by what it has done.</summary>
    private static int mTimesCounted;

    /// <summary>The change of the coins that the server doesn't know yet.</summary>
    private static int mDeltaGameCurrency => mEarned + mSpent + mUnanswered.Sum(static change => change.Earned);

    /// <summary>Earns coins, or spends them where the amount is negative; with force the change is sent at once, otherwise within half a minute.</summary>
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

    /// <summary>Asks for the user's amounts, in the background.</summary>
    public static void UpdateMoneyFromServer()
    {
        int known = mTimesCounted;
        CurrencyService.GetUserGameCurrency(
            UserInfo.pInstance?.UserID ?? "",
            (type, serviceEvent, progress, amounts, asker) =>
            {
                if (amounts is UserGameCurrency && asker == mSignIn && known != mTimesCounted)
                {
                    // Something was granted or paid meanwhile, and the answer may be older.
                    UpdateMoneyFromServer();
                }
                else
                {
                    ServiceEventHandler(type, serviceEvent, progress, amounts, asker);
                }
            },
            mSignIn);
    }

    public static void UpdateServer()
    {
        if (mIsReady)
        {
            ResetTimer();
            Save();
        }
    }

    /// <summary>Sends the change of the coins.</summary>
    public static void Save()
    {
        if (!mIsReady)
        {
            return;
        }
        foreach (Change change in mUnanswered)
        {
            change.IsRepeated = true;
            mWaiting.Enqueue(change);
        }
        mUnanswered.Clear();
        (int earned, int spent) = (mEarned, mSpent);
        mEarned = mSpent = 0;
        if (earned + spent != 0)
        {
            var change = new Change(mSignIn, earned, spent);
            change.Request = CurrencyService.NewChange(earned + spent, ServiceEventHandler, change);
            mWaiting.Enqueue(change);
        }
        else if (spent != 0)
        {
            // Paid with coins that the server had not heard of: nothing is left to send, and the buyer waits for an answer.
            OnHandleSetGameCurrency?.Invoke(true);
        }
        SendNext();
    }

    public static void ResetTimer()
    {
        mUpdateServerTimerActive = false;
        mUpdateServerTimer = mUpdateServerTimerDuration;
    }

    /// <summary>Sends a change that its owner keeps until it is answered: it may have gone out before. Only the owner hears how it ended.</summary>
    internal static void SendKept(ServiceRequest request, int amount, ServiceEventHandler owner)
    {
        Save();
        var change = new Change(mSignIn, 0, amount) { Request = request, IsRepeated = true };
        request._EventDelegate = (type, serviceEvent, progress, result, userData) =>
        {
            ServiceEventHandler(type, serviceEvent, progress, result, change);
            owner(type, serviceEvent, progress, result, userData);
        };
        mWaiting.Enqueue(change);
        SendNext();
    }

    /// <summary>Hears the answers about the wallet.</summary>
    public static void ServiceEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        var change = inUserData as Change;
        SignIn? asker = change is not null ? change.SignIn : inUserData as SignIn;
        if (!inEvent.IsFinal() || (asker is not null && asker != mSignIn))
        {
            return;
        }
        if (inType == CurrencyService.GET_USER_GAME_CURRENCY)
        {
            OnAmounts(inObject as UserGameCurrency);
            // What is still to be sent keeps its time: readings that fail are repeated more often than that.
            if ((mEarned, mSpent) == (0, 0))
            {
                ResetTimer();
            }
        }
        else if (inType == CurrencyService.SET_GAME_CURRENCY)
        {
            OnSent(change, inEvent == ServiceEvent.COMPLETE ? inObject as int? : null);
            ResetTimer();
        }
    }

    /// <summary>Without an answer the wallet keeps the amounts that it has, and asks again a little later.</summary>
    private static void OnAmounts(UserGameCurrency? amounts)
    {
        if (amounts is not null)
        {
            mNextReading = 0f;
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
        mNextReading = SECONDS_TO_NEXT_READING;
    }

    private static void SendNext()
    {
        if (mUnderWay is null && mWaiting.TryDequeue(out mUnderWay))
        {
            CurrencyService.SendChange(mUnderWay.Request!);
        }
    }

    /// <summary>Sends all at once, since no answer will be heard any more.</summary>
    private static void SendLast()
    {
        UpdateServer();
        while (mWaiting.TryDequeue(out Change? change))
        {
            CurrencyService.SendChange(change.Request!);
        }
    }

    private static void OnSent(Change? change, int? total)
    {
        mUnderWay = null;
        if (total is not null)
        {
            mTimesCounted++;
            mServerValue.GameCurrency = total;
        }
        else
        {
            VlxDebug.LogError("WEB SERVICE CALL SetGameCurrency FAILED!!!");
            TakeBack(change);
        }
        SendNext();
        UpdateDisplay();
        if (change is not { IsRepeated: true })
        {
            OnHandleSetGameCurrency?.Invoke(total is not null);
        }
    }

    /// <summary>Earned coins are sent again. A payment is not: the buyer hears that it failed, and the server says what is in the wallet now.</summary>
    private static void TakeBack(Change? change)
    {
        if (change is { Spent: 0 })
        {
            mUnanswered.Add(change);
        }
        else if (change is not null)
        {
            mEarned += change.Earned;
            UpdateMoneyFromServer();
        }
    }

    private static void CountDown(float seconds)
    {
        if (mNextReading > 0f)
        {
            mNextReading -= seconds;
            if (mNextReading <= 0f)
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

    private static void ForgetChanges()
    {
        mEarned = mSpent = 0;
        mNextReading = 0f;
        mUnanswered.Clear();
        mWaiting.Clear();
        mUnderWay = null;
    }

    /// <summary>Coins on their way to the server.</summary>
    private sealed record Change(SignIn SignIn, int Earned, int Spent)
    {
        public ServiceRequest? Request { get; set; }

        /// <summary>Its first sending was reported already.</summary>
        public bool IsRepeated { get; set; }
    }
}
