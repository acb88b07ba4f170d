namespace Veltrix.Ui;

public abstract partial class UIBase
{
    protected readonly List<GraphicState> mGraphicsStates = [];

    private bool mGraphicsStatesCached;

    public GraphicState? FindGraphicState(Graphic? graphic) => mGraphicsStates.Find(state => state.pGraphic == graphic);

    /// <summary>Switches the element's own graphics off while it is hidden, and back to what they were.</summary>
    protected virtual void UpdateEngineComponents()
    {
        bool isVisible = pVisibleInHierarchy;
        if (isVisible && !mGraphicsStatesCached)
        {
            return;
        }
        foreach (GraphicState state in mGraphicsStates)
        {
            if (state.pGraphic == null)
            {
                continue;
            }
            if (!isVisible && !mGraphicsStatesCached)
            {
                state.pOriginallyEnabled = state.pGraphic.Enabled;
            }
            state.pGraphic.Enabled = isVisible && state.pOriginallyEnabled;
        }
        mGraphicsStatesCached = !isVisible;
    }

    /// <summary>
    /// Collects what lies below an object: child widgets and screens with all that is theirs, and the graphics in between,
    /// which are the element's own.
    /// </summary>
    protected void CollectContent(Transform from, List<UI>? childUIs, Action<GraphicState> remember)
    {
        foreach (Transform child in from)
        {
            if (child.TryGet(out UIWidget? widget))
            {
                pChildWidgets.Add(widget);
                continue;
            }
            if (childUIs is not null && child.TryGet(out UI? ui))
            {
                childUIs.Add(ui);
                continue;
            }
            if (child.TryGet(out Graphic? graphic) && graphic is not NonDrawableGraphic)
            {
                var state = new GraphicState(graphic);
                remember(state);
                mGraphicsStates.Add(state);
            }
            CollectContent(child, childUIs, remember);
        }
        mGraphicsStatesCached = true;
    }

    /// <summary>One graphic of an element with what it looked like before any effect.</summary>
    public sealed class GraphicState(Graphic graphic)
    {
        public Graphic pGraphic { get; } = graphic;

        public bool pOriginallyEnabled { get; set; } = true;

        public Vector3 pOriginalPosition { get; set; }

        public Color pOriginalColor { get; set; }

        public Vector3 pOriginalScale { get; set; }

        public Sprite? pOriginalSprite { get; set; }

        /// <summary>The effect that has moved the graphic, until it is back.</summary>
        public PositionEffectData? pMovedBy { get; set; }

        /// <summary>The effect that has scaled the graphic, until it has its own size.</summary>
        public ScaleEffectData? pScaledBy { get; set; }

        /// <summary>The effect that has tinted the graphic, until it has its own colour.</summary>
        public ColorEffectData? pColoredBy { get; set; }
    }
}
