/*
 * Stores lines and labels with a lifetime and draws them as seen by the camera that ViewCamera
 * picks; a box becomes twelve lines. Draw turns the lines into quads within that camera's pass,
 * while DrawLabels writes the text through DebugGui. Each of the two first drops the expired
 * entries of its own list.
 */
namespace Engine;

/// <summary>
/// Lines, boxes and labels in the world for developers. They last one frame or some seconds, and can only be added while <see
/// cref="IsShown"/> is set.
/// </summary>
public sealed class DebugLines
{
    /// <summary>Width in canvas units, whatever the distance of the line.</summary>
    private const float Width = 4f;

    /// <summary>
    /// Two triangles over the vertices that Draw writes: 0 and 1 are the sides of the line's start,
    /// 2 and 3 those of its end.
    /// </summary>
    private static readonly int[] Quad = [0, 1, 3, 0, 3, 2];

    private readonly List<Line> lines = [];
    private readonly List<Label> labels = [];

    private readonly record struct Line(Vector3 From, Vector3 To, Color Color, Lifetime Lifetime);

    private readonly record struct Label(Vector3 Position, string Text, Color Color, Lifetime Lifetime);

    /// <summary>The frame in which something was added, and the time until which it stays.</summary>
    private readonly record struct Lifetime(int Frame, float EndTime)
    {
        /// <summary>
        /// With 0 seconds the end time has come at once, so only the frame number keeps the entry
        /// for the rest of its frame.
        /// </summary>
        public bool IsExpired => Frame < Runtime.Current.Time.FrameNumber && EndTime <= Runtime.Current.Time.Now;
    }

    /// <summary>
    /// Only gates adding: entries that are already stored are still drawn until they expire.
    /// </summary>
    public bool IsShown { get; set; }

    public void AddLine(Vector3 from, Vector3 to, Color color, float seconds = 0f)
    {
        if (IsShown)
        {
            lines.Add(new Line(from, to, color, CreateLifetime(seconds)));
        }
    }

    /// <summary>Adds the edges of an axis-aligned box.</summary>
    public void AddBox(Vector3 center, Vector3 size, Color color, float seconds = 0f)
    {
        for (int axis = 0; axis < 3 && IsShown; axis++)
        {
            for (int edge = 0; edge < 4; edge++)
            {
                Vector3 from = center - (size / 2f);
                // The low bit of the edge picks the side along the next axis, the high bit that
                // along the one after. For axis 1 and edge 2, the line starts at the minimum
                // corner shifted by size.X and runs along Y.
                from[(axis + 1) % 3] += edge % 2 * size[(axis + 1) % 3];
                from[(axis + 2) % 3] += edge / 2 * size[(axis + 2) % 3];
                Vector3 to = from;
                to[axis] += size[axis];
                AddLine(from, to, color, seconds);
            }
        }
    }

    public void AddLabel(Vector3 position, string text, Color color, float seconds = 0f)
    {
        if (IsShown)
        {
            labels.Add(new Label(position, text, color, CreateLifetime(seconds)));
        }
    }

    /// <summary>Draws the lines if this is the camera that the player looks through.</summary>
    internal void Draw(Camera camera, DrawPass pass)
    {
        if (lines.Count == 0 || !ReferenceEquals(camera, ViewCamera))
        {
            return;
        }
        lines.RemoveAll(static line => line.Lifetime.IsExpired);
        Vector3 eye = camera.Transform.Position;
        Vector3 forward = camera.Transform.Forward;
        foreach (Line line in lines)
        {
            Vector3 across = Vector3.Cross(line.To - line.From, camera.IsOrthographic ? forward : line.From - eye);
            // A line that has no length or points at the eye gives a zero vector, which can't be
            // normalized; its quad collapses to nothing instead.
            across = across.LengthSquared() > 1e-12f ? Vector3.Normalize(across) * (Width / 2f) : Vector3.Zero;
            Span<Vertex> vertices = pass.Reserve(4, Quad, null, BlendMode.Normal, null);
            for (int i = 0; i < 4; i++)
            {
                Vector3 end = i < 2 ? line.From : line.To;
                // Converts canvas to world units at each end's own distance, so that a receding
                // line keeps its width on the screen: at 4 canvas units per world unit, 2 becomes
                // 0.5.
                Vector3 offset = across / camera.GetMagnification(Vector3.Dot(end - eye, forward));
                vertices[i] = new Vertex(i % 2 == 0 ? end - offset : end + offset, default, line.Color.ToRgba32());
            }
        }
    }

    /// <summary>Draws the labels over the finished frame.</summary>
    internal void DrawLabels()
    {
        if (labels.Count == 0 || ViewCamera is not { } camera)
        {
            return;
        }
        labels.RemoveAll(static label => label.Lifetime.IsExpired);
        Vector2 scale = DebugGui.Size / Runtime.Current.Screen.Size;
        Color previousColor = DebugGui.Color;
        foreach (Label label in labels)
        {
            Vector3 screenPoint = camera.WorldToScreen(label.Position);
            // A perspective camera would show points behind it mirrored; an orthographic one
            // really shows them.
            if (screenPoint.Z > 0f || camera.IsOrthographic)
            {
                DebugGui.Color = label.Color;
                float width = (label.Text.Length + 2) * DebugGui.RowHeight * 0.4f;
                // Canvas units count up from the bottom, the rows of the GUI down from the top,
                // hence the subtraction.
                DebugGui.Label(new Rect(screenPoint.X * scale.X, DebugGui.Size.Y - (screenPoint.Y * scale.Y), width, DebugGui.RowHeight), label.Text);
            }
        }
        DebugGui.Color = previousColor;
    }

    /// <summary>
    /// Both candidates draw to the screen, so a camera with a target texture gets no lines.
    /// </summary>
    private static Camera? ViewCamera => Runtime.Current.Cameras.MainPerspective ?? Runtime.Current.Cameras.Main;

    private static Lifetime CreateLifetime(float seconds) => new(Runtime.Current.Time.FrameNumber, Runtime.Current.Time.Now + seconds);
}
