namespace Veltrix.Ui;

public abstract partial class UIBase
{
    protected readonly List<GraphicState> mGraphicsStates = [];

    /// <summary>Whether <see cref="GraphicState.pOriginallyEnabled"/> is saved for all graphics and has not been restored since.</summary>
    private bool mGraphicsStatesCached;

    public GraphicState? FindGraphicState(Graphic? graphic) => mGraphicsStates.Find(state => state.pGraphic == graphic);

    /// <summary>Disables the element's own graphics while it is hidden, and restores their state when it is visible again.</summary>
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

    /// <summary>Collects the child widgets and child screens below an object. Graphics that belong to none of them are the element's own.</summary>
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

    /// <summary>A graphic of an element with its original look, before any effect.</summary>
    public sealed class GraphicState(Graphic graphic)
    {
        public Graphic pGraphic { get; } = graphic;

        public bool pOriginallyEnabled { get; set; } = true;

        public Vector3 pOriginalPosition { get; set; }

        public Color pOriginalColor { get; set; }

        public Vector3 pOriginalScale { get; set; }

        public Sprite? pOriginalSprite { get; set; }

        /// <summary>The effect that has moved the graphic; null when it is back at its original position.</summary>
        public PositionEffectData? pMovedBy { get; set; }

        /// <summary>The effect that has scaled the graphic; null when it has its original scale again.</summary>
        public ScaleEffectData? pScaledBy { get; set; }

        /// <summary>The effect that has coloured the graphic; null when it has its original colour again.</summary>
        public ColorEffectData? pColoredBy { get; set; }
    }
}
