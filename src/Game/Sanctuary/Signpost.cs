using Veltrix.Scenery;

namespace Brindlemoor.Sanctuary;

/// <summary>Leads the player's figure into another of its scenes.</summary>
public class Signpost : ObjectClickable
{
    public string _Scene = "";

    public override void OnActivate()
    {
        base.OnActivate();
        FigureWays.GoTo(_Scene);
    }
}
