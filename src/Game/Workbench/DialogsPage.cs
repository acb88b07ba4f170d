/*
 * Opens generic dialogs whose answers come back as calls to methods of this page, which write the
 * result into one widget. A trade takes two dialogs, the pile opens three at once, and the gear is
 * hidden again by a delayed call.
 */
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Opens modal dialogs on top of each other, and the loading gear above all of them.</summary>
public class DialogsPage : UI
{
    private const string DIALOG = "PfUIGenericDB";
    private const string SMALL_DIALOG = "PfUIGenericDBSm";

    public UIWidget _Answer;
    public UIButton _BtnQuestion;
    public UIButton _BtnPile;
    public UIButton _BtnGear;
    public float _GearSeconds = 2f;

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnQuestion)
        {
            // The handlers are handed over by name together with the owner, so they need no direct
            // caller here and must not be removed as unused.
            GameUtilities.DisplayGenericDB(
                DIALOG, "The fox offers you a feather for an acorn. Do you trade?", "A trade", Owner, null, nameof(OnTrade), nameof(OnRefuse), nameof(OnClose));
        }
        else if (widget == _BtnPile)
        {
            // Only the lowest dialog reports that all are gone; the two above it just report that
            // they were closed.
            GameUtilities.DisplayGenericDB(DIALOG, "This one lies below.", "First", Owner, nameof(OnPileGone));
            GameUtilities.DisplayGenericDB(DIALOG, "This one lies between them.", "Second", Owner, nameof(OnClose));
            GameUtilities.DisplayGenericDB(SMALL_DIALOG, "This one lies on top.", "Third", Owner, nameof(OnClose));
        }
        else if (widget == _BtnGear)
        {
            UICursorManager.ShowExclusiveLoadingGear(true);
            CallLater(nameof(HideGear), _GearSeconds);
        }
    }

    protected override void OnDestroyed()
    {
        // The page may go before the delayed call comes, and the gear would then stay on the
        // screen.
        HideGear();
        base.OnDestroyed();
    }

    /// <summary>
    /// Agreeing changes nothing yet: only OnSure completes the trade, and refusing in either dialog
    /// ends in OnRefuse.
    /// </summary>
    private void OnTrade() =>
        GameUtilities.DisplayGenericDB(SMALL_DIALOG, "Are you sure? It is a very good acorn.", null, Owner, null, nameof(OnSure), nameof(OnRefuse));

    private void OnSure() => _Answer.pText = "You have a feather now.";

    private void OnRefuse() => _Answer.pText = "You keep your acorn.";

    private void OnClose() => _Answer.pText = "Closed.";

    private void OnPileGone() => _Answer.pText = "All three are gone.";

    private void HideGear() => UICursorManager.ShowExclusiveLoadingGear(false);
}
