using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>Tells the player that something paid was not carried out.</summary>
public static class UpgradeFailure
{
    private static readonly LocaleString Title = new("That did not work");
    private static readonly LocaleString Failed = new("Nothing was changed, and nothing was paid. Please try again.");
    private static readonly LocaleString Pending = new("The connection was lost. What you have begun will be finished as soon as it is back.");

    /// <summary>True when it is still open: without a connection nobody knows how far it went.</summary>
    public static bool Tell()
    {
        bool isPending = ItemManager.pIsUpgrading;
        if (UIErrorHandler.pInstance != null)
        {
            // The player has been told of the lost connection already.
            return isPending;
        }
        GameUtilities.ShowMessage((isPending ? Pending : Failed).GetLocalizedString(), Title.GetLocalizedString());
        return isPending;
    }
}
