/*
 * Fills the reward menu from mProcessedRewardData and runs the sale of characters from it.
 * PopulateRewardCardMenu has to create the cards before ShowSummaryButtons runs, because
 * SetSellMode looks through them to decide whether the sell button stays. From then on, taps
 * arrive in OnClick and OnSelected, which share mSellModeActive and mItemsToSell. A sale goes from
 * Sell to the inventory service and comes back in OnHandleSellEvent, which removes the cards at
 * once or leaves that to VerifySale.
 */
using System.Linq;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// The list of all cards, with equal ones merged, in which characters can be viewed or sold.
public partial class UiRewardDisplay
{
    private const string CARD = "RewardCard";
    /// <summary>
    /// Name of the child widget that Mark shows or hides on a card.
    /// </summary>
    private const string CHOSEN = "Selected";

    /// <summary>Height of the stars and the name, which only the cards of heroes have below their frame.</summary>
    private const float STARS_AND_NAME_HEIGHT = 82f;

    /// <summary>
    /// Starts the selection on the first click and sells the selected cards on the next.
    /// </summary>
    public UIButton _SellButton;
    public UIButton _CancelButton;

    /// <summary>Asks the player to select cards to sell, and shows what the selected ones are worth.</summary>
    public UIWidget? _SellHint;

    public LocaleString _ChooseText = new("Tap the heroes that you want to sell.");
    public LocaleString _WorthText = new("Sell for {0} coins?");
    public LocaleString _SaleFailedText = new("The sale was not confirmed. In a moment you will see what came of it.");

    public Color _Backdrop = Color.Black;

    /// <summary>
    /// Emptied at each call of SetSellMode, so a selection never outlives the mode in which it was
    /// made.
    /// </summary>
    private readonly List<UiRewardCardThumbnail> mItemsToSell = [];
    private bool mSellModeActive;

