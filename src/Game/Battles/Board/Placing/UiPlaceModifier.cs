using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>Lets the player place modifiers on the board before the game begins.</summary>
public partial class UiPlaceModifier : UI
{
    private const string PLACEMENT_PROGRESS_TEMPLATE = "_CURRENT_/_MAX_";

    public UiPlaceModifierMenu _Menu;
    public UIButton _StartButton;
    public UIButton _RecallButton;

    /// <summary>Shows how many modifiers are placed, and how many may be.</summary>
    public UIWidget _Progress;
    public Color _ProgressLevelEmpty = Color.White;
    public Color _ProgressLevelOk = Color.White;
    public Color _ProgressLevelExceed = Color.White;

    /// <summary>Maximum number of modifiers on the board.</summary>
    public int _PlaceableCount;

    private readonly List<ModifierTile> mPlacedModifiers = [];
    private Action<List<ModifierTile>>? mCallback;

    /// <summary>Whether another modifier may be placed. A placed tile that is being dragged does not count.</summary>
    public bool AllowPlacement => mPlacedModifiers.FindAll(static tile => tile._Cell != null).Count < _PlaceableCount;

    /// <param name="callback">Receives the placed tiles when the player starts.</param>
    public void Show(Action<List<ModifierTile>> callback)
    {
        mCallback = callback;
        Owner.IsActive = true;
    }

    /// <summary>Handles the drop of a tile. If the drop is not valid, the tile returns to the menu.</summary>
    public void OnModifierDropped(ModifierTile tile, bool validDrop)
    {
        mPlacedModifiers.Remove(tile);
        if (validDrop)
        {
            mPlacedModifiers.Add(tile);
        }
        else
        {
            ReturnTile(tile);
        }
        _Menu.ResetDrag();
        ShowProgress();
    }

    /// <summary>Returns all placed modifiers to the menu.</summary>
    public void Recall()
    {
        for (int i = mPlacedModifiers.Count - 1; i >= 0; i--)
        {
            ReturnTile(mPlacedModifiers[i]);
        }
        mPlacedModifiers.Clear();
        ShowProgress();
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        ShowProgress();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _StartButton)
        {
            Owner.IsActive = false;
            mCallback?.Invoke(mPlacedModifiers);
        }
        else if (widget == _RecallButton)
        {
            Recall();
        }
    }

    private void ReturnTile(ModifierTile tile)
    {
        _Menu.AddItem(tile._ModifierData!, 1);
        tile.SetGridCell(null, false);
        Destroy(tile.Owner);
    }

    private void ShowProgress()
    {
        int placed = mPlacedModifiers.Count;
        _Progress.pText = PLACEMENT_PROGRESS_TEMPLATE
            .Replace("_CURRENT_", placed.ToString(CultureInfo.InvariantCulture), StringComparison.Ordinal)
            .Replace("_MAX_", _PlaceableCount.ToString(CultureInfo.InvariantCulture), StringComparison.Ordinal);
        _Progress.pTextColor = placed == 0 ? _ProgressLevelEmpty : placed > _PlaceableCount ? _ProgressLevelExceed : _ProgressLevelOk;
        _StartButton.pState = placed > _PlaceableCount ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
    }
}
