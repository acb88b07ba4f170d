using System.Xml.Serialization;

namespace Veltrix.Friends;

// What the player does.
public partial class BuddyList
{
    /// <summary>Told how an action ended. There is one place for it: a newer action takes it from one that is not answered yet.</summary>
    [XmlIgnore]
    public BuddyListEventHandler? pEventDelegate { get; set; }

    public void AddBuddy(string userID, string displayName, BuddyListEventHandler? callback)
    {
        pEventDelegate = callback;
        BuddyService.AddBuddy(userID, Answer(ServiceEventHandler), displayName);
    }

    public void AddBuddyByFriendCode(string code, BuddyListEventHandler? callback)
    {
        pEventDelegate = callback;
        BuddyService.AddBuddyByFriendCode(code, Answer(ServiceEventHandler), code);
    }

    /// <summary>Adds players who need not agree.</summary>
    public void AddOneWayBuddy(Guid[] userIDs, BuddyListEventHandler? callback)
    {
        pEventDelegate = callback;
        BuddyService.AddOneWayBuddy(userIDs, Answer(ServiceEventHandler), userIDs);
    }

    public void ApproveBuddy(string userID, BuddyListEventHandler? callback, bool addFromFriendCode)
    {
        pEventDelegate = callback;
        BuddyService.ApproveBuddy(userID, Answer(ServiceEventHandler), new BuddyData { _UserID = userID, _AddFromBFFCode = addFromFriendCode });
    }

    /// <summary>Ends a friendship, refuses a request, or takes one back.</summary>
    public void RemoveBuddy(string userID, BuddyListEventHandler? callback)
    {
        pEventDelegate = callback;
        BuddyService.RemoveBuddy(userID, Answer(ServiceEventHandler), userID);
    }

    public void BlockBuddy(string userID, BuddyListEventHandler? callback)
    {
        pEventDelegate = callback;
        BuddyService.BlockBuddy(userID, Answer(ServiceEventHandler), userID);
    }

    /// <summary>Asks where a friend is. The callback hears only when the friend can't be joined.</summary>
    public void JoinBuddy(string userID, BuddyListEventHandler? callback)
    {
        pEventDelegate = callback;
        BuddyService.GetBuddyLocation(userID, Answer(ServiceEventHandler), userID);
    }

    /// <summary>Asks a friend to come; nobody hears how that ended.</summary>
    public void InviteBuddy(string userID, BuddyListEventHandler? callback)
    {
        pEventDelegate = callback;
        BuddyService.InviteBuddy(userID, null, null);
    }
}
