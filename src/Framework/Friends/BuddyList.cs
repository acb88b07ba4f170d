using System.Linq;
using System.Xml.Serialization;

namespace Veltrix.Friends;

/// <summary>Receives the name of a finished friend call and its result, which is null if the call failed or was refused.</summary>
public delegate void BuddyListEventHandler(string inType, object? inResult);

/// <summary>Called when the friends, or the messages about them, have changed.</summary>
public delegate void SyncBuddyListEventHandler();

/// <summary>The player's friends, friend requests and blocked players. Also the record in which the server sends them.</summary>
[XmlRoot("ArrayOfBuddy", Namespace = XmlNamespaces.SERVICE)]
public partial class BuddyList
{
    /// <summary>The friends as the server sent them; <see cref="pList"/> has the current ones.</summary>
    [XmlElement("Buddy")]
    public Buddy[]? Buddy;

    private static readonly BuddyComparer mBC = new();

    private static BuddyList? mInstance;
    private static List<Buddy>? mList;
    private static bool mInitialized;
    private static bool mReInitialize;

    /// <summary>Identifies the current login; responses to calls from an earlier one are ignored.</summary>
    private static UserSession mUserSession = new();

    private static SyncBuddyListEventHandler? mSyncBuddyListEventHandlers;

    /// <summary>Raised after each attempt to load the friends, also if it failed.</summary>
    public static event Action? OnBuddyListReady;

    /// <summary>The friends; null until they are loaded. The first access starts loading them.</summary>
    public static BuddyList? pInstance
    {
        get
        {
            if (mInstance is null)
            {
                Init();
            }
            return mInstance;
        }
    }

    public static bool pIsReady => mInstance is not null;

    /// <summary>Whether the last attempt to load the friends failed.</summary>
    public static bool pHasFailed => mInstance is not null && !mInitialized;

    /// <summary>A copy of the list, best friends first; empty if there is none yet.</summary>
    public static Buddy[] pList => mList?.ToArray() ?? [];

    public static int pCount => mList?.Count ?? 0;

    /// <summary>Loads the friends once for each login, and again if that failed.</summary>
    public static void Init()
    {
        if (!mInitialized)
        {
            mInitialized = true;
            BuddyService.GetBuddyList(LimitToSession(ServiceEventHandler), null);
        }
    }

    /// <summary>Reloads the friends. The callback stays registered and is called at every later change.</summary>
    public static void ReInit(SyncBuddyListEventHandler? callback = null)
    {
        AddSyncBuddyListEventHandler(callback);
        if (!mReInitialize)
        {
            mInitialized = true;
            mReInitialize = true;
            BuddyService.GetBuddyList(LimitToSession(ServiceEventHandler), null);
        }
    }

    /// <summary>Clears the player's friends and the messages about them.</summary>
    public static void Reset()
    {
        mUserSession = new UserSession();
        mInitialized = false;
        mReInitialize = false;
        mList = null;
        mInstance = null;
        mStatusMessages = null;
        pIsStatusReady = false;
        pStatusMessages.Clear();
        pMessageList.Clear();
        pInviteMessageList.Clear();
    }

    /// <summary>Continues with an empty friends list.</summary>
    public static void InitDefault() => SetList(new BuddyList());

    /// <summary>Registers a handler; if it is registered already, it is still called only once.</summary>
    public static void AddSyncBuddyListEventHandler(SyncBuddyListEventHandler? handler)
    {
        mSyncBuddyListEventHandlers -= handler;
        mSyncBuddyListEventHandlers += handler;
    }

    public static void RemoveSyncBuddyListEventHandler(SyncBuddyListEventHandler? handler) => mSyncBuddyListEventHandlers -= handler;

    public static void SyncUiStatus() => mSyncBuddyListEventHandlers?.Invoke();

    public static void Sort() => mList?.Sort(mBC);

    public Buddy? GetBuddy(string userID) => Find(userID);

    public BuddyStatus GetBuddyStatus(string userID) => Find(userID)?.Status ?? BuddyStatus.Unknown;

    private static Buddy? Find(string userID) => mList?.Find(buddy => buddy.UserID == userID);

    private static void SetList(BuddyList list)
    {
        // Keeps the callback of an unfinished action.
        list.pEventDelegate = mInstance?.pEventDelegate;
        mInstance = list;
        mList = [.. (list.Buddy ?? []).Order(mBC)];
    }

    /// <summary>Wraps a handler so that it is only called for final events, and only while the same player is logged in.</summary>
    private static ServiceEventHandler LimitToSession(ServiceEventHandler handler)
    {
        UserSession userSession = mUserSession;
        return (type, serviceEvent, progress, result, userData) =>
        {
            if (userSession == mUserSession && serviceEvent.IsFinal())
            {
                handler(type, serviceEvent, progress, result, userData);
            }
        };
    }
}
