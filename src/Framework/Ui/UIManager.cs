namespace Veltrix.Ui;

/// <summary>Manages the stack of modal screens, each drawn above the one before.</summary>
public partial class UIManager : Singleton<UIManager>
{
    private const int BaseSortOrder = 20000;

    /// <summary>Distance in pixels after which a press becomes a drag, at <see cref="_ReferenceDPI"/>.</summary>
    private const float DRAG_THRESHOLD = 10f;

    /// <summary>
    /// The modal screens, the topmost last. Static, because screens that outlive their scene stay modal in the next one, which has
    /// its own manager.
    /// </summary>
    private static readonly List<ExclusiveData> mExclusiveList = [];

    public bool _UpdatePixelDragThresold = true;

    /// <summary>Screen density in DPI for which the drag threshold was chosen.</summary>
    public float _ReferenceDPI = 115f;

    /// <summary>The camera that renders the screens; null if they are drawn directly onto the display.</summary>
    public Camera? _Camera;

    private UIWidget? mGlobalMouseOverItem;

    /// <summary>A modal screen with the original sorting of its canvas.</summary>
    private readonly record struct ExclusiveData(UI _UI, int _PreviousSortingOrder, bool _PreviousOverrideSorting);

    /// <summary>The widget marked as being under the mouse; null while it cannot be used.</summary>
    public UIWidget? pGlobalMouseOverItem
    {
        get => mGlobalMouseOverItem != null && mGlobalMouseOverItem.IsActiveAndEnabled && mGlobalMouseOverItem.pInteractableInHierarchy
            ? mGlobalMouseOverItem
            : null;
        set => mGlobalMouseOverItem = value;
    }

    /// <summary>Adds a screen on top of the modal ones, or moves it there.</summary>
    public void AddToExclusiveListOnTop(UI ui)
    {
        mExclusiveList.RemoveAll(entry => entry._UI == null);
        int order = mExclusiveList.Count == 0 ? BaseSortOrder + 1 : mExclusiveList[^1]._UI.pCanvas.SortingOrder + 1;
        int index = mExclusiveList.FindIndex(entry => entry._UI == ui);
        ExclusiveData data = index < 0 ? new ExclusiveData(ui, ui.pCanvas.SortingOrder, ui.pCanvas.OverridesSorting) : mExclusiveList[index];
        if (index >= 0)
        {
            mExclusiveList.RemoveAt(index);
        }
        mExclusiveList.Add(data);
        ui.pCanvas.OverridesSorting = true;
        ui.pCanvas.SortingOrder = order;
        UI._GlobalExclusiveUI = ui;
    }

    public void RemoveFromExclusiveList(UI ui)
    {
        if (!RemoveModal(ui))
        {
            EngineLog.Warning("Trying to remove UI that is not already present from the exclusive list: " + ui.Name, ui);
        }
    }

    /// <summary>Adapts the drag threshold to the density of this display.</summary>
    public void UpdateThreshold()
    {
        if (_UpdatePixelDragThresold)
        {
            Runtime.Current.Pointer.DragThreshold = (int)(DRAG_THRESHOLD / _ReferenceDPI * Runtime.Current.Screen.Dpi);
        }
    }

    /// <summary>Removes a screen from the modal ones; returns whether it was one of them.</summary>
    internal static bool RemoveModal(UI ui)
    {
        int index = mExclusiveList.FindIndex(entry => ReferenceEquals(entry._UI, ui));
        if (index >= 0)
        {
            ui.pCanvas.OverridesSorting = mExclusiveList[index]._PreviousOverrideSorting;
            ui.pCanvas.SortingOrder = mExclusiveList[index]._PreviousSortingOrder;
            mExclusiveList.RemoveAt(index);
        }
        mExclusiveList.RemoveAll(entry => entry._UI == null);
        if (index >= 0 || ReferenceEquals(UI._GlobalExclusiveUI, ui))
        {
            UI._GlobalExclusiveUI = mExclusiveList.Count == 0 ? null : mExclusiveList[^1]._UI;
        }
        return index >= 0;
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        UpdateThreshold();
    }
}
