using System.Globalization;

namespace Veltrix.Friends;

/// <summary>Sorts best friends first, then by name in the order of the user's language. Screens may group the sorted list by status.</summary>
public class BuddyComparer : IComparer<Buddy>
{
    public int Compare(Buddy? x, Buddy? y)
    {
        int best = (y?.BestBuddy ?? false).CompareTo(x?.BestBuddy ?? false);
        return best != 0 ? best : string.Compare(x?.DisplayName, y?.DisplayName, CultureInfo.CurrentCulture, CompareOptions.None);
    }
}

/// <summary>Sorts the newest posts first.</summary>
public class BuddyStatusComparer : IComparer<BuddyStatusMessage>
{
    public int Compare(BuddyStatusMessage? x, BuddyStatusMessage? y) => Nullable.Compare(y?.StatusMessage.CreateTime, x?.StatusMessage.CreateTime);
}
