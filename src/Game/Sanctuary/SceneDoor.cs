using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>A screen whose back button leads into another scene.</summary>
public class SceneDoor : UI
{
    public string _Scene = "";

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            ResourceManager.LoadLevel(_Scene);
        }
    }
}
