/*
 * Keeps removed items as spares, so that adding an item need not copy the template.
 * CreateWidgetPool fills the stock during Initialize, RemoveWidget hands items to ReturnToPool,
 * and AddWidget asks TakeFromPool before it duplicates. The pool parent exists only if the pool
 * was created; while it is null, returned items are destroyed.
 */
namespace Veltrix.Ui;

public partial class UIMenu
{
    private const string POOLED_WIDGET_NAME = "PooledWidget";
    private const string WIDGET_POOL_PARENT_NAME = "PoolParent";
    private const string WIDGET_POOL_COUNT_ERROR = "_WidgetPoolCount.Max cannot be lesser than _WidgetPoolCount.Min";

    /// <summary>Number of spare items that are created at the start, and the maximum that is kept.</summary>
    public MinMax _WidgetPoolCount = new();

    private readonly List<UIWidget> mWidgetPool = [];
    private SceneObject? mWidgetPoolParent;

    public bool pIsWidgetPoolingEnabled => _WidgetPoolCount.Min > 0f || _WidgetPoolCount.Max > 0f;

    private void CreateWidgetPool()
    {
        if (!pIsWidgetPoolingEnabled || _Template == null)
        {
            return;
        }
        if (_WidgetPoolCount.Max < _WidgetPoolCount.Min)
        {
            VlxDebug.LogError(WIDGET_POOL_COUNT_ERROR, 0);
            return;
        }
        mWidgetPoolParent = SceneObject.NewElement(WIDGET_POOL_PARENT_NAME, Transform);
        for (int i = 0; i < _WidgetPoolCount.Min; i++)
        {
            ReturnToPool(_Template.Duplicate());
        }
    }

    private void ReturnToPool(UIWidget widget)
    {
        // With Min 2 and Max 5, two spares exist at the start, and an item returned while five are
        // waiting is destroyed.
        if (mWidgetPoolParent == null || mWidgetPool.Count >= _WidgetPoolCount.Max)
        {
            Destroy(widget.Owner);
            return;
        }
        widget.pVisible = false;
        widget.Transform.SetParent(mWidgetPoolParent.Transform);
        widget.Name = POOLED_WIDGET_NAME;
        mWidgetPool.Add(widget);
    }

    private UIWidget? TakeFromPool()
    {
        if (mWidgetPool.Count == 0)
        {
            return null;
        }
        // The spare is still hidden and carries the pool name; AddWidget sets its name, visibility
        // and scale again.
        UIWidget widget = mWidgetPool[^1];
        mWidgetPool.RemoveAt(mWidgetPool.Count - 1);
        return widget;
    }
}
