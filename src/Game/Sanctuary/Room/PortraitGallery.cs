using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>Shows all portraits in a larger size.</summary>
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
        // The menu needs one frame to initialise.
        yield return null;
        _Portraits.ClearChildren();
        for (int shown = 0; ; shown++)
        {
            // The server may still add players to the list.
            int next = shown;
            yield return Wait.Until(() => next < _Wall.pPlayers.Count);
            (string userID, string name) = _Wall.pPlayers[next];
            UIWidget portrait = _Portraits.AddWidget(userID)!;
            portrait.pText = name;
            portrait.Owner.IsActive = false;
            var picture = new AvPhotoSetter(portrait);
            yield return _Wall.TakePicture(userID, taken => picture.PhotoCallback(taken, null));
            portrait.Owner.IsActive = true;
        }
    }
}
