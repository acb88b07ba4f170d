/*
 * Lets the player trade a skip ticket and the level's energy for its loot without a battle.
 * OnLevelSkip loads the result screen, and OnResultScreenLoaded then takes the payment, draws the
 * loot and shows it. Without a ticket, OfferTickets opens the shop popup instead, closed for
 * buying while a cooldown runs. OnTicketsPurchased starts that cooldown by saving its end in
 * GamePairData, where OfferTickets reads it the next time.
 */
using System.Globalization;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

public partial class LevelSelectionState
{
    private const int TICKET_STORE = 150;

    public int _SkipTicketItemID = 16626;
    public int _SkipBundelItemID = 16625;
    public LocaleString _BuyTicketsText = new("Skip tickets let you take a level's loot without a battle.");

    private UiBuyPopup? mUiBuyPopup;

    public int GetSkipTicketQuantity() => CommonInventoryData.FindItem(_SkipTicketItemID)?.Quantity ?? 0;

    private void OnLevelSkip(LevelData level)
    {
        if (GetSkipTicketQuantity() < 1)
        {
            OfferTickets();
            return;
        }
        // The screen comes first: energy and ticket are spent only for loot that is seen.
        pSelectedLevelInfo!._Level = level;
        UICursorManager.ShowExclusiveLoadingGear(true);
        ResourceManager.LoadAssetFromBundle(_ResultScreenPrefabPath, OnResultScreenLoaded, typeof(SceneObject));
    }

    private void OnResultScreenLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        UICursorManager.ShowExclusiveLoadingGear(false);
        if (inObject is not SceneObject template)
        {
            return;
        }
        // The level selection can be gone when the load ends; then nothing is spent, and the
        // unused asset is unloaded.
        if (mLevelSelectionUI == null)
        {
            ResourceManager.Unload(_ResultScreenPrefabPath);
            return;
        }
        LevelData level = pSelectedLevelInfo!._Level!;
        // Energy goes first because this call can refuse: a player who lacks it keeps the ticket.
        if (!EnergyManager.RemoveEnergy(level._EnergyRequired))
        {
            ResourceManager.Unload(_ResultScreenPrefabPath);
            UIPetFeedPopup.ShowFeedPopup();
            return;
        }
        CommonInventoryData.RemoveItem(_SkipTicketItemID, 1);
        mLevelSelectionUI.SetSkipTicketCount(GetSkipTicketQuantity());
        List<LootRarity> loot = [];
        // The same list goes into each call, Min times in all: a minimum of 3 makes three calls, 0
        // makes none.
        for (int i = 0; level._LootBoxRange.Min > i; i++)
        {
            GameData.pInstance!.GetNextItemRarity(loot, pSelectedLevelInfo);
        }
        UiResultScreen.IsSkipTicketUsed = true;
        UiResultScreen result = Instantiate(template).Get<UiResultScreen>()!;
        BundleUser.Add(result.Owner, _ResultScreenPrefabPath);
        result.pLootRarityList = loot;
        result.Show(true, pSelectedLevelInfo, false);
    }

    private void OfferTickets()
    {
        mUiBuyPopup = UiBuyPopup.Show(_SkipBundelItemID, 1, TICKET_STORE, _BuyTicketsText.GetLocalizedString(), OnTicketsPurchased);
        string stored = GamePairData.pPairData?.GetStringValue(DataManager.SKIP_TICKET_CDKEY, "") ?? "";
        // A missing or unreadable time, or one that has been reached, counts as no cooldown and
        // leaves the buy button as it is.
        if (mUiBuyPopup == null || !DateTime.TryParse(stored, CultureInfo.InvariantCulture, out DateTime end) || end <= ServerTime.pCurrentTime)
        {
            return;
        }
        mUiBuyPopup._BuyWidget.pState = WidgetState.DISABLED;
        // The timer gets the time that is left: an end at 12:00:30 seen at 12:00:00 gives 30
        // seconds.
        TimerManager.pInstance!.AddTimer((end - ServerTime.pCurrentTime).TotalSeconds, OnCooldownUpdates);
    }

    private void OnCooldownUpdates(double secondsLeft)
    {
        if (mUiBuyPopup != null)
        {
            mUiBuyPopup.UpdateCooldown(secondsLeft);
        }
    }

    private void OnTicketsPurchased(bool success, List<CommonInventoryResponseItem> bought)
    {
        if (!success)
        {
            return;
        }
        DateTime end = ServerTime.pCurrentTime.AddSeconds(DataManager.pInstance!._SkipTicketCooldownTimer);
        // Written in the invariant culture because OfferTickets parses it that way; with the
        // player's own culture, day and month could change places.
        GamePairData.pPairData?.SetValueAndSave(DataManager.SKIP_TICKET_CDKEY, end.ToString(CultureInfo.InvariantCulture));
        // The bundle holds one ticket until the shop says what is in it.
        if (CommonInventoryData.RemoveItem(_SkipBundelItemID, 1))
        {
            CommonInventoryData.AddItem(_SkipTicketItemID, 1);
        }
        if (mLevelSelectionUI != null)
        {
            mLevelSelectionUI.SetSkipTicketCount(GetSkipTicketQuantity());
        }
    }
}
