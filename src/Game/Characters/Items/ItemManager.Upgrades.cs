using System.Linq;
using Brindlemoor.Items;

namespace Brindlemoor.Characters;

public enum UpgradeResult
{
    SUCCESS,

    /// <summary>Luck was against it; it is paid all the same.</summary>
    FAILED,

    /// <summary>Nothing was changed and nothing paid. Where only the connection was lost, the upgrade is finished later.</summary>
    ERROR,
}

public delegate void OnItemUpgradeResult(UpgradeResult result);

public static partial class ItemManager
{
    /// <summary>Sells what is needed in many places: packs, tickets, a little more room.</summary>
    public const int SUNDRIES_STORE = 150;

    /// <summary>An upgrade is under way: a further one would end with an error.</summary>
    public static bool pIsUpgrading => PaidChange.pIsRunning;

    /// <summary>An upgrade that always succeeds.</summary>
    public static void UpgradeItem(UserItemData userItemData, Dictionary<string, string> upgradeParams, int ascendCurrencyCost, int upgradeCost, Currency currencyType, OnItemUpgradeResult callback, IReadOnlyList<UserItemData>? usedCards = null) =>
        UpgradeItem(userItemData, upgradeParams, ascendCurrencyCost, upgradeCost, 100f, currencyType, callback, usedCards);

    /// <summary>Changes an entry against payment. The callback hears once how it ended; the caller has made sure that the player can pay.</summary>
    /// <param name="usedCards">Goes with the payment, here and at the server, and leaves its runes behind.</param>
    public static void UpgradeItem(UserItemData userItemData, Dictionary<string, string> upgradeParams, int ascendCurrencyCost, int upgradeCost, float successProbability, Currency currencyType, OnItemUpgradeResult callback, IReadOnlyList<UserItemData>? usedCards = null)
    {
        bool isPaidWithGems = currencyType == Currency.HARD_CURRENCY && upgradeCost > 0;
        int gemItem = isPaidWithGems ? FindGemItem(upgradeCost) : 0;
        if (isPaidWithGems && gemItem == 0)
        {
            VlxDebug.LogError($"No item stands for an upgrade of {upgradeCost} gems.");
            callback(UpgradeResult.ERROR);
            return;
        }
        bool isLucky = Runtime.Current.Random.Range(0, 100) < successProbability;
        UserItemData[] cards = [.. (usedCards ?? []).Distinct().Where(card => card != userItemData)];
        UserItemData? paidAhead = FindPaidAhead(gemItem);
        var price = new PaidChange.Price(isPaidWithGems ? 0 : Math.Max(upgradeCost, 0), paidAhead is null ? gemItem : 0, SUNDRIES_STORE)
        {
            UsedUp = [.. TakeAscendCurrency(ascendCurrencyCost), .. cards.Select(static card => new UsedUnits(card, card.Quantity)), .. paidAhead is null ? [] : new[] { new UsedUnits(paidAhead, 1) }],
        };
        PaidChange.Begin(userItemData, isLucky ? upgradeParams : [], price, success =>
        {
            if (success)
            {
                RuneLinks.Release(cards);
            }
            callback(!success ? UpgradeResult.ERROR : isLucky ? UpgradeResult.SUCCESS : UpgradeResult.FAILED);
        });
    }

    /// <summary>What a character's next star costs now: nothing when its gems were paid already, for an ascension that failed.</summary>
    public static int GetStarPrice(StarLevelUpData star) =>
        star._CurrencyType == Currency.HARD_CURRENCY && FindPaidAhead(FindGemItem(star._Cost)) is not null ? 0 : star._Cost;

    /// <summary>How much of the currency for evolving the player has.</summary>
    public static int GetAscendCurrency() => GetAscendCurrencyEntries().Sum(static entry => entry.Quantity);

    private static UserItemData[] GetAscendCurrencyEntries() => CommonInventoryData.pInstance.GetItems(ItemCategory.ASCEND_CURRENCY) ?? [];

    private static IEnumerable<UsedUnits> TakeAscendCurrency(int cost)
    {
        foreach (UserItemData entry in GetAscendCurrencyEntries())
        {
            int taken = Math.Min(cost, entry.Quantity);
            if (taken > 0)
            {
                cost -= taken;
                yield return new UsedUnits(entry, taken);
            }
        }
    }

    private static UserItemData? FindPaidAhead(int gemItem) => gemItem == 0 ? null : CommonInventoryData.pInstance.FindItem(gemItem);

    private static int FindGemItem(int gems) =>
        DataManager.pInstance._StarLevelUpData.Find(data => data._CurrencyType == Currency.HARD_CURRENCY && data._Cost == gems)?._GemItemID ?? 0;
}
