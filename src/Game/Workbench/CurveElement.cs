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
        Vector2 before = At(0f);
        for (int i = 1; i <= SEGMENTS; i++)
        {
            Vector2 here = At(i / (float)SEGMENTS);
            AddLine(mesh, before, here);
            before = here;
        }

        Vector2 At(float time) => area.Min + (new Vector2(time, curve(0f, 1f, time)) * area.Size);
    }

    private void AddLine(GraphicMesh mesh, Vector2 from, Vector2 to)
    {
        Vector2 along = Vector2.Normalize(to - from) * (_Thickness / 2f);
        var across = new Vector2(-along.Y, along.X);
        mesh.AddQuad(from - along - across, from - along + across, to + along + across, to + along - across, default, Color.ToRgba32());
    }
}
