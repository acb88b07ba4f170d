using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>
/// A tutorial that darkens everything except its target: a copy of the target is shown on the overlay, and the hand moves there to
/// tap it. The shade doesn't block any input.
/// </summary>
public abstract class SpotlightTutorial<T> : FeatureTutorial<T> where T : SpotlightTutorial<T>
{
    public float _PointerTweenDuration = 2f;

    /// <summary>Darkens everything except the copy of the target.</summary>
    public UIWidget? _Shade;

    /// <summary>Distance of the fingertip from the target's centre, as a fraction of the height of the target or the hand, whichever is smaller.</summary>
    private const float FINGERTIP_OFFSET = 0.2f;

    private WidgetMirror? mTargetClone;
    private Vector2 mPointerStart;
    private float mPointerTime;

    protected override void PrepareStep(string step) => RemoveHighlight();

    protected override void ShowHand(UIWidget? shown)
    {
        if (shown != null)
        {
            HighlightTarget(shown);
        }
        else
        {
            RemoveHighlight();
        }
    }

    private void HighlightTarget(UIWidget target)
    {
        ElementRect hand = _Pointer.pRectTransform;
        if (mTargetClone is null || mTargetClone.pOriginal != target)
        {
            RemoveHighlight();
            BringOverlayAbove(target);
            mTargetClone = new WidgetMirror(target, pOverlay);
            Rect overlay = pOverlay.pRectTransform.LocalRect;
            mPointerStart = new Vector2((overlay.Width / 2f) + hand.Size.X, overlay.Y);
            UIBase.SetVisible(_Shade, visible: true);
            _Pointer.pVisible = true;
            hand.SiblingIndex = int.MaxValue;
        }
        mTargetClone.Follow();
        mPointerTime += Runtime.Current.Time.Delta;
        float progress = _PointerTweenDuration > 0f ? Math.Min(1f, mPointerTime / _PointerTweenDuration) : 1f;
        hand.AnchoredPosition = Vector2.Lerp(
            mPointerStart, GetHandPosition(mTargetClone.pCenter, mTargetClone.pSize.Y), EaseCurve.EaseInOutQuad(0f, 1f, progress));
        // The hand doesn't tap a target that is only explained.
        SetTapping(progress >= 1f && pStep is { pIsInteractive: true });
    }

    /// <summary>Returns the position of the hand: it points up at the lower half of the target, or down at the upper half if there is no room below.</summary>
    private Vector2 GetHandPosition(Vector2 targetCenter, float targetHeight)
    {
        float handHeight = _Pointer.pSize.Y;
        float distance = Math.Min(targetHeight * FINGERTIP_OFFSET, handHeight * FINGERTIP_OFFSET) + (handHeight / 2f);
        bool isBelow = targetCenter.Y - distance - (handHeight / 2f) >= pOverlay.pRectTransform.LocalRect.Y;
        _Pointer.pLocalScale = new Vector3(1f, isBelow ? 1f : -1f, 1f);
        return targetCenter + new Vector2(0f, isBelow ? -distance : distance);
    }

    private void RemoveHighlight()
    {
        mTargetClone?.Remove();
        mTargetClone = null;
        mPointerTime = 0f;
        SetTapping(false);
        _Pointer.pVisible = false;
        UIBase.SetVisible(_Shade, visible: false);
    }
}
