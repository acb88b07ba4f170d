using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>The clothes themselves. A tap puts one on or takes it off, a long press tells more of it.</summary>
public class UICustomizationMenu : UIMenu
{
    private const string NO_ITEMS = "NoitemsText";

    /// <summary>The seconds after which a press asks for details.</summary>
    public float _HoldDetectionTime = 1f;

    private CustomizationItem? mPressed;
    private float mPressedAt;

    /// <summary>The press has asked for details already, so its end is no tap.</summary>
    private bool mWasHeld;

    public event Action<CustomizationItem>? OnItemSelected;

    public event Action<CustomizationItem>? OnItemHeld;

    /// <param name="screen">Has the text that is shown when there is nothing.</param>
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
        mPressedAt = Runtime.Current.Time.UnscaledNow;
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
        if (mPressed is { } item && Runtime.Current.Time.UnscaledNow - mPressedAt > _HoldDetectionTime)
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
