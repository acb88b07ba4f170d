using System.Xml.Serialization;

namespace Veltrix.Friends;

// Actions of the player.
public partial class BuddyList
{
    /// <summary>Called with the result of an action. There is only one: a new action replaces the callback of an unfinished one.</summary>
    [XmlIgnore]
    public BuddyListEventHandler? pEventDelegate { get; set; }

    public void AddBuddy(string userID, string displayName, BuddyListEventHandler? callback)
    {
        pEventDelegate = callback;
        BuddyService.AddBuddy(userID, LimitToSession(ServiceEventHandler), displayName);
    }

    public void AddBuddyByFriendCode(string code, BuddyListEventHandler? callback)
    {
        pEventDelegate = callback;
        BuddyService.AddBuddyByFriendCode(code, LimitToSession(ServiceEventHandler), code);
    }

    /// <summary>Adds players who don't have to agree.</summary>
    public void AddOneWayBuddy(Guid[] userIDs, BuddyListEventHandler? callback)
    {
        pEventDelegate = callback;
        BuddyService.AddOneWayBuddy(userIDs, LimitToSession(ServiceEventHandler), userIDs);
    }

    public void ApproveBuddy(string userID, BuddyListEventHandler? callback, bool addFromFriendCode)
    {
        pEventDelegate = callback;
        BuddyService.ApproveBuddy(userID, LimitToSession(ServiceEventHandler), new BuddyData { _UserID = userID, _AddFromBFFCode = addFromFriendCode });
    }

    /// <summary>Ends a friendship, refuses a friend request, or withdraws one.</summary>
    public void RemoveBuddy(string userID, BuddyListEventHandler? callback)
    {
        pEventDelegate = callback;
        BuddyService.RemoveBuddy(userID, LimitToSession(ServiceEventHandler), userID);
    }

    public void BlockBuddy(string userID, BuddyListEventHandler? callback)
    {
        pEventDelegate = callback;
        BuddyService.BlockBuddy(userID, LimitToSession(ServiceEventHandler), userID);
    }

    /// <summary>Requests a friend's location. The callback is only called if that fails.</summary>
    public void JoinBuddy(string userID, BuddyListEventHandler? callback)
    {
        pEventDelegate = callback;
        BuddyService.GetBuddyLocation(userID, LimitToSession(ServiceEventHandler), userID);
    }

    /// <summary>Invites a friend to join the player. The callback is never called.</summary>
    public void InviteBuddy(string userID, BuddyListEventHandler? callback)
    {
        pEventDelegate = callback;
        BuddyService.InviteBuddy(userID, null, null);
    }
}
