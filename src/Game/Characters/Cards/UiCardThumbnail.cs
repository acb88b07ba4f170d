using System.Globalization;
using Brindlemoor.Creatures;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>A small card for a character or another item, used wherever the game lists them. Widgets that a card does not have are skipped.</summary>
public partial class UiCardThumbnail : UIWidget
{
    public UIWidget? _ElementWidget;
    public UIWidget? _Icon;
    public UIWidget? _LevelWidget;

    /// <summary>Duplicated for each star.</summary>
    public UIWidget? _StarTemplate;
    public UIWidget? _StarsParent;
    public Sprite? _DisabledSprite;
    public Color _DisabledStarColor = Color.Black;
    public UIWidget? _NameWidget;
    public UIWidget? _SizeWidget;
    public LocaleString _LevelStringTemplate = new("Lvl.{0}");
    public LocaleString _PartySize = new("Size: {0}");
    public Color _DefaultBackground = Color.White;

    /// <summary>Visible behind the icon if there is one.</summary>
    public ImageElement? _Mask;

    /// <summary>On an empty slot, opens the purchase of more slots.</summary>
    public UIWidget? _AddIcon;

    /// <summary>Marks a character for which there is no slot.</summary>
    public UIWidget? _OverflowWidget;

    public UIWidget? _AscendMaterial;

    /// <summary>Covers the whole card, for example that of a character the player has never had.</summary>
    public ImageElement? _FullMask;

    /// <summary>The frame, and its sprite for each <see cref="RarityType"/>.</summary>
    public ImageElement? _Frame;
    public Sprite[] _RarityFrames = [];

    /// <summary>Whether all stars of the row are shown as filled.</summary>
    public bool pShowMaxStarFilled { get; set; }

    public bool pShowLevel { get; set; } = true;

    /// <summary>Shows an inventory entry.</summary>
    public void Setup(UserItemData? userItemData, bool loadIcon)
    {
        pData = userItemData;
        if (userItemData is not null)
        {
            ItemData item = userItemData.Item;
            CharacterStatsImportData? row = FindStats(item.ItemID);
            bool isMaterial = ItemCategory.IsAscendMaterial(item);
            if (loadIcon)
            {
                LoadIcon(userItemData);
            }
            UpdateMasks(isMasked: false);
            ShowStars(userItemData);
            int level = DataManager.GetLevel(userItemData);
            if (level < 1 && _LevelWidget != null)
            {
                _LevelWidget.pText = "";
            }
            else if (ItemCategory.IsCharacter(item))
            {
                ShowLevel(level, isMaterial);
            }
            if (row is not null)
            {
                ShowElement(row._ElementType);
            }
            if (isMaterial || row is not null)
            {
                ShowBackground(isMaterial, row?._ElementType ?? ElementType.ALL);
            }
            ShowFrame(row?._RarityType ?? RarityType.ANY);
            ShowName(item);
            SetVisible(_AscendMaterial, isMaterial);
        }
        ShowPartySize(false);
    }

    /// <summary>Shows an item that the player may not own.</summary>
    public void Setup(ItemData? itemData, bool loadIcon)
    {
        pData = itemData;
        if (itemData is not null)
        {
            if (loadIcon)
            {
                LoadIcon(itemData);
            }
            UpdateMasks(isMasked: false);
            ShowName(itemData);
        }
        SetVisible(_AscendMaterial, false);
        ShowPartySize(false);
    }

    /// <summary>Shows a character. A leader is shown with the look that its player gave it.</summary>
    public void Setup(CharacterData inCharacterData, WumbleData? wumbleData, bool showFullMask)
    {
        pData = inCharacterData;
        bool isMaterial = inCharacterData.pCharacterItemData is { } entry && ItemCategory.IsAscendMaterial(entry.Item);
        LoadPicture((wumbleData is null ? inCharacterData.GetIconName() : inCharacterData.GetIconName(wumbleData)) ?? "");
        ShowElement(inCharacterData.pElementType);
        ShowBackground(isMaterial, inCharacterData.pElementType);
        ShowFrame(inCharacterData.pRarityType);
        if (inCharacterData.pCharacterItemData is { } owned)
        {
            ShowStars(owned);
        }
        else
        {
            ShowStars(inCharacterData);
        }
        UpdateMasks(showFullMask);
        ShowLevel(inCharacterData.pLevel, isMaterial);
        SetVisible(_NameWidget, false);
        SetVisible(_AscendMaterial, isMaterial);
        ShowPartySize(false);
    }

    /// <summary>Shows a character for an item, with one star. Call <see cref="ShowStars(CharacterData)"/> afterwards to show its real stars.</summary>
    public void Setup(CharacterData characterData, ItemData? itemData)
    {
        if (itemData is not null)
        {
            characterData.pCharacterItemData = new UserItemData { Item = itemData };
        }
        Setup(characterData, null, showFullMask: false);
    }

