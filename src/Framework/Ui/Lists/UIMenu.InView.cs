/*
 * Tells subclasses through UnloadWidget and LoadWidget which items leave and enter the viewport,
 * and scrolls a given item into view. Scrolling, showing the menu and changing its items lead to
 * UpdateVisibleWidgets, which compares the items visible now with those of the previous run. Its
 * two lists then swap roles, and the spare one must be empty before the next run.
 */
namespace Veltrix.Ui;

public partial class UIMenu
{
    /// <summary>Whether items are loaded when they come into the viewport and unloaded when they leave it.</summary>
    public bool _UpdateOnlyOnVisible;

    private List<UIWidget> mCurrentVisibleWidgets = [];
    private List<UIWidget> mNewVisibleWidgets = [];
    private Vector2 mPrevScrollValue;
    /// <summary>
    /// While this is unfinished, OnItemsChanged starts no other, so adding 50 items in one frame
    /// costs one update.
    /// </summary>
    private Routine? mVisibleUpdate;

    public virtual void UnloadWidget(UIWidget widget)
    {
    }

    public virtual void LoadWidget(UIWidget widget)
    {
    }

    /// <summary>Scrolls an item to the middle of the view, as far as the list reaches, as soon as the list is laid out.</summary>
    public void BringIntoView(UIWidget? item)
    {
        if (item != null && pScrollRect != null && IsActiveAndEnabled)
        {
            StartRoutine(BringIntoView(pScrollRect, item));
        }
    }

    private static IEnumerator BringIntoView(ScrollView list, UIWidget item)
    {
        yield return Wait.EndOfFrame;
        if (item == null || list.Content == null || list.Viewport == null)
        {
            yield break;
        }
        float itemOffset = list.GetSnapToPositionToBringChildIntoView(item.pRectTransform).Y;
        float view = list.Viewport.Size.Y;
        float maxScroll = Math.Max(0f, list.Content.Size.Y - view);
        // With a view of 200 and content of 1000, an offset of 500 gives 400; 50 gives -50, raised
        // to 0, and 950 gives 850, lowered to the limit of 800.
        list.Content.AnchoredPosition = list.Content.AnchoredPosition with { Y = Math.Clamp(itemOffset - (view / 2f), 0f, maxScroll) };
    }

    private void OnScrolled(Vector2 value)
    {
        if (value != mPrevScrollValue)
        {
            mPrevScrollValue = value;
            UpdateVisibleWidgets();
        }
    }

    private IEnumerator UpdateVisibleWidgetsAtEndOfFrame()
    {
        yield return Wait.EndOfFrame;
        UpdateVisibleWidgets();
    }

    private void UpdateVisibleWidgets()
    {
        FindVisibleWidgets(mNewVisibleWidgets);
        foreach (UIWidget widget in mCurrentVisibleWidgets)
        {
            if (widget != null && !mNewVisibleWidgets.Contains(widget))
            {
                UnloadWidget(widget);
            }
        }
        foreach (UIWidget widget in mNewVisibleWidgets)
        {
            if (!mCurrentVisibleWidgets.Contains(widget))
            {
                LoadWidget(widget);
            }
        }
        (mCurrentVisibleWidgets, mNewVisibleWidgets) = (mNewVisibleWidgets, mCurrentVisibleWidgets);
        mNewVisibleWidgets.Clear();
    }

    /// <summary>
    /// Adds to the list without clearing it. Without a viewport it adds nothing, so
    /// UpdateVisibleWidgets then unloads the items that counted as visible.
    /// </summary>
    private void FindVisibleWidgets(List<UIWidget> visibleWidgets)
    {
        if (pScrollRect == null || pScrollRect.Viewport == null)
        {
            return;
        }
        Rect view = pScrollRect.Viewport.WorldRect;
        foreach (UIWidget widget in pChildWidgets)
        {
            // A single point decides, so an item partly in view counts as hidden when its screen
            // position lies outside.
            if (view.Contains(widget.GetScreenPosition()))
            {
                visibleWidgets.Add(widget);
            }
        }
    }
}
