namespace Brindlemoor.Creatures;

/// <summary>Messages for the player when an action with a friend has failed.</summary>
internal static class FriendErrorMessages
{
    private static readonly LocaleString FailedTitle = new("Lost in the post");
    private static readonly LocaleString FailedText = new("That didn't arrive. Please try again in a moment.");

    /// <summary>Tells the player that the server didn't carry out the request or didn't respond.</summary>
    public static void ShowRequestFailed() => GameUtilities.ShowMessage(FailedText.GetLocalizedString(), FailedTitle.GetLocalizedString());

    /// <summary>Tells the player whose friends list is full, if that is the result.</summary>
    public static void ShowIfListFull(BuddyActionResultType result)
    {
        GameData texts = GameData.pInstance!;
        if (result == BuddyActionResultType.BuddyListFull)
        {
            GameUtilities.ShowMessage(texts._FriendsListFullTxt.GetLocalizedString(), texts._FriendsListFullTitleTxt.GetLocalizedString());
        }
        else if (result == BuddyActionResultType.FriendBuddyListFull)
        {
            GameUtilities.ShowMessage(texts._FriendFriendsListFullTxt.GetLocalizedString(), texts._FriendFriendsListFullTitleTxt.GetLocalizedString());
        }
    }
}
