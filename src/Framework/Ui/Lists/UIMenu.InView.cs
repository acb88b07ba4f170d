namespace Veltrix.Ui;

public partial class UIMenu
{
    /// <summary>Tells items when they come into the view port and leave it, so that they can load what they show only then.</summary>
    public bool _UpdateOnlyOnVisible;

    private List<UIWidget> mCurrentVisibleWidgets = [];
    private List<UIWidget> mNewVisibleWidgets = [];
    private Vector2 mPrevScrollValue;
    private Routine? mVisibleUpdate;

    public virtual void UnloadWidget(UIWidget widget)
    {
    }

    public virtual void LoadWidget(UIWidget widget)
    {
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

    private void FindVisibleWidgets(List<UIWidget> found)
    {
        if (pScrollRect == null || pScrollRect.Viewport == null)
        {
            return;
        }
        Rect view = pScrollRect.Viewport.WorldRect;
        foreach (UIWidget widget in pChildWidgets)
        {
            if (view.Contains(widget.GetScreenPosition()))
            {
                found.Add(widget);
            }
        }
    }
}
