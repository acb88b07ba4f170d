using Veltrix.Ui;

namespace Brindlemoor.Creatures;

// A creature is dressed.
public partial class CustomizationManager
{
    /// <summary>Leaves out what the stores have.</summary>
    public bool _ShowOnlyOwnedItems;

    public string _UIWumbleCustomizationObject = "";
    public string _UICustomizationActionBarObject = "";
    public string _UICustomizationItemDB = "";
    public LocaleString _SavePropmtMessage = new("Save changes?");

    /// <summary>The stores whose items are shown, too.</summary>
    public int[] _CustomizationStoreIds = [];

    /// <summary>After so many seconds the stores are fetched anew.</summary>
    public float _TimeToForceStoreLoad;

    private protected UI? mCustomizationBar;

    /// <summary>The creature that the player wants to dress next.</summary>
    private protected UserItemData? mSwitchTarget;

    private protected bool mIsChanged;

    /// <summary>What the stores have; fetched once.</summary>
    private protected List<CustomizationItem>? mStoreItems;

    private protected List<CustomizationItem> mOwnedItems = [];
    private protected List<CustomizationItem> mUnavailableItems = [];
    private protected List<int> mFavoriteItemIds = [];

    /// <summary>Told when the player leaves the wardrobe.</summary>
    public event Action? OnCustomizationCompleted;

    /// <summary>Opens the wardrobe for a creature.</summary>
    public void InitCustomization(UserItemData selectedWumble)
    {
        mSelectedWumble = selectedWumble;
        mSelectedWumbleItem = selectedWumble.Item;
    }

    /// <summary>Shows the clothes, in the wardrobe as for a new creature.</summary>
    public void InitCustomization()
    {
    }

    // The question whether to save calls these by their names.
    public void SaveExit() => Exit();

    public void Exit()
    {
        ResetData();
        OnCustomizationCompleted?.Invoke();
    }

    public void SaveSwitch() => SwitchWumble();

    public void SwitchWumble()
    {
    }

    /// <summary>Puts a purchase on the creature that leads the party, without a screen.</summary>
    public void EquipItemOnActiveWumble(ItemData customizationItem, int customizationCategoryID)
    {
    }

    private void ResetCustomization()
    {
        mCustomizationBar = null;
        mSwitchTarget = null;
        mIsChanged = false;
        mOwnedItems = [];
        mUnavailableItems = [];
        mFavoriteItemIds = [];
    }
}

/// <summary>An item of the wardrobe.</summary>
public class CustomizationItem
{
    public required ItemData pItem { get; init; }

    /// <summary>The player owns it.</summary>
    public bool pIsAvailable { get; set; }

    public bool pIsEquipped { get; set; }

    /// <summary>The category under which it is listed.</summary>
    public int pCategoryId { get; init; }
}
