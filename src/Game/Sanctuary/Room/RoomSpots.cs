using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>Lets things in the dressing room be tapped though a screen lies over them: the door to the valley, and the wall of portraits.</summary>
public class RoomSpots : UI
{
    public string _Scene = "Sanctuary";
    public UIWidget _Door;
    public Transform _DoorPlace;
    public UIWidget _Wall;
    public Transform _WallPlace;
    public PortraitGallery _Gallery;

    protected override void OnFrame()
    {
        base.OnFrame();
        Camera? view = Camera.Main;
        if (view != null)
        {
            Follow(view, _Door, _DoorPlace);
            Follow(view, _Wall, _WallPlace);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _Door)
        {
            FigureWays.GoTo(_Scene);
        }
        else if (widget == _Wall)
        {
            _Gallery.Owner.IsActive = true;
        }
    }

    private static void Follow(Camera view, UIWidget spot, Transform place)
    {
        Vector3 seen = view.WorldToScreen(place.Position);
        ((ElementRect)spot.Transform).AnchoredPosition = new Vector2(seen.X, seen.Y);
    }
}
