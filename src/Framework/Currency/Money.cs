using System.Linq;
using Veltrix.Profile;

namespace Veltrix.Currency;

/// <summary>The wallet of the signed-in user: the amounts that the server has reported, and a change of the coins that is still to be sent.</summary>
public partial class Money : VlxBehaviour
{
    private const string OBJECT_NAME = "MoneyObj";
    private const string MONEY_UPDATED = "OnMoneyUpdated";

    private static readonly List<SceneObject> mMessageObjectList = [];

    private static bool mInitialized;
    private static bool mIsReady;
    private static bool mUpdateToolbar = true;
    private static SceneObject? mObject;
    private static SignIn mSignIn = new();
    private static UserGameCurrency mServerValue = new();

    /// <summary>Told how each sending of a change of the coins ended.</summary>
    public static Action<bool>? OnHandleSetGameCurrency { get; set; }

    public static Money? pInstance { get; private set; }

    /// <summary>The wallet holds amounts.</summary>
    public static bool pIsReady => mIsReady;

    /// <summary>The profile, from which the first amounts come, could not be loaded; another <see cref="Init"/> tries again.</summary>
    public static bool pHasFailed => !mIsReady && UserProfile.pHasFailed;

    /// <summary>Coins, with those that are still to be sent.</summary>
    public static int pGameCurrency => (mServerValue.GameCurrency ?? 0) + mDeltaGameCurrency;

    /// <summary>Gems. They change on the server only.</summary>
    public static int pCashCurrency => mServerValue.CashCurrency ?? 0;

    /// <summary>Setting it shows the amounts anew.</summary>
    public static bool pUpdateToolbar
    {
        get => mUpdateToolbar;
        set
        {
            mUpdateToolbar = value;
            if (value)
            {
                UpdateDisplay();
            }
        }
    }

    public static void Init()
    {
        if (mObject == null)
        {
            mObject = new SceneObject(OBJECT_NAME);
            Runtime.Current.Scenes.Keep(mObject);
            pInstance = mObject.Add<Money>();
            mServerValue = new UserGameCurrency();
        }
        if (pHasFailed)
        {
            UserProfile.Init();
        }
        ResetTimer();
    }

    /// <summary>Takes the amounts from the profile once more.</summary>
    public static void ReInit()
    {
        Init();
        mInitialized = false;
    }

    /// <summary>Sends what is still to be sent, and forgets the user.</summary>
    public static void Reset()
    {
        if (mObject != null)
        {
            SendLast();
            Destroy(mObject);
        }
        mObject = null;
        pInstance = null;
        mInitialized = mIsReady = false;
        mSignIn = new SignIn();
        mServerValue = new UserGameCurrency();
        ForgetChanges();
        ResetTimer();
    }

    /// <summary>A wallet without any money.</summary>
    public static void InitDefault()
    {
        mIsReady = true;
        mServerValue = new UserGameCurrency();
        ForgetChanges();
        UpdateDisplay();
    }

    /// <summary>Counts coins that the server has granted already.</summary>
    public static void AddToGameCurrency(int val)
    {
        if (mIsReady)
        {
            mTimesCounted++;
            mServerValue.GameCurrency += val;
            UpdateDisplay();
        }
    }

    /// <summary>Counts gems that the server has granted already.</summary>
    public static void AddToCashCurrency(int val)
    {
        if (mIsReady)
        {
            mTimesCounted++;
            mServerValue.CashCurrency += val;
            UpdateDisplay();
        }
    }

    /// <summary>Takes over the amounts that came with an answer of the server.</summary>
    public static void SetMoney(UserGameCurrency val)
    {
        if (mIsReady)
        {
            mTimesCounted++;
            mServerValue = val;
            UpdateDisplay();
        }
    }

    /// <summary>An object that hears "OnMoneyUpdated" whenever the amounts change, and once now.</summary>
    public static void AddNotificationObject(SceneObject? inMsgObj)
    {
        if (inMsgObj != null)
        {
            Utilities.Add(mMessageObjectList, inMsgObj, allowDuplicate: false);
            inMsgObj.Send(MONEY_UPDATED);
        }
    }

    public static void RemoveNotificationObject(SceneObject? inMsgObj) => mMessageObjectList.RemoveAll(entry => entry == null || entry == inMsgObj);

    public static void UpdateDisplay()
    {
        if (!mIsReady)
        {
            return;
        }
        // Whoever is told may come or go by it.
        foreach (SceneObject listener in mMessageObjectList.ToList().Where(static entry => entry != null))
        {
            listener.Send(MONEY_UPDATED);
        }
    }

    protected override void OnFrame()
    {
        if (!mInitialized && UserProfile.pProfileData is { } profile)
        {
            mInitialized = mIsReady = true;
            mServerValue.GameCurrency = profile.GameCurrency ?? 0;
            mServerValue.CashCurrency = profile.CashCurrency ?? mServerValue.CashCurrency;
            UpdateDisplay();
        }
        CountDown(Runtime.Current.Time.Delta);
    }

    protected override void OnQuitting() => SendLast();
}
