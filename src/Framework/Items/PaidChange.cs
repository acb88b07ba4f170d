using System.Linq;

namespace Veltrix.Items;

/// <summary>
/// Changes an entry's attributes, pays the price and uses up items. This takes several calls, which all have to succeed: the device
/// stores those that are not answered yet, and continues after a restart or a lost connection. Only one change runs at a time.
/// </summary>
public sealed partial class PaidChange
{
    private static PaidChange? mRunning;

    private readonly string mUser = UserInfo.pInstance?.UserID ?? "";
    private readonly StoredChange mStoredChange;
    private Action<bool>? mCallback;

    /// <summary>Whether the caller has been told that the change is delayed.</summary>
    private bool mIsDelayed;

    private PaidChange(StoredChange storedChange, Action<bool>? callback) => (mStoredChange, mCallback) = (storedChange, callback);

    /// <summary>Raised with its note when a change that has one is made, also if it was delayed or continued after a restart.</summary>
    public static event Action<string>? OnMade;

    /// <summary>Raised when a delayed change ends, with whether it was made.</summary>
    public static event Action<bool>? OnDelayedEnd;

    /// <summary>Whether there is an unfinished change, also if it waits for the server.</summary>
    public static bool pIsRunning => mRunning is not null;

    /// <summary>Whether the change is paused because the server didn't respond.</summary>
    public static bool pIsWaiting => mRunning is { mIsWaiting: true };

    /// <summary>
    /// Begins a change. The callback receives once whether it was made. If it was not, nothing was paid, except when the server
    /// didn't respond: then the change continues later.
    /// </summary>
    /// <param name="note">Passed to <see cref="OnMade"/>; empty if nothing else depends on the change.</param>
    public static void Begin(UserItemData entry, Dictionary<string, string> attributes, Price price, Action<bool> callback, string note = "")
    {
        if (mRunning is not null)
        {
            mRunning.ContinueIfWaiting();
            callback(false);
            return;
        }
        var change = new PaidChange(new StoredChange { Attributes = attributes, Coins = price.Coins, GemItem = price.GemItem, Note = note }, callback);
        mRunning = change;
        // Saves first, because the server has to know all entries, and new ones get their ids this way.
        CommonInventoryData inventory = CommonInventoryData.pInstance;
        inventory.Save((success, _, _) =>
            change.Start(entry, price, success && inventory.Contains(entry, 1) && price.UsedUp.All(used => inventory.Contains(used.Entry, used.Quantity))));
    }

    /// <summary>
    /// Continues a change that a restart or a lost connection has interrupted. Called every few seconds (<see cref="DataLifecycle.Resume"/>).
    /// </summary>
    /// <param name="then">
    /// Called when the change has ended or is paused again, at once if there is none; not called while the original caller still
    /// waits for the result.
    /// </param>
    public static void Resume(Action? then = null)
    {
        if (CommonInventoryData.pIsReady)
        {
            CommonInventoryData.pInstance.SendUnsent();
        }
        if (mRunning is null && StoredChange.Read(UserInfo.pInstance?.UserID ?? "") is { } storedChange)
        {
            mRunning = new PaidChange(storedChange, null) { mIsWaiting = true, mIsDelayed = true };
        }
        if (mRunning is null)
        {
            then?.Invoke();
            return;
        }
        mRunning.mCallback ??= _ => then?.Invoke();
        mRunning.ContinueIfWaiting();
    }

    /// <summary>Drops the change of a user who logs out; it stays stored on the device.</summary>
    public static void Reset() => mRunning = null;

    /// <summary>The price of a change: coins, a store item that is bought with gems and used up at once, and units of entries.</summary>
    public sealed record Price(int Coins = 0, int GemItem = 0, int Store = 0)
    {
        public IReadOnlyList<UsedUnits> UsedUp { get; init; } = [];
    }
}

/// <summary>A number of units of an entry.</summary>
public sealed record UsedUnits(UserItemData Entry, int Quantity);
