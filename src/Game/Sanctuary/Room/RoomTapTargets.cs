/*
 * Keeps two widgets over two places in the room by projecting those places through the main camera
 * in every frame, so they stay aligned when the camera moves. Tapping the door widget switches the
 * scene, and tapping the wall widget activates the gallery, which then fills itself.
 */
using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>Makes things in the dressing room tappable although a screen covers them: the door to the valley, and the wall of portraits.</summary>
public class RoomTapTargets : UI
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
        Camera? camera = Camera.Main;
        // Without a main camera, the widgets keep their last positions.
        if (camera != null)
        {
            PlaceOnTarget(camera, _Door, _DoorPlace);
            PlaceOnTarget(camera, _Wall, _WallPlace);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _Door)
        {
            FigureSceneSwitcher.GoTo(_Scene);
        }
        else if (widget == _Wall)
        {
            _Gallery.Owner.IsActive = true;
        }
    }

    private static void PlaceOnTarget(Camera camera, UIWidget spot, Transform target)
    {
        // X and Y are used unscaled as the anchored position, and the depth is dropped.
        Vector3 screenPosition = camera.WorldToScreen(target.Position);
        ((ElementRect)spot.Transform).AnchoredPosition = new Vector2(screenPosition.X, screenPosition.Y);
    }
}
