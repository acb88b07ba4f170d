using Veltrix.Scenery;

namespace Brindlemoor.Sanctuary;

/// <summary>Takes the player's figure to another of its scenes when clicked. If a range is set, the figure first walks to the signpost.</summary>
public class Signpost : ObjectClickable
{
    public string _Scene = "";

    public override void OnActivate()
    {
        base.OnActivate();
        FigureSceneSwitcher.GoTo(_Scene);
    }

    public override void ProcessMouseUp()
    {
        // The figure receives the click as a message, and walks to the signpost.
        _MessageObject = _Range > 0f ? AvAvatar.pObject : null;
        base.ProcessMouseUp();
    }

    public override bool WithinRange() =>
        _Range <= 0f || AvAvatar.pObject == null || Vector3.Distance(AvAvatar.position, Transform.Position) <= _Range;
}
