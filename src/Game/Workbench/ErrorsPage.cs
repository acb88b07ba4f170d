/*
 * A click picks a pair of error types and starts a routine that raises them with a pause between.
 * Whether the second call returned a dialog decides the text in the answer widget.
 */
using Veltrix.Ui;
using ErrorType = Veltrix.Ui.UIErrorHandler.ErrorMessageType;

namespace Brindlemoor.Workbench;

/// <summary>Raises two errors, one after the other, to see which of them the player is shown.</summary>
public class ErrorsPage : UI
{
    public UIWidget _Answer;
    public UIButton _BtnWorse;
    public UIButton _BtnLighter;
    public UIButton _BtnSame;

    /// <summary>Seconds between the two errors.</summary>
    public float _SecondsBetweenErrors = 1.5f;

    /// <summary>
    /// The pair of equal errors is the fallback: it belongs to each widget that is neither
    /// _BtnWorse nor _BtnLighter.
    /// </summary>
    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        (ErrorType first, ErrorType second) = widget == _BtnWorse ? (ErrorType.PREFETCH_ERROR, ErrorType.CRITICAL_ERROR)
            : widget == _BtnLighter ? (ErrorType.CRITICAL_ERROR, ErrorType.PREFETCH_ERROR)
            : (ErrorType.CONNECTION_UNAVAILABLE, ErrorType.CONNECTION_UNAVAILABLE);
        StartRoutine(ShowErrors(first, second));
    }

    private IEnumerator ShowErrors(ErrorType first, ErrorType second)
    {
        // The result is dropped, because the answer is about the second error.
        Show(first);
        yield return Wait.Seconds(_SecondsBetweenErrors);
        _Answer.pText = Show(second) ? "The second error took the place of the first." : "The second error was not shown.";
    }

    private static bool Show(ErrorType error)
    {
        // Null means that no dialog came up, so there is nothing to set up and the caller gets
        // false.
        UIErrorHandler? dialog = UIErrorHandler.ShowErrorUI(error);
        if (dialog == null)
        {
            return false;
        }
        dialog._DestroyOnClick = true;
        dialog.pOnUIErrorActionEventHandler = static () => { };
        return true;
    }
}
