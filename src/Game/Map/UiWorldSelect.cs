using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>Lets the player choose a world; there is only one so far.</summary>
public class UiWorldSelect : UI
{
    private UIButton? mBrakkelIslandButton;

    protected override void OnStarted()
    {
        base.OnStarted();
        mBrakkelIslandButton = FindWidget("BrakkelIslandButton") as UIButton;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == mBrakkelIslandButton)
        {
            EngineLog.Info("brakkel island selected");
        }
    }
}
