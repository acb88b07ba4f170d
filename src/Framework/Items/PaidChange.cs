using System.Linq;

namespace Veltrix.Items;

/// <summary>
/// New attributes of an entry, their price, and what they use up. These are several calls, of which all count or none: the
/// device notes what is still to be sent, and goes on with it when the game was closed or the connection lost in between.
/// One change runs at a time.
/// </summary>
public sealed partial class PaidChange
{
    private static PaidChange? mRunning;

    private readonly string mUser = UserInfo.pInstance?.UserID ?? "";
    private readonly Note mNote;
    private readonly Action? mOnMade;
    private Action<bool>? mCallback;

    /// <summary>Whoever began it has been told that it must wait.</summary>
    private bool mIsLate;

    private PaidChange(Note note, Action<bool>? callback, Action? onMade = null) => (mNote, mCallback, mOnMade) = (note, callback, onMade);

    /// <summary>Raised when a change ends that had to wait for the services, with whether it was made.</summary>
    public static event Action<bool>? OnEndedLate;

    /// <summary>A change has begun and not ended, be it for want of answers.</summary>
    public static bool pIsRunning => mRunning is not null;

    /// <summary>It rests, since the services gave no answers.</summary>
    public static bool pIsWaiting => mRunning is { mIsWaiting: true };

    /// <summary>
    /// Begins a change. The callback hears once whether it was made. When it was not, nothing was paid; only without answers
    /// from the services that stays open, and the change goes on later.
    /// </summary>
    /// <param name="onMade">Called when it is made, also when that was later.</param>
    public static void Begin(UserItemData entry, Dictionary<string, string> attributes, Price price, Action<bool> callback, Action? onMade = null)
    {
        if (mRunning is not null)
        {
            mRunning.GoOn();
            callback(false);
            return;
        }
        var change = new PaidChange(new Note { Attributes = attributes, Coins = price.Coins, GemItem = price.GemItem }, callback, onMade);
        mRunning = change;
        // The services can take only what they know of, and new entries get their ids by it.
        CommonInventoryData inventory = CommonInventoryData.pInstance;
        inventory.Save((success, _, _) => change.Start(entry, price, success && inventory.Holds(entry, 1) && price.UsedUp.All(used => inventory.Holds(used.Entry, used.Quantity))));
    }

    /// <summary>Goes on with what an earlier game or a lost connection has left unfinished.</summary>
    /// <param name="then">Called when that has ended or waits again, at once where there is nothing; not while whoever began it still listens.</param>
    public static void Resume(Action? then = null)
    {
        if (CommonInventoryData.pIsReady)
        {
            CommonInventoryData.pInstance.SendUnsent();
        }
        if (mRunning is null && Note.Read(UserInfo.pInstance?.UserID ?? "") is { } note)
        {
            mRunning = new PaidChange(note, null) { mIsWaiting = true, mIsLate = true };
        }
        if (mRunning is null)
        {
            then?.Invoke();
            return;
        }
        mRunning.mCallback ??= _ => then?.Invoke();
        mRunning.GoOn();
    }

    /// <summary>Forgets the change of a user who signs out; its note stays on the device.</summary>
    public static void Reset() => mRunning = null;

    /// <summary>Coins, an item of a store that is bought with gems and used up at once, and units of entries.</summary>
    public sealed record Price(int Coins = 0, int GemItem = 0, int Store = 0)
    {
        public IReadOnlyList<UsedUnits> UsedUp { get; init; } = [];
    }
}

/// <summary>Units of an entry.</summary>
public sealed record UsedUnits(UserItemData Entry, int Quantity);
