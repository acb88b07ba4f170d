using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>The tab for runes: their categories at the top, the runes of one category below, and panels for a single rune.</summary>
public class UiRunesTab : UI
{
    private const int MAIN_CONTAINER = 1;

    public UIMenu? _Menu;
    public UiRuneList? _RuneListUI;
    public UiRuneDetails? _RuneDetailsUI;
    public UiRuneUpgrade? _RuneUpgradeUI;

    /// <summary>The category of all runes, and further categories that contain only some of them.</summary>
    public int _RuneMainCategory;
    public int[] _RuneSubCategories = [];
    public TextElement? _RuneCountText;
    public LocaleString _SellConfirmString = new("Sell it for {COUNT} coins?");
    public LocaleString _SellFailedString = new("The sale was not confirmed. Please look again in a moment.");

    private CharacterTrainingManager? mManager;
    private UserItemData? mRuneToSell;
    private int mShownCategory;

    /// <summary>Value of <see cref="CommonInventoryData.pAddedCount"/> when the runes were last listed.</summary>
    private int mLastAddedCount;

    /// <summary>Lists the categories in which the player has runes, and the runes of the selected one.</summary>
    public void Setup()
    {
        mLastAddedCount = CommonInventoryData.pInstance.pAddedCount;
        if (_Menu != null)
        {
            _Menu.ClearChildren();
            foreach (int category in (int[])[_RuneMainCategory, .. _RuneSubCategories])
            {
                if (FindRunes(category) is { Length: > 0 } runes && _Menu.AddWidget($"{category}") is UiRuneCategoryMenuItem item)
                {
                    item.Setup(category, runes);
                }
            }
        }
        if (_RuneCountText != null)
        {
            _RuneCountText.Text = $"{FindRunes(_RuneMainCategory).Length}";
        }
        ShowRunes(mShownCategory);
    }

    public void OnConfirmSell()
    {
        if (mRuneToSell is { } rune)
        {
            CommonInventoryService.SellItemsV2([rune.UserInventoryID], MAIN_CONTAINER, DataManager.LEVEL, OnHandleSellEvent, rune);
        }
    }

    public void OnCancelSell()
    {
        mRuneToSell = null;
        pState = WidgetState.INTERACTIVE;
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        mShownCategory = _RuneMainCategory;
        _RuneListUI!._RuneItemSelectedEvent += rune => _RuneDetailsUI!.Show(rune);
        _RuneDetailsUI!._OnTriggerSell += AskToSell;
        _RuneDetailsUI._OnTriggerUpgrade += rune => _RuneUpgradeUI!.Show(rune);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        mManager = CharacterTrainingManager.pInstance;
        if (mManager != null)
        {
            mManager._OnRuneEquipped += OnRunesMoved;
            mManager._OnRuneUnequipped += OnRunesMoved;
            mManager._OnRuneUpgradeResult += OnRuneUpgraded;
            Setup();
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (CommonInventoryData.pIsReady && CommonInventoryData.pInstance.pAddedCount != mLastAddedCount)
        {
            // Runes and slots may have arrived. If the inventory was loaded again, some may also be gone.
            _RuneDetailsUI!.CloseIfGone();
            _RuneUpgradeUI!.CloseIfGone();
            Setup();
        }
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (mManager != null)
        {
            mManager._OnRuneEquipped -= OnRunesMoved;
            mManager._OnRuneUnequipped -= OnRunesMoved;
            mManager._OnRuneUpgradeResult -= OnRuneUpgraded;
            mManager = null;
            _RuneDetailsUI!.Close();
            _RuneUpgradeUI!.Close();
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget is UiRuneCategoryMenuItem item)
        {
            ShowRunes(item.pCategory);
        }
    }

    /// <summary>
    /// Returns the runes of a category. Those of the shown character come first, so that they can always be removed; then the best
    /// ones, because runes without a slot are not listed.
    /// </summary>
    private static UserItemData[] FindRunes(int category)
    {
        List<UserItemData> equippedRunes = CharacterTrainingManager.pInstance!.pCurrentCharacterItem is { } character ? RuneLinks.GetRunes(character) : [];
        return [.. (CommonInventoryData.pInstance.GetItems(category) ?? [])
            .OrderByDescending(equippedRunes.Contains).ThenByDescending(DataManager.GetLevel).ThenByDescending(static rune => rune.Item.ItemID)];
    }

    private void ShowRunes(int category)
    {
        UserItemData[] runes = FindRunes(category);
        mShownCategory = runes.Length > 0 ? category : _RuneMainCategory;
        _RuneListUI!.Show(runes.Length > 0 ? runes : FindRunes(_RuneMainCategory));
        foreach (UiRuneCategoryMenuItem item in _Menu == null ? [] : _Menu.pChildWidgets.OfType<UiRuneCategoryMenuItem>())
        {
            item.Mark(item.pCategory == mShownCategory);
        }
    }

    private void OnRunesMoved(UserItemData rune, int slot) => Setup();

    private void OnRuneUpgraded(UserItemData rune, UpgradeResult result) => Setup();

    private void AskToSell(UserItemData rune)
    {
        // A rune that a character has is not sold, because the character would lose it unnoticed.
        if (RuneLinks.GetCharacter(rune) is null)
        {
            mRuneToSell = rune;
            pState = WidgetState.NOT_INTERACTIVE;
            string question = _SellConfirmString.GetLocalizedString()
                .Replace("{COUNT}", GameUtilities.FormatNumber(CharacterInventoryManager.GetSellValue(rune)), StringComparison.Ordinal);
            GameUtilities.DisplayGenericDB("PfUIGenericDB", question, "", Owner, null, nameof(OnConfirmSell), nameof(OnCancelSell));
        }
    }

    private void OnHandleSellEvent(string serviceType, ServiceEvent serviceEvent, float progress, object? response, object? userData)
    {
        if (!serviceEvent.IsFinal())
        {
            return;
        }
        bool isSold = CommonInventoryData.RemoveSold([(UserItemData)userData!], response as CommonInventoryResponse);
        if (this == null)
        {
            return;
        }
        OnCancelSell();
        if (!isSold)
        {
            GameUtilities.ShowFailure(_SellFailedString.GetLocalizedString());
        }
        else if (Owner.ActiveInHierarchy)
        {
            _RuneDetailsUI!.Close();
            Setup();
        }
    }
}

/// <summary>A category of runes, with the number of those that the player has.</summary>
public class UiRuneCategoryMenuItem : UIButton
{
    public UIWidget? _Count;

    /// <summary>Visible while the runes of this category are listed.</summary>
    public Graphic? _Mark;

    public int pCategory { get; private set; }

    public void Setup(int category, UserItemData[] runes)
    {
        pCategory = category;
        pData = runes;
        pText = Array.Find(runes[0].Item.Category ?? [], entry => entry.CategoryId == category)?.CategoryName ?? "";
        if (_Count != null)
        {
            _Count.pText = $"{runes.Length}";
        }
    }

    public void Mark(bool isChosen)
    {
        if (_Mark != null)
        {
            _Mark.Enabled = isChosen;
        }
    }
}
