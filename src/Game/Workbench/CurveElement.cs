/*
 * Samples the chosen easing function at even steps and joins the points with thick lines, one quad
 * for each. Setting the ease marks the graphic as changed, so that its mesh is built anew.
 */
using Veltrix.Tweening;

namespace Brindlemoor.Workbench;

/// <summary>Draws an easing curve: time to the right, value upwards.</summary>
public class CurveElement : Graphic
{
    private const int SEGMENTS = 48;

    private EaseType mEase;

    public EaseType pEase
    {
        get => mEase;
        set
        {
            mEase = value;
            MarkChanged();
        }
    }

    public float _Thickness = 5f;

    protected override void BuildMesh(GraphicMesh mesh)
    {
        CustomCurve curve = Tween.GetCustomCurve(mEase);
        Rect area = Element.LocalRect;
        Vector2 previous = GetPoint(0f);
        for (int i = 1; i <= SEGMENTS; i++)
        {
            Vector2 point = GetPoint(i / (float)SEGMENTS);
            AddLine(mesh, previous, point);
            previous = point;
        }

        // Values below 0 or above 1 aren't cut off, so such a curve leaves the area.
        Vector2 GetPoint(float time) => area.Min + (new Vector2(time, curve(0f, 1f, time)) * area.Size);
    }

    private void AddLine(GraphicMesh mesh, Vector2 start, Vector2 end)
    {
        // Both ends are lengthened by half the thickness, so neighbouring pieces overlap at bends.
        // From (0, 0) to (10, 0) with thickness 4, the quad spans (-2, -2) to (12, 2).
        Vector2 along = Vector2.Normalize(end - start) * (_Thickness / 2f);
        var across = new Vector2(-along.Y, along.X);
        mesh.AddQuad(start - along - across, start - along + across, end + along + across, end + along - across, default, Color.ToRgba32());
    }
}
