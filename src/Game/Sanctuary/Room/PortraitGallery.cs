/*
 * Rebuilds the menu whenever the gallery is enabled, in a routine that goes through the wall's
 * player list and has the wall take one picture at a time. The routine has no end of its own:
 * after the last player it waits for the list to grow.
 */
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
        // Two running loops would both add widgets to the same menu, so the earlier one is stopped
        // first.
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
        for (int i = 0; ; i++)
        {
            // The list of players may still grow when the server responds.
            int index = i;
            yield return Wait.Until(() => index < _Wall.pPlayers.Count);
            (string userID, string name) = _Wall.pPlayers[index];
            UIWidget portrait = _Portraits.AddWidget(userID)!;
            portrait.pText = name;
            // The portrait stays hidden until TakePicture has finished.
            portrait.Owner.IsActive = false;
            var picture = new AvPhotoSetter(portrait);
            yield return _Wall.TakePicture(userID, photo => picture.PhotoCallback(photo, null));
            portrait.Owner.IsActive = true;
        }
    }
}
