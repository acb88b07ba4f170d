/*
 * Makes rectangles of a catalogue image open web pages. SetAreas replaces the whole set when
 * UpdatePicture picks an image. While pClickable is set, OnFrame calls UpdateAreas, which
 * hit-tests the pointer, picks the cursor and opens the page on a click.
 */
using Veltrix.Inputs;
using Veltrix.Ui;

namespace Veltrix.LoadScreens;

public partial class UILoading
{
    private ClickableArea[] mClickableAreas = [];
    private ClickableArea? mCurrentClickableArea;

    /// <summary>Whether areas of the image open web pages.</summary>
    public bool pClickable { get; set; }

    private void SetAreas(LoadScreenArea[] areas)
    {
        mClickableAreas = Array.ConvertAll(areas, area => new ClickableArea(new Rect(area.X, area.Y, area.Width, area.Height), area.URL));
        pClickable = areas.Length > 0;
    }

    private void UpdateAreas()
    {
        // The pointer's Y counts from the bottom: on a screen 1080 high, Y 1000 becomes 80.
        Vector3 pointer = VlxInput.mousePosition;
        // Areas are measured from the top of the screen.
        var screenPosition = new Vector2(pointer.X, Runtime.Current.Screen.Height - pointer.Y);
        // Where areas overlap, the first in the array wins; no hit gives null, which brings back
        // the default cursor.
        mCurrentClickableArea = Array.Find(mClickableAreas, area => area._ClickableArea.Contains(screenPosition));
        UICursorManager? cursors = UICursorManager.pCursorManager;
        if (cursors != null)
        {
            UICursorManager.SetCursor(mCurrentClickableArea is null ? cursors._DefaultCursorName : "Activate", showHideSystemCursor: true);
        }
        if (mCurrentClickableArea is not null && VlxInput.GetMouseButtonDown(0))
        {
            Runtime.Current.Device.Open(mCurrentClickableArea._URL);
        }
    }

    private sealed record ClickableArea(Rect _ClickableArea, string _URL);
}
