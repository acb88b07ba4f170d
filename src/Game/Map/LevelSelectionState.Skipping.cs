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
        // The screen comes first: energy and ticket are spent only for loot that is seen.
        ScreenRequest.For<UiResultScreen>(_ResultScreenPrefabPath, TakeLoot, onGivenUp: () => { }).Send();
    }

    private void TakeLoot(UiResultScreen result)
    {
        LevelData level = pSelectedLevelInfo!._Level!;
        bool isStillThere = mLevelSelectionUI != null;
        if (!isStillThere || (EnergyManager.pInstance != null && !EnergyManager.pInstance.RemoveEnergy(level._EnergyRequired)))
        {
            Destroy(result.Owner);
            if (isStillThere)
            {
                UIPetFeedPopup.ShowFeedPopup();
            }
            return;
        }
        CommonInventoryData.pInstance.RemoveItem(_SkipTicketItemID, updateServer: true);
        mLevelSelectionUI!.SetSkipTicketCount(GetSkipTicketQuantity());
        List<LootRarity> loot = [];
        for (int i = 0; level._LootBoxRange.Min > i; i++)
        {
            GameData.pInstance!.GetNextItemRarity(loot, pSelectedLevelInfo);
        }
        UiResultScreen.IsSkipTicketUsed = true;
        result.pLootRarityList = loot;
        result.Show(true, pSelectedLevelInfo, false);
    }

    private void OfferTickets()
    {
        mUiBuyPopup = UiBuyPopup.Show(_SkipBundelItemID, 1, ItemManager.SUNDRIES_STORE, _BuyTicketsText.GetLocalizedString(), OnTicketsPurchased);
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
                mLevelSelectionUI.StartRoutine(CountWhenKnown(mLevelSelectionUI));
            }
            return;
        }
        SkipTicketCooldown.Begin();
        if (mLevelSelectionUI != null)
        {
            // The tickets may still wait for their definition; there were none before.
            mLevelSelectionUI.SetSkipTicketCount(bought!.Count);
        }
    }

    /// <summary>They may be paid, though nobody has said so.</summary>
    private IEnumerator CountWhenKnown(UiLevelSelect levels)
    {
        yield return Wait.Until(static () => !CommonInventoryData.pInstance.pIsInDoubt);
        levels.SetSkipTicketCount(GetSkipTicketQuantity());
    }
}
