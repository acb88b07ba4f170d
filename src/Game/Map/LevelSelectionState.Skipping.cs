using Brindlemoor.Battles;
using Brindlemoor.Items;
using Brindlemoor.Screens;

namespace Brindlemoor.GameFlow;

public partial class LevelSelectionState
{
    public int _SkipTicketItemID = 16626;
    public int _SkipBundelItemID = 16625;
    public LocaleString _BuyTicketsText = new();

    private UiBuyPopup? mUiBuyPopup;

    public int GetSkipTicketQuantity() => CommonInventoryData.pInstance.GetQuantity(_SkipTicketItemID);

    private void OnLevelSkip(LevelData level)
    {
        if (GetSkipTicketQuantity() < 1)
        {
            OfferTickets();
            return;
        }
        pSelectedLevelInfo!._Level = level;
        // The result screen is loaded first, so that energy and ticket are spent only if the loot can be shown.
        ScreenRequest.For<UiResultScreen>(_ResultScreenPrefabPath, CompleteSkip, onGivenUp: RetryDialog.JustClose).Send();
    }

    private void CompleteSkip(UiResultScreen result)
    {
        LevelData level = pSelectedLevelInfo!._Level!;
        bool isScreenOpen = mLevelSelectionUI != null;
        if (!isScreenOpen || (EnergyManager.pInstance != null && !EnergyManager.pInstance.RemoveEnergy(level._EnergyRequired)))
        {
            Destroy(result.Owner);
            if (isScreenOpen)
            {
                UIPetFeedPopup.ShowFeedPopup();
            }
            return;
        }
        List<LootRarity> loot = [];
        for (int i = 0; level._LootBoxRange.Min > i; i++)
        {
            GameData.pInstance!.GetNextItemRarity(loot, pSelectedLevelInfo);
        }
        UiResultScreen.IsSkipTicketUsed = true;
        result.pLootRarityList = loot;
        result.Show(true, pSelectedLevelInfo, false);
        // The ticket is removed only now that the device has stored the level's result. Otherwise a kill in between could cost the
        // ticket without giving its loot.
        CommonInventoryData.pInstance.RemoveItem(_SkipTicketItemID, updateServer: true);
        mLevelSelectionUI!.SetSkipTicketCount(GetSkipTicketQuantity());
    }

    private void OfferTickets()
    {
        mUiBuyPopup = UiBuyPopup.Show(_SkipBundelItemID, 1, ItemManager.GENERAL_STORE_ID, _BuyTicketsText.GetLocalizedString(), OnTicketsPurchased);
        SkipTicketCooldown.Watch(OnCooldownUpdates);
    }

    private void OnCooldownUpdates(double secondsLeft)
    {
        if (mUiBuyPopup != null)
        {
            mUiBuyPopup.UpdateCooldown(secondsLeft);
        }
    }

    private void OnTicketsPurchased(bool success, List<CommonInventoryResponseItem>? bought)
    {
        if (!success)
        {
            if (mLevelSelectionUI != null)
            {
                mLevelSelectionUI.StartRoutine(UpdateTicketsAfterReload(mLevelSelectionUI));
            }
            return;
        }
        SkipTicketCooldown.Begin();
        if (mLevelSelectionUI != null)
        {
            // The tickets may not be in the inventory yet. The player had none before, so the number bought is the number owned.
            mLevelSelectionUI.SetSkipTicketCount(bought!.Count);
        }
    }

    /// <summary>Updates the number of tickets once it is known whether an unanswered purchase was carried out.</summary>
    private IEnumerator UpdateTicketsAfterReload(UiLevelSelect levels)
    {
        yield return Wait.Until(static () => !CommonInventoryData.pInstance.pIsReloadPending);
        levels.SetSkipTicketCount(GetSkipTicketQuantity());
    }
}
