using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>A screen whose back button leads out of the figure's scenes.</summary>
public class SceneDoor : UI
{
    /// <summary>Where it leads if the player came from there; else it leads into the forest.</summary>
    public string _Scene = "";

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            FigureWays.GoBack(_Scene);
        }
    }
}
