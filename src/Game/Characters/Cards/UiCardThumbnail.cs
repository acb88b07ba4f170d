using System.Globalization;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>The small card that shows a character, or another item, wherever the game lists them. Parts that a card lacks are passed over.</summary>
public partial class UiCardThumbnail : UIWidget
{
    public UIWidget? _ElementWidget;
    public UIWidget? _Icon;
    public UIWidget? _LevelWidget;

    /// <summary>Copied for each star.</summary>
    public UIWidget? _StarTemplate;
    public UIWidget? _StarsParent;
    public Sprite? _DisabledSprite;
    public Color _DisabledStarColor = Color.Black;
    public UIWidget? _NameWidget;
    public LocaleString _LevelStringTemplate = new("Lvl.{0}");
    public Color _DefaultBackground = Color.White;

    /// <summary>Seen behind the picture when there is one.</summary>
    public ImageElement? _Mask;
    public UIWidget? _AscendMaterial;

    /// <summary>The frame, and its picture for each <see cref="RarityType"/>.</summary>
    public ImageElement? _Frame;
    public Sprite[] _RarityFrames = [];

    private BundleItemData? mIconBundleItemData;

    /// <summary>All stars of the row are drawn filled.</summary>
    public bool pShowMaxStarFilled { get; set; }

    public bool pShowLevel { get; set; } = true;

    /// <summary>Shows an entry of the inventory.</summary>
    public void Setup(UserItemData? userItemData, bool loadIcon)
    {
        pData = userItemData;
        if (userItemData is null)
        {
            return;
        }
        ItemData item = userItemData.Item;
        CharacterStatsImportData? row = FindRow(item.ItemID);
        bool isMaterial = ItemCategory.IsAscendMaterial(item);
        if (loadIcon)
        {
            LoadIcon(userItemData);
        }
        Show(_Mask, true);
        ShowStars(userItemData);
        int level = DataManager.GetLevel(userItemData);
        if (level < 1 && _LevelWidget != null)
        {
            _LevelWidget.pText = "";
        }
        else if (ItemCategory.IsCharacter(item) && !isMaterial)
        {
            SetLevelText(level.ToString(CultureInfo.InvariantCulture), IsLevel: true);
        }
        if (row is not null && GameData.pInstance != null)
        {
            ShowElement(row._ElementType);
        }
        if (_Background != null && GameData.pInstance != null && (isMaterial || row is not null))
        {
            pColor = isMaterial ? GameData.pInstance._AscendMaterialColor : GameData.pInstance.GetElementColor(row!._ElementType);
        }
        ShowFrame(row?._RarityType ?? RarityType.ANY);
        if (_NameWidget != null)
        {
            _NameWidget.pText = item.ItemName;
            _NameWidget.pVisible = !ItemCategory.IsCharacter(item);
        }
        Show(_AscendMaterial, isMaterial);
    }

    /// <summary>Loads the picture of an entry. One that is still under way for an earlier entry is not shown any more.</summary>
    public void LoadIcon(UserItemData userItemData)
    {
        if (_Icon == null)
        {
            return;
        }
        _Icon.pVisible = true;
        ItemData item = userItemData.Item;
        string? look = ItemCategory.IsCharacter(item) && FindRow(item.ItemID) is not null ? CharacterData.GetDataForInventoryItem(userItemData)?.pInfo?._IconName : null;
        if (mIconBundleItemData is { pIsEnded: false })
        {
            mIconBundleItemData.pWidget = null;
        }
        mIconBundleItemData = CharacterInfo.SetImage(_Icon, (look ?? item.IconName).Trim());
    }

    /// <summary>Draws the row of stars of a character; other items have none.</summary>
    public void ShowStars(UserItemData userItemData)
    {
        if (FindRow(userItemData.Item.ItemID) is { } row)
        {
            ShowStars(row._MaxStarLevel, (int)DataManager.GetStarLevel(userItemData));
        }
    }

    public void ShowStars(int maxStar, int starLevel)
    {
        if (_StarsParent == null || _StarTemplate == null)
        {
            return;
        }
        _StarsParent.ClearChildren();
        for (int i = 0; i < maxStar; i++)
        {
            UIWidget star = _StarTemplate.Duplicate();
            _StarsParent.AddWidget(star);
            star.Owner.IsActive = true;
            star.pLocalScale = Vector3.One;
            if (i < starLevel || pShowMaxStarFilled)
            {
                continue;
            }
            if (_DisabledSprite != null)
            {
                star.pSprite = _DisabledSprite;
            }
            else
            {
                star.pColor = _DisabledStarColor;
            }
        }
    }

    /// <summary>Shows a text in the level's place; a level is put into its words.</summary>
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

    /// <summary>Gives the card back its empty look.</summary>
    public void ResetCardThumbnail()
    {
        pState = WidgetState.INTERACTIVE;
        Show(_Icon, false);
        Show(_AscendMaterial, false);
        Show(_LevelWidget, false);
        Show(_ElementWidget, false);
        if (_StarsParent != null)
        {
            _StarsParent.ClearChildren();
        }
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
    }

    protected static void Show(UIWidget? widget, bool visible)
    {
        if (widget != null)
        {
            widget.pVisible = visible;
        }
    }

    protected static void Show(Graphic? graphic, bool visible)
    {
        if (graphic != null)
        {
            graphic.Enabled = visible;
        }
    }

    private static CharacterStatsImportData? FindRow(int itemId) => DataManager.pInstance == null ? null : DataManager.pInstance.GetCharacterStats(itemId);

    private void ShowElement(ElementType element)
    {
        if (_ElementWidget != null)
        {
            _ElementWidget.pVisible = true;
            _ElementWidget.pSprite = GameData.pInstance!.GetCharacterElementIconSprite(element);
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
