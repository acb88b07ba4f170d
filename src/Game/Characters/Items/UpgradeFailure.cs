namespace Brindlemoor.Characters;

/// <summary>Tells the player that a paid action was not carried out.</summary>
public static class UpgradeFailure
{
    private static readonly LocaleString Title = new("That didn't work");
    private static readonly LocaleString LaterTitle = new("It takes a little longer");
    private static readonly LocaleString Failed = new("Nothing was changed, and nothing is lost. Please try again.");
    private static readonly LocaleString Pending =
        new("The game's server isn't answering at the moment. What you have begun will be finished as soon as it does.");
    private static readonly LocaleString Busy = new("Something that you began before still has to be finished. Please try again in a moment.");
    private static readonly LocaleString Undone = new("What you had begun couldn't be finished. Nothing was changed, and nothing is lost.");

    /// <summary>Tells the player that a delayed action was finally rejected by the server.</summary>
    public static void ShowUndone() => GameUtilities.ShowMessage(Undone.GetLocalizedString(), Title.GetLocalizedString());

    /// <summary>Tells the player why the action failed. Returns true if the server has not responded, so that the action may still be completed.</summary>
    public static bool Show()
    {
        // If an earlier action was waiting for the server, this attempt has made it retry, so it is no longer waiting.
        bool isPending = PaidChange.pIsWaiting;
        LocaleString text = isPending ? Pending : ItemManager.pIsUpgrading ? Busy : Failed;
        GameUtilities.ShowFailure(text.GetLocalizedString(), (isPending ? LaterTitle : Title).GetLocalizedString());
        return isPending;
    }
}
