using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>A lesson whose hand lies right beside what has to be touched, and follows it.</summary>
public abstract class HandTutorial<T> : FeatureTutorial<T> where T : HandTutorial<T>
{
    /// <summary>How much of the finger lies on what it shows, as a share of the hand.</summary>
    private const float TIP = 0.2f;

    private UIWidget? mShown;
    private float mShownTime;

    /// <summary>Seconds until the hand comes.</summary>
    protected virtual float pDelay => 0f;

    /// <summary>The hand lies below what it shows, and points up.</summary>
    protected virtual bool pIsBelow => false;

    protected override void ShowHand(UIWidget? shown)
    {
        mShownTime = shown == mShown ? mShownTime + Runtime.Current.Time.Delta : 0f;
        mShown = shown;
        _Pointer.pVisible = shown != null && mShownTime >= pDelay;
        if (_Pointer.pVisible)
        {
            LieAbove(shown!);
            PlacePointer(shown!);
            Tap(true);
        }
    }

    /// <summary>Puts the hand right above what it shows, or below where it is to lie there or has no room above.</summary>
    private void PlacePointer(UIWidget target)
    {
        Rect seen = target.pRectTransform.WorldRect;
        Vector2 middle = ScreenPlaces.ToLocal(pOverlay.pRectTransform, ScreenPlaces.MiddleOf(target.pRectTransform));
        float way = ((_Pointer.pSize.Y + seen.Height) / 2f) - (TIP * _Pointer.pSize.Y);
        bool isBelow = pIsBelow || middle.Y + way + (_Pointer.pSize.Y / 2f) > pOverlay.pRectTransform.LocalRect.Top;
        _Pointer.pLocalScale = new Vector3(1f, isBelow ? -1f : 1f, 1f);
        _Pointer.pRectTransform.AnchoredPosition = middle + new Vector2(0f, isBelow ? -way : way);
    }
}
