using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>All portraits, large enough to be looked at.</summary>
public class PortraitGallery : UI
{
    public PortraitWall _Wall;
    public UIMenu _Portraits;

    private Routine? mShowing;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        StopRoutine(mShowing);
        mShowing = StartRoutine(ShowAll());
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            Owner.IsActive = false;
        }
    }

    private IEnumerator ShowAll()
    {
        // The menu gets ready first.
        yield return null;
        _Portraits.ClearChildren();
        for (int shown = 0; ; shown++)
        {
            // The services may still name some.
            int next = shown;
            yield return Wait.Until(() => next < _Wall.pPlayers.Count);
            (string user, string name) = _Wall.pPlayers[next];
            UIWidget portrait = _Portraits.AddWidget(user)!;
            portrait.pText = name;
            portrait.Owner.IsActive = false;
            var picture = new AvPhotoSetter(portrait);
            yield return _Wall.Take(user, taken => picture.PhotoCallback(taken, null));
            portrait.Owner.IsActive = true;
        }
    }
}
