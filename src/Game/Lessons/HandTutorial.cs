using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>A tutorial whose hand is placed right beside its target and follows it.</summary>
public abstract class HandTutorial<T> : FeatureTutorial<T> where T : HandTutorial<T>
{
    /// <summary>How far the hand overlaps its target, as a fraction of the hand's height.</summary>
    private const float HAND_OVERLAP = 0.2f;

    private UIWidget? mShownTarget;
    private float mShownTime;

    /// <summary>Seconds until the hand appears.</summary>
    protected virtual float pDelay => 0f;

    /// <summary>Whether the hand is placed below its target, pointing up.</summary>
    protected virtual bool pIsBelow => false;

    protected override void ShowHand(UIWidget? shown)
    {
        mShownTime = shown == mShownTarget ? mShownTime + Runtime.Current.Time.Delta : 0f;
        mShownTarget = shown;
        _Pointer.pVisible = shown != null && mShownTime >= pDelay;
        if (_Pointer.pVisible)
        {
            BringOverlayAbove(shown!);
            PlacePointer(shown!);
            SetTapping(true);
        }
    }

    /// <summary>Places the hand above its target, or below if <see cref="pIsBelow"/> is set or there is no room above.</summary>
    private void PlacePointer(UIWidget target)
    {
        Rect targetRect = target.pRectTransform.WorldRect;
        Vector2 targetCenter = ScreenCoordinates.ToLocal(pOverlay.pRectTransform, ScreenCoordinates.GetCenter(target.pRectTransform));
        float distance = ((_Pointer.pSize.Y + targetRect.Height) / 2f) - (HAND_OVERLAP * _Pointer.pSize.Y);
        bool isBelow = pIsBelow || targetCenter.Y + distance + (_Pointer.pSize.Y / 2f) > pOverlay.pRectTransform.LocalRect.Top;
        _Pointer.pLocalScale = new Vector3(1f, isBelow ? -1f : 1f, 1f);
        _Pointer.pRectTransform.AnchoredPosition = targetCenter + new Vector2(0f, isBelow ? -distance : distance);
    }
}
