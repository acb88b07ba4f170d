using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Draws every easing curve, with a dot that moves along it.</summary>
public class CurvesPage : UI
{
    public UIMenu _Curves;

    /// <summary>Seconds that a dot needs for its curve.</summary>
    public float _Seconds = 2f;

    protected override void OnInitialize()
    {
        base.OnInitialize();
        foreach (EaseType ease in Enum.GetValues<EaseType>())
        {
            UIWidget cell = _Curves.AddWidget(ease.ToString())!;
            cell.pText = ease.ToString().Replace("Ease", "", StringComparison.Ordinal);
            CurveElement curve = cell.GetBelow<CurveElement>()!;
            curve.pEase = ease;
            AnimateDot(curve, ease);
        }
    }

    /// <summary>Moves the runner to the right at a constant speed, and the dot on it upwards along the curve.</summary>
    private void AnimateDot(CurveElement curve, EaseType ease)
    {
        Transform runner = curve.Transform.ChildAt(0);
        Rect area = curve.Element.LocalRect;
        Tween.MoveLocalTo(
            runner.Owner, new Vector2(area.Min.X, area.Min.Y), new Vector2(area.Max.X, area.Min.Y), new TweenParam(_Seconds, 0f, -1, false, EaseType.Linear));
        Tween.MoveLocalTo(runner.ChildAt(0).Owner, Vector2.Zero, new Vector2(0f, area.Height), new TweenParam(_Seconds, 0f, -1, false, ease));
    }
}
