using System.Linq;
using Brindlemoor.Items;

namespace Brindlemoor.Characters;

public enum UpgradeResult
{
    SUCCESS,

    /// <summary>The upgrade failed by chance; its price was paid anyway.</summary>
    FAILED,

    /// <summary>Nothing was changed or paid. If only the connection was lost, the upgrade is completed later.</summary>
    ERROR,
}

public delegate void OnItemUpgradeResult(UpgradeResult result);

public static partial class ItemManager
{
    /// <summary>Store for items that are needed in many places, such as packs, tickets and additional slots.</summary>
    public const int GENERAL_STORE_ID = 150;

    /// <summary>Whether an upgrade is in progress. Another one would end with an error.</summary>
    public static bool pIsUpgrading => PaidChange.pIsRunning;

    /// <summary>Carries out an upgrade that always succeeds.</summary>
    public static void UpgradeItem(
        UserItemData userItemData,
        Dictionary<string, string> upgradeParams,
        int ascendCurrencyCost,
        int upgradeCost,
        Currency currencyType,
        OnItemUpgradeResult callback,
        IReadOnlyList<UserItemData>? usedCards = null) =>
        UpgradeItem(userItemData, upgradeParams, ascendCurrencyCost, upgradeCost, 100f, currencyType, callback, usedCards);

    /// <summary>
    /// Changes an inventory entry for a price. The callback is called once with the result. The caller must make sure that the player
    /// can pay.
    /// </summary>
    /// <param name="usedCards">Cards that are used up together with the payment, locally and on the server. Their runes stay in the inventory.</param>
    public static void UpgradeItem(
        UserItemData userItemData,
        Dictionary<string, string> upgradeParams,
        int ascendCurrencyCost,
        int upgradeCost,
        float successProbability,
        Currency currencyType,
        OnItemUpgradeResult callback,
        IReadOnlyList<UserItemData>? usedCards = null)
    {
        bool isPaidWithGems = currencyType == Currency.HARD_CURRENCY && upgradeCost > 0;
        int gemItem = isPaidWithGems ? FindGemItem(upgradeCost) : 0;
        if (isPaidWithGems && gemItem == 0)
        {
            VlxDebug.LogError($"There is no store item for an upgrade that costs {upgradeCost} gems.");
            callback(UpgradeResult.ERROR);
            return;
        }
        bool isLucky = Runtime.Current.Random.Range(0, 100) < successProbability;
        UserItemData[] cards = [.. (usedCards ?? []).Distinct().Where(card => card != userItemData)];
        UserItemData? prepaidItem = FindPrepaidItem(gemItem);
        var price = new PaidChange.Price(isPaidWithGems ? 0 : Math.Max(upgradeCost, 0), prepaidItem is null ? gemItem : 0, GENERAL_STORE_ID)
        {
            UsedUp =
            [
                .. GetUsedAscendCurrency(ascendCurrencyCost),
                .. cards.Select(static card => new UsedUnits(card, card.Quantity)),
                .. prepaidItem is null ? [] : new[] { new UsedUnits(prepaidItem, 1) },
            ],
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

    /// <summary>Returns the current price of a character's next star. It is 0 if the gems were already paid for an ascension that failed.</summary>
    public static int GetStarPrice(StarLevelUpData star) =>
        star._CurrencyType == Currency.HARD_CURRENCY && FindPrepaidItem(FindGemItem(star._Cost)) is not null ? 0 : star._Cost;

    /// <summary>Returns how much stardust, the currency for ascending, the player has.</summary>
    public static int GetAscendCurrency() => GetAscendCurrencyEntries().Sum(static entry => entry.Quantity);

    private static UserItemData[] GetAscendCurrencyEntries() => CommonInventoryData.pInstance.GetItems(ItemCategory.ASCEND_CURRENCY) ?? [];

    private static IEnumerable<UsedUnits> GetUsedAscendCurrency(int cost)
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

    /// <summary>Returns the item from an upgrade that was paid with gems but failed, or null. It pays for the next try.</summary>
    private static UserItemData? FindPrepaidItem(int gemItem) => gemItem == 0 ? null : CommonInventoryData.pInstance.FindItem(gemItem);

    /// <summary>Returns the ID of the item whose purchase pays this number of gems, or 0. Gems can only be spent in the store.</summary>
    private static int FindGemItem(int gems) =>
        DataManager.pInstance._StarLevelUpData.Find(data => data._CurrencyType == Currency.HARD_CURRENCY && data._Cost == gems)?._GemItemID ?? 0;
}
