namespace Engine;

internal sealed partial class CanvasSet
{
    /// <summary>Makes canvases at the top of their hierarchies cover the screen, and updates all layouts that have changed.</summary>
    public void Layout()
    {
        if (isOrderStale)
        {
            UpdateLayers();
        }
        foreach (Canvas canvas in canvases)
        {
            if (canvas.CoversScreen)
            {
                Cover((ElementRect)canvas.Transform);
            }
        }
        Runtime.Current.Layouts.Update();
    }

    /// <summary>Makes an element cover the screen, with its lower left corner at the world's origin.</summary>
    public static void Cover(ElementRect element)
    {
        Vector2 screen = Runtime.Current.Screen.Size;
        element.AnchorMin = Vector2.Zero;
        element.AnchorMax = Vector2.Zero;
        element.SizeDelta = screen;
        element.LocalRotation = Quaternion.Identity;
        element.LocalScale = Vector3.One;
        var position = new Vector3(screen * element.Pivot, 0f);
        if (element.Position != position)
        {
            element.Position = position;
        }
    }
}
