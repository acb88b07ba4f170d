using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>
/// Leads through the making of a creature and through its wardrobe. Both have the same screen, so what is seen and worn there
/// is here; each of the two has files of its own.
/// </summary>
public partial class CustomizationManager : Singleton<CustomizationManager>
{
    /// <summary>The categories of the wardrobe, and of every creature after the first.</summary>
    public CustomizationCategory[] _CustomizationCategories = [];

    /// <summary>The categories for the first creature; without any it is not dressed at once.</summary>
    public CustomizationCategory[] _CreationCategories = [];

    /// <summary>What a creature can't do without: it begins with the first that the player owns.</summary>
    public List<int> _DefaultCategories = [.. mUsualCategories];

    /// <summary>The screen in use; none while the player is elsewhere.</summary>
    private protected UIWumbleCustomization? mScreen;

    private protected UIWumbleDisplay? mDisplay;
    private protected UIWumbleSelectionMenu? mSpeciesMenu;
    private protected UICustomizationCategoryMenu? mCategoryMenu;
    private protected UICustomizationMenu? mItemMenu;

    private protected bool mIsCreation;
    private protected bool mIsFirstCreation;

    /// <summary>The creature's entry in the inventory; none before it is made.</summary>
    private protected UserItemData? mSelectedWumble;

    /// <summary>The species.</summary>
    private protected ItemData? mSelectedWumbleItem;

    /// <summary>The record of the creature that is made or dressed.</summary>
    private protected WumbleData? mWumbleData;

    private protected CustomizationCategory? mCurrentCategory;

    /// <summary>What the creature wears on the screen: at most one item of each category.</summary>
    private protected List<ItemData> mEquippedItems = [];

    /// <summary>Forgets the visit. What the stores have is kept for the next one.</summary>
    public void ResetData()
    {
        ResetCreation();
        ResetCustomization();
        mDisplay = null;
        mSpeciesMenu = null;
        mCategoryMenu = null;
        mItemMenu = null;
        mIsCreation = false;
        mIsFirstCreation = false;
        mSelectedWumble = null;
        mSelectedWumbleItem = null;
        mCurrentCategory = null;
        mEquippedItems = [];
    }

    /// <summary>Puts an item on, in place of what the creature wears of this category.</summary>
    private void EquipItem(ItemData item, int categoryId)
    {
    }
}

/// <summary>An entry of the wardrobe's upper list.</summary>
public class CustomizationCategory
{
    public const string ALL = "All";
    public const string FAVORITES = "Favorites";

    public string _Name = "";

    /// <summary>The items' category; 0 for <see cref="ALL"/> and <see cref="FAVORITES"/>.</summary>
    public int _Id;

    public Sprite? _Icon;
}
