namespace Brindlemoor.Creatures;

/// <summary>What players read when nothing came of what they wanted with a friend.</summary>
internal static class FriendAnswers
{
    private static readonly LocaleString LostTitle = new("Lost in the post");
    private static readonly LocaleString LostText = new("That did not arrive. Please try again in a moment.");

    /// <summary>The services did not do it, or did not answer.</summary>
    public static void TellLost() => GameUtilities.ShowMessage(LostText.GetLocalizedString(), LostTitle.GetLocalizedString());

    /// <summary>Tells whose list is full, if that is what came of a request.</summary>
    public static void TellFullList(BuddyActionResultType result)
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
