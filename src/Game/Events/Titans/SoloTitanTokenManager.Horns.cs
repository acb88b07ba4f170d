namespace Brindlemoor.Events;

// Horns that the player buys or wins are worth tokens. They stay in the inventory, and the token data records how many were counted.
// So each horn counts exactly once, even after a lost response or a closed game.
public partial class SoloTitanTokenManager
{
    private void AddTokensForNewHorns()
    {
        // An inventory that failed to load is empty, so it must not change the counted horns.
        if (CommonInventoryData.pHasFailed || !CommonInventoryData.pIsReady || !GamePairData.pIsReady || !pEvents!.pHasTitans)
        {
            return;
        }
        Dictionary<int, int> counted = pEvents.pBossEventTokenData.CountedHorns;
        bool isChanged = false;
        int tokens = 0;
        foreach (SoloTokensData horn in DataManager.pInstance._SoloTokensData)
        {
            int owned = CommonInventoryData.pInstance!.GetQuantity(horn._ItemID);
            int alreadyCounted = counted.GetValueOrDefault(horn._ItemID);
            if (owned != alreadyCounted)
            {
                counted[horn._ItemID] = owned;
                tokens += Math.Max(owned - alreadyCounted, 0) * horn._SoloTokensUnits;
                isChanged = true;
            }
        }
        if (isChanged)
        {
            AddToken(tokens, inClamp: false, inSave: true);
        }
    }
}
