namespace Brindlemoor.Characters;

/// <summary>Tells the player that something paid was not carried out.</summary>
public static class UpgradeFailure
{
    private static readonly LocaleString Title = new("That did not work");
    private static readonly LocaleString LaterTitle = new("It takes a little longer");
    private static readonly LocaleString Failed = new("Nothing was changed, and nothing is lost. Please try again.");
    private static readonly LocaleString Pending = new("The game's server isn't answering at the moment. What you have begun will be finished as soon as it does.");
    private static readonly LocaleString Busy = new("Something that you began before still has to be finished. Please try again in a moment.");
    private static readonly LocaleString Undone = new("What you had begun could not be finished. Nothing was changed, and nothing is lost.");

    /// <summary>Tells that what had to wait for the services was refused in the end.</summary>
    public static void TellUndone() => GameUtilities.ShowMessage(Undone.GetLocalizedString(), Title.GetLocalizedString());

    /// <summary>True when it is still open: without an answer nobody knows how far it went.</summary>
    public static bool Tell()
    {
        // Whoever comes second wakes the first one up.
        bool isPending = PaidChange.pIsWaiting;
        LocaleString text = isPending ? Pending : ItemManager.pIsUpgrading ? Busy : Failed;
        GameUtilities.ShowFailure(text.GetLocalizedString(), (isPending ? LaterTitle : Title).GetLocalizedString());
        return isPending;
    }
}
