/*
 * Gives other code one place to change the look of an element whose parts may each be missing. The
 * setters for text, background, border and fill pass a small action to Change, which runs it only
 * if the part exists. The size and the visibility of the whole widget are set on its own object
 * instead.
 */
namespace Brindlemoor.SceneParts;

/// <summary>A simple element with an optional background, fill, border and text.</summary>
public class Widget : Component
{
    public ImageElement? _Background;
    public ImageElement? _Fill;
    public ImageElement? _Border;
    public TextElement? _Text;

    public void SetText(string text) => Change(_Text, part => part.Text = text);

    public void SetTextColor(Color color) => Change(_Text, part => part.Color = color);

    public void SetBackgroundSprite(Sprite? sprite) => Change(_Background, part => part.Sprite = sprite);

    public void SetBackgroundColor(Color color) => Change(_Background, part => part.Color = color);

    public void SetBackgroundActive(bool active) => Change(_Background, part => part.Enabled = active);

    public void SetBackgroundRaycastTarget(bool active) => Change(_Background, part => part.CatchesPointer = active);

    public void SetBorderSprite(Sprite? sprite) => Change(_Border, part => part.Sprite = sprite);

    public void SetBorderActive(bool active) => Change(_Border, part => part.Enabled = active);

    public void SetFillSprite(Sprite? sprite) => Change(_Fill, part => part.Sprite = sprite);

    public void SetFillActive(bool active) => Change(_Fill, part => part.Enabled = active);

    public void SetFillAmount(float amount) => Change(_Fill, part => part.FillAmount = amount);

    public void SetFillColor(Color color) => Change(_Fill, part => part.Color = color);

    /// <summary>
    /// Switches the whole object, whereas the setters for single parts only enable or disable one
    /// component.
    /// </summary>
    public void SetActive(bool active) => Owner.IsActive = active;

    public void SetRectSize(Vector2 size)
    {
        // Without an ElementRect there is no SizeDelta to set, and the call does nothing.
        if (Transform is ElementRect rect)
        {
            rect.SizeDelta = size;
        }
    }

    /// <summary>Shows the widget for some seconds.</summary>
    public void ShowTimedDisplay(float timer)
    {
        Owner.IsActive = true;
        StartRoutine(HideAfter(timer));
    }

    /// <summary>
    /// A part left null turns the setter into a no-op, so callers need not know which parts a
    /// widget has.
    /// </summary>
    private static void Change<T>(T? part, Action<T> change) where T : Component
    {
        if (part != null)
        {
            change(part);
        }
    }

    private IEnumerator HideAfter(float seconds)
    {
        yield return Wait.Seconds(seconds);
        Owner.IsActive = false;
    }
}
