using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>
/// Tells the player that something could not be fetched, and offers another try or, where there is one, a way back. What
/// fails while the question stands joins it, and hears the same answer.
/// </summary>
public static class RetryDialog
{
    /// <summary>For a reward that the player wants to fetch.</summary>
    public static readonly LocaleString RewardText = new("Your reward has not arrived yet. Shall we ask for it again?");

    private const string TEMPLATE = "PfUIGenericDB";
    private const string RETRY = "Retry";
    private const string BACK = "Back";

    private static readonly LocaleString Title = new("Lost in the post");
    private static readonly LocaleString RetryText = new("A part of the game did not arrive.");
    private static readonly LocaleString ChoiceText = new("A part of the game did not arrive. Shall we look for it again?");
    private static readonly LocaleString RetryLabel = new("Try again");
    private static readonly LocaleString BackLabel = new("Go back");
    private static readonly List<(Action Retry, Action? GoBack)> Waiting = [];

    private static UIGenericDB? mDialog;

    /// <summary>Asks; without a way back the player can only try again.</summary>
    /// <param name="question">Tells what is missing, when it is not just a part of the game.</param>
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
            mDialog.OnMessageReceived += Answer;
            mDialog._BtnYes!.pText = mDialog._BtnOK!.pText = RetryLabel.GetLocalizedString();
            mDialog._BtnNo!.pText = BackLabel.GetLocalizedString();
        }
        Waiting.Add((retry, goBack));
        bool hasWayBack = Waiting.TrueForAll(entry => entry.GoBack is not null);
        LocaleString text = Waiting.Count == 1 && question is not null ? question : hasWayBack ? ChoiceText : RetryText;
        mDialog.SetText(text.GetLocalizedString(), interactive: false);
        mDialog.SetButtonVisibility(yes: hasWayBack, no: hasWayBack, ok: !hasWayBack, close: false);
    }

    private static void Answer(string message)
    {
        (Action Retry, Action? GoBack)[] waiting = [.. Waiting];
        Waiting.Clear();
        // What fails again at once asks anew.
        mDialog = null;
        foreach ((Action retry, Action? goBack) in waiting)
        {
            (message == BACK ? goBack! : retry)();
        }
    }
}
