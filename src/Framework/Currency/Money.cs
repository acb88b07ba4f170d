using System.Linq;
using Veltrix.Profile;

namespace Veltrix.Currency;

/// <summary>The wallet of the logged-in user: the amounts that the server reported, plus the changes of the coins that are not sent yet.</summary>
public partial class Money : VlxBehaviour
{
    private const string OBJECT_NAME = "MoneyObj";
    private const string MONEY_UPDATED = "OnMoneyUpdated";

    private static readonly List<SceneObject> mMessageObjectList = [];

    private static bool mInitialized;
    private static bool mIsReady;
    private static bool mUpdateToolbar = true;
    private static SceneObject? mObject;
    private static UserSession mUserSession = new();
    private static UserGameCurrency mServerValue = new();

    /// <summary>Called with the result of each change of the coins: whether the server accepted it.</summary>
    public static Action<bool>? OnHandleSetGameCurrency { get; set; }

    public static Money? pInstance { get; private set; }

    /// <summary>Whether the amounts are available.</summary>
    public static bool pIsReady => mIsReady;

    /// <summary>Whether the profile, which holds the first amounts, could not be loaded; <see cref="Init"/> tries again.</summary>
    public static bool pHasFailed => !mIsReady && UserProfile.pHasFailed;

    /// <summary>Coins, including changes that were not sent yet.</summary>
    public static int pGameCurrency => (mServerValue.GameCurrency ?? 0) + mDeltaGameCurrency;

    /// <summary>Gems. Only the server changes them.</summary>
    public static int pCashCurrency => mServerValue.CashCurrency ?? 0;

    /// <summary>Setting it to true sends "OnMoneyUpdated" to the listeners.</summary>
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
            Runtime.Current.Scenes.KeepOnSceneChange(mObject);
            pInstance = mObject.Add<Money>();
            mServerValue = new UserGameCurrency();
        }
        if (pHasFailed)
        {
            UserProfile.Init();
        }
        ResetTimer();
    }

    /// <summary>Takes the amounts from the profile again.</summary>
    public static void ReInit()
    {
        Init();
        mInitialized = false;
    }

    /// <summary>Sends all unsent changes without waiting for the responses, and clears the user's amounts.</summary>
    public static void Reset()
    {
        if (mObject != null)
        {
            SendAllWaiting();
            Destroy(mObject);
        }
        mObject = null;
        pInstance = null;
        mInitialized = mIsReady = false;
        mUserSession = new UserSession();
        mServerValue = new UserGameCurrency();
        ClearChanges();
        ResetTimer();
    }

    /// <summary>Sets both amounts to 0 and drops all unsent changes.</summary>
    public static void InitDefault()
    {
        mIsReady = true;
        mServerValue = new UserGameCurrency();
        ClearChanges();
        UpdateDisplay();
    }

    /// <summary>Adds coins that the server has already granted.</summary>
    public static void AddToGameCurrency(int val)
    {
        if (mIsReady)
        {
            mAmountsVersion++;
            mServerValue.GameCurrency += val;
            UpdateDisplay();
        }
    }

    /// <summary>Adds gems that the server has already granted.</summary>
    public static void AddToCashCurrency(int val)
    {
        if (mIsReady)
        {
            mAmountsVersion++;
            mServerValue.CashCurrency += val;
            UpdateDisplay();
        }
    }

    /// <summary>Replaces the amounts with those from a server response.</summary>
    public static void SetMoney(UserGameCurrency val)
    {
        if (mIsReady)
        {
            mAmountsVersion++;
            mServerValue = val;
            UpdateDisplay();
        }
    }

    /// <summary>Adds an object that receives "OnMoneyUpdated" now and whenever the amounts change.</summary>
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
        // A copy of the list, because listeners may add or remove themselves meanwhile.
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

    protected override void OnQuitting() => SendAllWaiting();
}
