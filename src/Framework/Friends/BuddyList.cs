using System.Linq;
using System.Xml.Serialization;

namespace Veltrix.Friends;

/// <summary>Gets the name of the friend call that has ended, and what came of it: none when it failed or was refused.</summary>
public delegate void BuddyListEventHandler(string inType, object? inResult);

/// <summary>Told when the friends, or the messages about them, have changed.</summary>
public delegate void SyncBuddyListEventHandler();

/// <summary>The player's friends, with those who ask or are blocked. The class is also the record in which they arrive.</summary>
[XmlRoot("ArrayOfBuddy", Namespace = XmlNamespaces.SERVICE)]
public partial class BuddyList
{
    /// <summary>The friends as the services sent them; <see cref="pList"/> has them as they stand.</summary>
    [XmlElement("Buddy")]
    public Buddy[]? Buddy;

    private static readonly BuddyComparer mBC = new();

    private static BuddyList? mInstance;
    private static List<Buddy>? mList;
    private static bool mInitialized;
    private static bool mReInitialize;

    /// <summary>One player's time in the game; answers to calls of an earlier one are let go.</summary>
    private static object mSignIn = new();

    private static SyncBuddyListEventHandler? mSyncBuddyListEventHandlers;

    /// <summary>Told after each answer to the question for the friends, also when it failed.</summary>
    public static event Action? OnBuddyListReady;

    /// <summary>The friends; none until they have arrived. The first who asks has them fetched.</summary>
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

    /// <summary>The last question for the friends got no answer.</summary>
    public static bool pIsLost => mInstance is not null && !mInitialized;

    /// <summary>A copy of the list, best friends first; empty as long as there is none.</summary>
    public static Buddy[] pList => mList?.ToArray() ?? [];

    public static int pCount => mList?.Count ?? 0;

    /// <summary>Fetches the friends, once for each sign-in; again when they did not come.</summary>
    public static void Init()
    {
        if (!mInitialized)
        {
            mInitialized = true;
            BuddyService.GetBuddyList(Answer(ServiceEventHandler), null);
        }
    }

    /// <summary>Fetches the friends anew. The callback stays: it is told of every change from then on.</summary>
    public static void ReInit(SyncBuddyListEventHandler? callback = null)
    {
        AddSyncBuddyListEventHandler(callback);
        if (!mReInitialize)
        {
            mInitialized = true;
            mReInitialize = true;
            BuddyService.GetBuddyList(Answer(ServiceEventHandler), null);
        }
    }

    /// <summary>Forgets the player's friends, and what was said about them.</summary>
    public static void Reset()
    {
        mSignIn = new object();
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

    /// <summary>Goes on without friends.</summary>
    public static void InitDefault() => Take(new BuddyList());

    /// <summary>Whoever is there already is told once all the same.</summary>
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

    private static void Take(BuddyList list)
    {
        // An action that is under way still has somebody to tell.
        list.pEventDelegate = mInstance?.pEventDelegate;
        mInstance = list;
        mList = [.. (list.Buddy ?? []).Order(mBC)];
    }

    /// <summary>A handler for an answer that matters to the present player only.</summary>
    private static ServiceEventHandler Answer(ServiceEventHandler handler)
    {
        object signIn = mSignIn;
        return (type, serviceEvent, progress, result, userData) =>
        {
            if (signIn == mSignIn && serviceEvent.IsFinal())
            {
                handler(type, serviceEvent, progress, result, userData);
            }
        };
    }
}
