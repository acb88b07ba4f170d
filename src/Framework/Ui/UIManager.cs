namespace Veltrix.Ui;

/// <summary>Keeps the stack of modal screens and draws each above the one before.</summary>
public partial class UIManager : Singleton<UIManager>
{
    private const int BaseSortOrder = 20000;

    /// <summary>The way, at the reference density, after which a press becomes a drag.</summary>
    private const float DRAG_THRESHOLD = 10f;

    /// <summary>The top one is the last. Screens that are kept stay modal in the next scene, which brings its own manager.</summary>
    private static readonly List<ExclusiveData> mExclusiveList = [];

    public bool _UpdatePixelDragThresold = true;

    /// <summary>The density for which the drag threshold was chosen.</summary>
    public float _ReferenceDPI = 115f;

    /// <summary>The camera that shows the screens; none where they lie on the display itself.</summary>
    public Camera? _Camera;

    private UIWidget? mGlobalMouseOverItem;

    /// <summary>A modal screen with how its canvas was sorted before.</summary>
    private readonly record struct ExclusiveData(UI _UI, int _PreviousSortingOrder, bool _PreviousOverrideSorting);

    /// <summary>The widget marked as being under the mouse, while it can be used.</summary>
    public UIWidget? pGlobalMouseOverItem
    {
        get => mGlobalMouseOverItem != null && mGlobalMouseOverItem.IsActiveAndEnabled && mGlobalMouseOverItem.pInteractableInHierarchy ? mGlobalMouseOverItem : null;
        set => mGlobalMouseOverItem = value;
    }

    /// <summary>Puts a screen on top, or moves it there.</summary>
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
        if (!Remove(ui))
        {
            EngineLog.Warning("Trying to remove UI that is not already present from the exclusive list: " + ui.Name, ui);
        }
    }

    /// <summary>Makes the drag threshold as wide on this screen as it is at the reference density.</summary>
    public void UpdateThreshold()
    {
        if (_UpdatePixelDragThresold)
        {
            Runtime.Current.Pointer.DragThreshold = (int)(DRAG_THRESHOLD / _ReferenceDPI * Runtime.Current.Screen.Dpi);
        }
    }

    /// <summary>Takes a screen that ends off the stack, if it is there.</summary>
    internal static void Forget(UI ui) => Remove(ui);

    protected override void OnStarted()
    {
        base.OnStarted();
        UpdateThreshold();
    }

    private static bool Remove(UI ui)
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
}
