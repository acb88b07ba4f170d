using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>A screen whose back button leaves the figure's scenes.</summary>
public class FigureSceneExit : UI
{
    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            FigureSceneSwitcher.GoBack();
        }
    }
}
