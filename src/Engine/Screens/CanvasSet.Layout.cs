namespace Engine;

internal sealed partial class CanvasSet
{
    /// <summary>Makes canvases at the top of their trees cover the screen, and works out the layout of everything that asked for it.</summary>
    public void Layout()
    {
        if (orderIsStale)
        {
            Refresh();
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

    /// <summary>Lets an element cover the screen, its lower left corner at the world's origin.</summary>
    public static void Cover(ElementRect element)
    {
        Vector2 screen = Runtime.Current.Screen.Size;
        element.AnchorMin = Vector2.Zero;
        element.AnchorMax = Vector2.Zero;
        element.SizeDelta = screen;
        element.LocalRotation = Quaternion.Identity;
        element.LocalScale = Vector3.One;
        var place = new Vector3(screen * element.Pivot, 0f);
        if (element.Position != place)
        {
            element.Position = place;
        }
    }
}
