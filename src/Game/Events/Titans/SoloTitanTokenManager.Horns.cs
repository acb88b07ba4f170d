namespace Brindlemoor.Events;

// Horns that were bought or won are worth tokens. They stay in the inventory, and the record of the tokens notes how many have
// counted: so each of them counts once, however it came, and whatever was lost or closed on the way.
public partial class SoloTitanTokenManager
{
    private void CountHorns()
    {
        // An inventory that failed to load is empty, which says nothing about the horns.
        if (CommonInventoryData.pHasFailed || !CommonInventoryData.pIsReady || !GamePairData.pIsReady || !pEvents!.pHasTitans)
        {
            return;
        }
        Dictionary<int, int> counted = pEvents.pBossEventTokenData.CountedHorns;
        bool isChanged = false;
        int tokens = 0;
        foreach (SoloTokensData horn in DataManager.pInstance._SoloTokensData)
        {
            int held = CommonInventoryData.pInstance!.GetQuantity(horn._ItemID);
            int before = counted.GetValueOrDefault(horn._ItemID);
            if (held != before)
            {
                counted[horn._ItemID] = held;
                tokens += Math.Max(held - before, 0) * horn._SoloTokensUnits;
                isChanged = true;
            }
        }
        if (isChanged)
        {
            AddToken(tokens, inClamp: false, inSave: true);
        }
    }
}
