namespace Engine;

/// <summary>All canvases and cameras: lays out what has changed and fills the frame in the order of drawing.</summary>
internal sealed partial class CanvasSet
{
    /// <summary>Elements have come, gone or changed places below a place (none: at the root).</summary>
    public void MarkTreeChanged(Transform? below)
    {
    }

    /// <summary>Works out the layout of everything that asked for it.</summary>
    public void Layout()
    {
    }

    public void Draw(DrawFrame frame, ComponentRoster components)
    {
    }
}
