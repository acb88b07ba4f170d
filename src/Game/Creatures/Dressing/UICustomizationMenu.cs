using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Menu of the clothes in a category. A tap puts an item on or takes it off, a long press shows its details.</summary>
public class UICustomizationMenu : UIMenu
{
    private const string NO_ITEMS = "NoitemsText";

    /// <summary>Seconds after which a press counts as a long press.</summary>
    public float _HoldDetectionTime = 1f;

    private CustomizationItem? mPressed;
    private float mPressTime;

    /// <summary>Whether the current press has already opened the details, so that its end doesn't count as a tap.</summary>
    private bool mWasHeld;

    public event Action<CustomizationItem>? OnItemSelected;

    public event Action<CustomizationItem>? OnItemHeld;

    /// <param name="screen">Screen with the text that is shown if there are no items.</param>
    public void LoadMenu(List<CustomizationItem> items, UI screen)
    {
        mPressed = null;
        ClearChildren();
        foreach (CustomizationItem item in items)
        {
            if (AddWidget(item.pItem.ItemName) is UICustomizationSelect entry)
            {
                entry.pData = item;
                entry.Fill();
            }
        }
        SetVisible(screen.FindWidget(NO_ITEMS), items.Count == 0);
    }

    public void MarkItemEquipped(CustomizationItem item, bool equipped)
    {
        if (pChildWidgets.Find(entry => entry.pData == item) is UICustomizationSelect found)
        {
            found._EquippedIcon.pVisible = equipped;
        }
    }

    protected override void OnPress(UIWidget widget, bool isPressed, PointerEvent eventData)
    {
        base.OnPress(widget, isPressed, eventData);
        mPressed = isPressed ? widget.pData as CustomizationItem : null;
        mPressTime = Runtime.Current.Time.UnscaledNow;
        mWasHeld &= !isPressed;
    }

    protected override void OnBeginDrag(UIWidget widget, PointerEvent eventData)
    {
        base.OnBeginDrag(widget, eventData);
        mPressed = null;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        mPressed = null;
        if (!mWasHeld && widget.pData is CustomizationItem item)
        {
            OnItemSelected?.Invoke(item);
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mPressed is { } item && Runtime.Current.Time.UnscaledNow - mPressTime > _HoldDetectionTime)
        {
            mPressed = null;
            mWasHeld = true;
            OnItemHeld?.Invoke(item);
        }
    }
}

public class UICustomizationSelect : UIWidget
{
    public UIWidget _Icon;
    public UIWidget _EquippedIcon;
    public UIWidget _LockedIcon;
    public SceneObject? _LoadingGears;

    public void Fill()
    {
        var item = pData as CustomizationItem;
        _Icon.pVisible = item is not null;
        _EquippedIcon.pVisible = item?.pIsEquipped == true;
        _LockedIcon.pVisible = item?.pIsAvailable == false;
        if (item is not null)
        {
            CharacterInfo.SetImage(_Icon, item.pItem.IconName);
            _Icon.pAlpha = item.pIsAvailable ? 1f : 0.45f;
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (_LoadingGears != null && _LoadingGears.IsActive && _Icon.pVisible)
        {
            _LoadingGears.IsActive = false;
        }
    }
}
