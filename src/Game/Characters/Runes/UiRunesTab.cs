using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>The tab of the runes: their kinds above, those of one kind below, and panels for a single one.</summary>
public class UiRunesTab : UI
{
    private const int MAIN_CONTAINER = 1;

    public UIMenu? _Menu;
    public UiRuneList? _RuneListUI;
    public UiRuneDetails? _RuneDetailsUI;
    public UiRuneUpgrade? _RuneUpgradeUI;

    /// <summary>The category of all runes, and further ones in which only some of them lie.</summary>
    public int _RuneMainCategory;
    public int[] _RuneSubCategories = [];
    public TextElement? _RuneCountText;
    public LocaleString _SellConfirmString = new("Sell it for {COUNT} coins?");
    public LocaleString _SellFailedString = new("The sale was not confirmed. Please look again in a moment.");

    private CharacterTrainingManager? mManager;
    private UserItemData? mRuneToSell;
    private int mShownCategory;

    /// <summary>What had come to the inventory at the last look.</summary>
    private int mArrivals;

    /// <summary>Lists the kinds that the player has, and the runes of the chosen one.</summary>
    public void Setup()
    {
        mArrivals = CommonInventoryData.pInstance.pArrivals;
        if (_Menu != null)
        {
            _Menu.ClearChildren();
            foreach (int category in (int[])[_RuneMainCategory, .. _RuneSubCategories])
            {
                if (Find(category) is { Length: > 0 } runes && _Menu.AddWidget($"{category}") is UiRuneCategoryMenuItem item)
                {
                    item.Setup(category, runes);
                }
            }
        }
        if (_RuneCountText != null)
        {
            _RuneCountText.Text = $"{Find(_RuneMainCategory).Length}";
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
        if (CommonInventoryData.pIsReady && CommonInventoryData.pInstance.pArrivals != mArrivals)
        {
            // Runes and places may have come, and also gone, when the inventory was read again.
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

    /// <summary>What the shown character wears comes first, so that it can be taken off, then the best: whatever lacks a place isn't listed.</summary>
    private static UserItemData[] Find(int category)
    {
        List<UserItemData> worn = CharacterTrainingManager.pInstance!.pCurrentCharacterItem is { } character ? RuneLinks.GetRunes(character) : [];
        return [.. (CommonInventoryData.pInstance.GetItems(category) ?? [])
            .OrderByDescending(worn.Contains).ThenByDescending(DataManager.GetLevel).ThenByDescending(static rune => rune.Item.ItemID)];
    }

    private void ShowRunes(int category)
    {
        UserItemData[] runes = Find(category);
        mShownCategory = runes.Length > 0 ? category : _RuneMainCategory;
        _RuneListUI!.Show(runes.Length > 0 ? runes : Find(_RuneMainCategory));
        foreach (UiRuneCategoryMenuItem item in _Menu == null ? [] : _Menu.pChildWidgets.OfType<UiRuneCategoryMenuItem>())
        {
            item.Mark(item.pCategory == mShownCategory);
        }
    }

    private void OnRunesMoved(UserItemData rune, int slot) => Setup();

    private void OnRuneUpgraded(UserItemData rune, UpgradeResult result) => Setup();

    private void AskToSell(UserItemData rune)
    {
        // Whoever carries the rune would lose it unseen.
        if (RuneLinks.GetCharacter(rune) is null)
        {
            mRuneToSell = rune;
            pState = WidgetState.NOT_INTERACTIVE;
            string question = _SellConfirmString.GetLocalizedString().Replace("{COUNT}", $"{CharacterInventoryManager.GetSellValue(rune)}", StringComparison.Ordinal);
            GameUtilities.DisplayGenericDB("PfUIGenericDB", question, rune.Item.ItemName, Owner, null, nameof(OnConfirmSell), nameof(OnCancelSell));
        }
    }

    private void OnHandleSellEvent(string serviceType, ServiceEvent serviceEvent, float progress, object? answer, object? userData)
    {
        if (!serviceEvent.IsFinal())
        {
            return;
        }
        bool isSold = CommonInventoryData.TakeSold([(UserItemData)userData!], answer as CommonInventoryResponse);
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

/// <summary>A kind of runes, with the number of those that the player has.</summary>
public class UiRuneCategoryMenuItem : UIButton
{
    public UIWidget? _Count;

    /// <summary>Seen while the runes of this kind are listed.</summary>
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
