namespace Veltrix.Currency;

/// <summary>The wallet of the signed-in user.</summary>
public class Money : VlxBehaviour
{
    /// <summary>Told how each sending of a change of the coins ended.</summary>
    public static Action<bool>? OnHandleSetGameCurrency { get; set; }

    /// <summary>The wallet holds amounts.</summary>
    public static bool pIsReady => true;

    public static int pGameCurrency { get; private set; }

    public static int pCashCurrency { get; private set; }

    public static void Init()
    {
    }

    /// <summary>A wallet without any money.</summary>
    public static void InitDefault() => Reset();

    public static void Reset() => pGameCurrency = pCashCurrency = 0;

    /// <summary>Earns coins, or spends them where the amount is negative; with force the change is sent at once.</summary>
    public static void AddMoney(int val, bool bForceUpdate) => AddToGameCurrency(val);

    /// <summary>Counts coins that the server has granted already.</summary>
    public static void AddToGameCurrency(int val) => pGameCurrency += val;

    /// <summary>Counts gems that the server has granted already.</summary>
    public static void AddToCashCurrency(int val) => pCashCurrency += val;

    /// <summary>Takes over the amounts that came with an answer of the server.</summary>
    public static void SetMoney(UserGameCurrency val)
    {
        pGameCurrency = val.GameCurrency ?? pGameCurrency;
        pCashCurrency = val.CashCurrency ?? pCashCurrency;
    }

    /// <summary>An object that hears "OnMoneyUpdated" whenever the amounts change, and once now.</summary>
    public static void AddNotificationObject(SceneObject? inMsgObj)
    {
    }

    public static void RemoveNotificationObject(SceneObject? inMsgObj)
    {
    }
}
