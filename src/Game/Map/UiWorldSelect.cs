using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>A choice of worlds, with one world so far.</summary>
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
