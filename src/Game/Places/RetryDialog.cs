using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>
/// Tells the player that something failed to load, and offers to retry or, where possible, to go back. Requests that fail while the
/// dialog is open join it and get the same choice.
/// </summary>
public static class RetryDialog
{
    /// <summary>The question to ask when a reward could not be claimed.</summary>
    public static readonly LocaleString RewardText = new("Your reward hasn't arrived yet. Shall we ask for it again?");

    /// <summary>The question to ask when the items that the shop sells could not be loaded.</summary>
    public static readonly LocaleString ShopText = new("The shop's things haven't arrived yet. Shall we ask for them again?");

    private const string TEMPLATE = "PfUIGenericDB";
    private const string RETRY = "Retry";
    private const string BACK = "Back";

    private static readonly LocaleString Title = new("Lost in the post");
    private static readonly LocaleString RetryText = new("A part of the game didn't arrive.");
    private static readonly LocaleString ChoiceText = new("A part of the game didn't arrive. Shall we look for it again?");
    private static readonly LocaleString RetryLabel = new("Try again");
    private static readonly LocaleString BackLabel = new("Go back");
    private static readonly List<(Action Retry, Action? GoBack)> Waiting = [];

    private static UIGenericDB? mDialog;

    /// <summary>Whether the dialog is open. It becomes the exclusive screen only in the next frame.</summary>
    public static bool pIsOpen => mDialog != null;

    /// <summary>Does nothing. Passed as the callback for going back, it lets the player close the dialog without retrying.</summary>
    public static void JustClose()
    {
    }

    /// <summary>Opens the dialog. If <paramref name="goBack"/> is null, the player can only retry.</summary>
    /// <param name="question">Replaces the general text, as long as only one request has failed.</param>
    public static void Ask(Action retry, Action? goBack, LocaleString? question = null)
    {
        if (mDialog == null)
        {
            Waiting.Clear();
            mDialog = GameUtilities.DisplayGenericDB(TEMPLATE, "", Title.GetLocalizedString(), null, RETRY, RETRY, BACK);
            if (mDialog == null)
            {
                goBack?.Invoke();
                return;
            }
            mDialog.OnMessageReceived += HandleChoice;
            mDialog._BtnYes!.pText = mDialog._BtnOK!.pText = RetryLabel.GetLocalizedString();
            mDialog._BtnNo!.pText = BackLabel.GetLocalizedString();
        }
        Waiting.Add((retry, goBack));
        bool canGoBack = Waiting.TrueForAll(entry => entry.GoBack is not null);
        LocaleString text = Waiting.Count == 1 && question is not null ? question : canGoBack ? ChoiceText : RetryText;
        mDialog.SetText(text.GetLocalizedString(), interactive: false);
        mDialog.SetButtonVisibility(yes: canGoBack, no: canGoBack, ok: !canGoBack, close: false);
    }

    private static void HandleChoice(string message)
    {
        (Action Retry, Action? GoBack)[] requests = [.. Waiting];
        Waiting.Clear();
        // Cleared first, so that a request that fails again at once opens a new dialog.
        mDialog = null;
        foreach ((Action retry, Action? goBack) in requests)
        {
            (message == BACK ? goBack! : retry)();
        }
    }
}