    /// <summary>
    /// Evaluated anew at each use, so it reflects cards that were added or removed since. Other
    /// kinds of widgets in the menu are skipped.
    /// </summary>
    private IEnumerable<UiRewardCardThumbnail> pCards => _RewardCardMenu.pChildWidgets.OfType<UiRewardCardThumbnail>();

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _LootBox || widget == _CardInfo)
        {
            OnLootBoxTapped();
        }
        else if (widget == _ClaimAllButton)
        {
            ClaimAll();
        }
        else if (widget == _OkButton)
        {
            OnHandleOk();
        }
        else if (widget == _CancelButton)
        {
            SetSellMode(false);
        }
        else if (widget == _SellButton && mSellModeActive)
        {
            // With nothing selected, this only ends the selection.
            Sell();
        }
        else if (widget == _SellButton)
        {
            SetSellMode(true);
        }
    }

    protected override void OnSelected(UIWidget? widget, UI fromUI)
    {
        base.OnSelected(widget, fromUI);
        if (fromUI != _RewardCardMenu || widget is not UiRewardCardThumbnail { pIsCharacter: true } card)
        {
            return;
        }
        if (mSellModeActive)
        {
            // Remove returns true if the card was selected, so one call both deselects it and
            // tells which way to toggle. Whether the card can be sold isn't checked here;
            // SetSellMode has disabled those that can't.
            bool isChosen = !mItemsToSell.Remove(card);
            if (isChosen)
            {
                mItemsToSell.Add(card);
            }
            Mark(card, isChosen);
            ShowSellHint();
        }
        else if (CharacterTrainingManager.pInstance != null)
        {
            CharacterTrainingManager details = CharacterTrainingManager.pInstance;
            details.pDisableRuneButtons = details.pDisableEvolveButtons = details.pDisableTrainButtons = true;
            details.LoadUI(CharacterTab.GENERAL, (UserItemData)card.pData!, null);
        }
    }

    private static void Mark(UIWidget card, bool isChosen)
    {
        UIWidget? mark = card.FindWidget(CHOSEN);
        if (mark != null)
        {
            mark.pVisible = isChosen;
        }
    }

    /// <summary>
    /// Characters merge only at equal level and star level, since a card stands for one state of
    /// them: the same character at levels 1 and 5 gets two cards. For other items the ID is enough.
    /// </summary>
    private static bool IsSameCard(UserItemData a, UserItemData b) =>
        a.Item.ItemID == b.Item.ItemID
        && (!ItemCategory.IsCharacter(a.Item)
            || (DataManager.GetLevel(a) == DataManager.GetLevel(b) && DataManager.GetStarLevel(a) == DataManager.GetStarLevel(b)));

    private void CountForMissions(UserItemData character)
    {
        if (DataManager.pInstance.GetCharacterStats(character.Item.ItemID) is not { _RarityType: var rarity })
        {
            return;
        }
        if (mPackItem is null && character.UserItemAttributes?.KeyExists(DataManager.DROP_TIME) != true)
        {
            // Characters from boxes and packs were counted when they got their stats.
            RewardManager.CountNewCharacter(character);
        }
        if (rarity == RarityType.RARE && AchievementManager.pInstance != null)
        {
            AchievementManager.pInstance.SetAchievement(AchievementType.COLLECT_RARE);
        }
    }

    private void PopulateRewardCardMenu()
    {
        List<RewardData> merged = [];
        foreach (RewardData card in mProcessedRewardData)
        {
            // Rewards without an inventory entry have nothing to compare, so each keeps its own
            // card.
            if (card is not { pType: RewardCategory.ITEM, pItemData: UserItemData entry })
            {
                merged.Add(card);
                continue;
            }
            if (ItemCategory.IsCharacter(entry.Item))
            {
                // Runs for each entry before merging, so three equal characters count three times
                // although they share a card.
                CountForMissions(entry);
            }
            if (merged.Find(other => other.pItemData is UserItemData otherEntry && IsSameCard(otherEntry, entry)) is not { } mergedCard)
            {
                // A new object keeps the merged quantity and entries out of mProcessedRewardData.
                mergedCard = new RewardData { pType = card.pType, pItemData = entry, pQuantity = card.pQuantity };
                merged.Add(mergedCard);
            }
            else
            {
                // A quantity of 0 stands for a single item, as AddItemReward passes it for an
                // entry of one. So 0 and 0 give 2, and 3 and 0 give 4.
                mergedCard.pQuantity = Math.Max(mergedCard.pQuantity, 1) + Math.Max(card.pQuantity, 1);
            }
            mergedCard.pEntries.AddRange(card.pEntries);
        }
        foreach (RewardData card in merged)
        {
            ((UiRewardCardThumbnail)_RewardCardMenu.AddWidget(CARD)!).Setup(card);
        }
        FitSheet();
    }

    /// <summary>Reduces the height of the sheet to what its cards need.</summary>
    private void FitSheet()
    {
        if (_RewardCardMenu.pLayoutGroup is not GridLayout { Count: > 0 } grid || _RewardCardMenu._ViewPortRectTransform == null)
        {
            return;
        }
        ElementRect sheet = _RewardCardMenu.pRectTransform;
        // Rounds up, so a partly filled row counts: 7 cards in 3 columns give (7 + 2) / 3 = 3
        // rows.
        int rows = (_RewardCardMenu.pChildWidgets.Count + grid.Count - 1) / grid.Count;
        // Looks only at the last row, here the cards after the first 6. If none of them shows
        // stars, the space kept for these below the grid is dropped. This must come before the
        // edges are computed, which include the padding.
        if (!pCards.Skip((rows - 1) * grid.Count).Any(static card => card._StarsParent != null && card._StarsParent.pVisible))
        {
            grid.Padding = grid.Padding with { Bottom = grid.Padding.Bottom - STARS_AND_NAME_HEIGHT };
        }
        float edges = sheet.Size.Y - _RewardCardMenu._ViewPortRectTransform.Size.Y + grid.Padding.Size.Y;
        // There is one gap fewer than rows: 3 rows of 100 with a spacing of 10 need 330 - 10 =
        // 320, plus the edges.
        float requiredHeight = edges + (rows * (grid.CellSize.Y + grid.Spacing.Y)) - grid.Spacing.Y;
        // The maximum with 0 means that the sheet can shrink but never grow; rows that don't fit
        // leave its height unchanged.
        sheet.SizeDelta = sheet.SizeDelta with { Y = sheet.SizeDelta.Y - Math.Max(sheet.Size.Y - requiredHeight, 0f) };
    }

    private void ShowSummaryButtons()
    {
        if (_OkButton != null)
        {
            _OkButton.pVisible = true;
        }
        // Must precede SetSellMode, which can hide this button but not show it again.
        _SellButton.pVisible = mAllowSell;
        SetSellMode(false);
    }

    /// <summary>Starts or ends the selection of cards to sell. Nothing is selected afterwards.</summary>
    private void SetSellMode(bool isActive)
    {
        mSellModeActive = isActive;
        _CancelButton.pVisible = isActive;
        if (_OkButton != null)
        {
            _OkButton.pVisible = !isActive;
        }
        // The marks have to go before the list is cleared, as it is the only record of which cards
        // carry one.
        mItemsToSell.ForEach(static card => Mark(card, isChosen: false));
        mItemsToSell.Clear();
        ShowSellHint();
        bool canSell = false;
        foreach (UiRewardCardThumbnail card in pCards)
        {
            card.pState = isActive && !card.pCanBeSold ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
            canSell |= card.pCanBeSold;
        }
        _SellButton.pVisible &= canSell;
    }

    private void ShowSellHint()
    {
        if (_SellHint != null)
        {
            // Adds up entries, not cards: a card merged from three entries worth 50 each
            // contributes 150.
            int totalValue = mItemsToSell.SelectMany(static card => card.pEntries).Sum(CharacterInventoryManager.GetSellValue);
            _SellHint.pVisible = mSellModeActive;
            _SellHint.pText = (mItemsToSell.Count > 0 ? _WorthText : _ChooseText)
                .GetLocalizedString()
                .Replace("{0}", GameUtilities.FormatNumber(totalValue), StringComparison.Ordinal);
        }
    }

    private void Sell()
    {
        // Copied first, because SetSellMode clears the list.
        UiRewardCardThumbnail[] sold = [.. mItemsToSell];
        SetSellMode(false);
        if (sold.Length > 0)
        {
            // Blocks input until the final service event, so the same cards can't be sent twice.
            pState = WidgetState.DISABLED;
            // A merged card contributes the IDs of all its entries, so it is sold as a whole.
            int[] entries = [.. sold.SelectMany(static card => card.pEntries).Select(static entry => entry.UserInventoryID)];
            CommonInventoryService.SellItemsV2(entries, 1, DataManager.LEVEL, OnHandleSellEvent, sold);
        }
    }

    private void OnHandleSellEvent(string serviceType, ServiceEvent serviceEvent, float progress, object? obj, object? userData)
    {
        if (!serviceEvent.IsFinal())
        {
            return;
        }
        var cards = (UiRewardCardThumbnail[])userData!;
        // Done before the check below, so that the inventory data is updated even if the display
        // is gone by the time the reply arrives.
        bool isSold = CommonInventoryData.RemoveSold(cards.SelectMany(static card => card.pEntries), obj as CommonInventoryResponse);
        if (this == null)
        {
            return;
        }
        pState = WidgetState.INTERACTIVE;
        if (isSold)
        {
            Remove(cards);
            return;
        }
        StartRoutine(VerifySale(cards));
        GameUtilities.ShowFailure(_SaleFailedText.GetLocalizedString());
    }

    /// <summary>Disables selling until the inventory has been loaded again, then removes the cards if they were sold.</summary>
    private IEnumerator VerifySale(UiRewardCardThumbnail[] cards)
    {
        _SellButton.pState = WidgetState.DISABLED;
        yield return Wait.Until(static () => !CommonInventoryData.pInstance.pIsReloadPending);
        _SellButton.pState = WidgetState.INTERACTIVE;
        // An entry that is missing after the reload shows that the sale went through. There is a
        // first card because Sell sends no empty selection.
        if (CommonInventoryData.pInstance.FindItemByUserInventoryID(cards[0].pEntries[0].UserInventoryID) is null)
        {
            // A sale includes all cards or none, so it is enough to check the first.
            Remove(cards);
        }
    }

    private void Remove(UiRewardCardThumbnail[] sold)
    {
        Array.ForEach(sold, card => _RewardCardMenu.RemoveWidget(card, destroy: true, removeReferences: true));
        // Checks the remaining cards again, which hides the sell button once none of them can be
        // sold.
        SetSellMode(false);
    }
}