    /// <summary>Shows a text in place of the level. If <paramref name="IsLevel"/> is true, the text is inserted into the level's template.</summary>
    public void SetLevelText(string inLevel, bool IsLevel)
    {
        if (!pShowLevel || _LevelWidget == null)
        {
            return;
        }
        _LevelWidget.pVisible = true;
        string template = _LevelStringTemplate.GetLocalizedString();
        _LevelWidget.pText = IsLevel && template.Length > 0 ? string.Format(CultureInfo.CurrentCulture, template, inLevel) : inLevel;
    }

    /// <summary>Shows or hides how many party slots the character takes up.</summary>
    public void ShowPartySize(bool enabled)
    {
        if (_SizeWidget == null)
        {
            return;
        }
        string template = _PartySize.GetLocalizedString();
        if (enabled && template.Length > 0 && pData is UserItemData entry && ItemCategory.IsCharacter(entry.Item) && FindStats(entry.Item.ItemID) is not null)
        {
            _SizeWidget.pText = string.Format(CultureInfo.CurrentCulture, template, DataManager.pInstance.GetCharacterPartySize(entry));
        }
        _SizeWidget.pVisible = enabled;
    }

    public void EnableAddButton(bool inVisibility) => SetVisible(_AddIcon, inVisibility);

    public void EnableOverflow() => SetVisible(_OverflowWidget, true);

    /// <summary>Resets the card to its empty look.</summary>
    public void ResetCardThumbnail()
    {
        pState = WidgetState.INTERACTIVE;
        LoadPicture("");
        SetVisible(_AscendMaterial, false);
        SetVisible(_LevelWidget, false);
        SetVisible(_ElementWidget, false);
        SetVisible(_OverflowWidget, false);
        SetVisible(_StarsParent, false);
        if (_Text != null)
        {
            pText = "";
        }
        if (_Background != null)
        {
            pColor = _DefaultBackground;
        }
        ShowFrame(RarityType.ANY);
        Show(_Mask, false);
        ShowFullMask(false);
        ShowPartySize(false);
    }

    /// <summary>Fades cards that are disabled.</summary>
    protected override void OnStateInHierarchyChanged(WidgetState previousState, WidgetState newState)
    {
        base.OnStateInHierarchyChanged(previousState, newState);
        ElementGroup? group = Get<ElementGroup>();
        if (group != null)
        {
            group.Alpha = newState == WidgetState.DISABLED ? 0.45f : 1f;
        }
    }

    protected static void Show(Graphic? graphic, bool visible)
    {
        if (graphic != null)
        {
            graphic.Enabled = visible;
        }
    }

    private static CharacterStatsImportData? FindStats(int itemId) => DataManager.pInstance.GetCharacterStats(itemId);

    /// <summary>
    /// Shows the level of a character. Materials for ascending have none; the level is then hidden, because the card may still show
    /// that of another item.
    /// </summary>
    private void ShowLevel(int level, bool isMaterial)
    {
        if (isMaterial)
        {
            SetVisible(_LevelWidget, false);
        }
        else
        {
            SetLevelText(level.ToString(CultureInfo.InvariantCulture), IsLevel: true);
        }
    }

    private void ShowElement(ElementType element)
    {
        if (_ElementWidget != null && GameData.pInstance != null)
        {
            _ElementWidget.pVisible = true;
            _ElementWidget.pSprite = GameData.pInstance.GetCharacterElementIconSprite(element);
        }
    }

    private void ShowBackground(bool isMaterial, ElementType element)
    {
        if (_Background != null && GameData.pInstance != null)
        {
            pColor = isMaterial ? GameData.pInstance._AscendMaterialColor : GameData.pInstance.GetElementColor(element);
        }
    }

    /// <summary>Shows the item's name, except for characters.</summary>
    private void ShowName(ItemData item)
    {
        if (_NameWidget != null)
        {
            _NameWidget.pText = item.ItemName;
            _NameWidget.pVisible = !ItemCategory.IsCharacter(item);
        }
    }

    private void UpdateMasks(bool isMasked)
    {
        Show(_Mask, true);
        ShowFullMask(isMasked);
    }

    private void ShowFullMask(bool isMasked)
    {
        if (_FullMask != null)
        {
            _FullMask.Owner.IsActive = isMasked;
        }
    }

    private void ShowFrame(RarityType rarity)
    {
        if (_Frame != null && (int)rarity < _RarityFrames.Length)
        {
            _Frame.Sprite = _RarityFrames[(int)rarity];
        }
    }
}
