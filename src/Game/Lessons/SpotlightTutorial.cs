using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>
/// A lesson that darkens the screens but for its target: a copy of that lies on the overlay, and the hand comes to tap it.
/// Nothing is locked by that.
/// </summary>
public abstract class SpotlightTutorial<T> : FeatureTutorial<T> where T : SpotlightTutorial<T>
{
    public float _PointerTweenDuration = 2f;

    /// <summary>Darkens everything but the copy.</summary>
    public UIWidget? _Shade;

    /// <summary>How far from the middle the finger taps, as a share of the height.</summary>
    private const float TIP = 0.2f;

    private WidgetMirror? mTargetClone;
    private Vector2 mPointerStart;
    private float mPointerTime;

    protected override void PrepareStep(string step) => Darken();

    protected override void ShowHand(UIWidget? shown)
    {
        if (shown != null)
        {
            Light(shown);
        }
        else
        {
            Darken();
        }
    }

    private void Light(UIWidget target)
    {
        ElementRect hand = _Pointer.pRectTransform;
        if (mTargetClone is null || mTargetClone.pOriginal != target)
        {
            Darken();
            LieAbove(target);
            mTargetClone = new WidgetMirror(target, pOverlay);
            Rect overlay = pOverlay.pRectTransform.LocalRect;
            mPointerStart = new Vector2((overlay.Width / 2f) + hand.Size.X, overlay.Y);
            UIBase.SetVisible(_Shade, visible: true);
            _Pointer.pVisible = true;
            hand.SiblingIndex = int.MaxValue;
        }
        mTargetClone.Follow();
        mPointerTime += Runtime.Current.Time.Delta;
        float way = _PointerTweenDuration > 0f ? Math.Min(1f, mPointerTime / _PointerTweenDuration) : 1f;
        hand.AnchoredPosition = Vector2.Lerp(mPointerStart, PlaceHand(mTargetClone.pMiddle, mTargetClone.pSize.Y), EaseCurve.EaseInOutQuad(0f, 1f, way));
        // What is only explained can't be used yet.
        Tap(way >= 1f && pStep is { pIsInteractive: true });
    }

    /// <summary>Where the hand taps: its finger points at the lower half from below, or at the upper half from above where there is no room.</summary>
    private Vector2 PlaceHand(Vector2 middle, float height)
    {
        float length = _Pointer.pSize.Y;
        float way = Math.Min(height * TIP, length * TIP) + (length / 2f);
        bool isBelow = middle.Y - way - (length / 2f) >= pOverlay.pRectTransform.LocalRect.Y;
        _Pointer.pLocalScale = new Vector3(1f, isBelow ? 1f : -1f, 1f);
        return middle + new Vector2(0f, isBelow ? -way : way);
    }

    private void Darken()
    {
        mTargetClone?.Remove();
        mTargetClone = null;
        mPointerTime = 0f;
        Tap(false);
        _Pointer.pVisible = false;
        UIBase.SetVisible(_Shade, visible: false);
    }
}
