using System.Globalization;
using System.Linq;

namespace Brindlemoor.Events;

// Decides which offers are running and which ones begin.
public partial class DailyBonusAndPromo
{
    public const string LOGIN_SESSSION_COUNT_KEY = "SessionCount";
    public const string PROMO_PACKAGE_KEY = "PromoPackageOffer";

    public enum PromoPackageStatus
    {
        Available,
        Active,
        Expired,
        Purchased,
    }

    public Promo? GetPromoBySlotName(string inSlotName) =>
        string.IsNullOrEmpty(inSlotName) ? null : PromoData.Find(promo => promo.SlotName == inSlotName);

    /// <summary>
    /// Returns the best deal for the player. Deals for the player's gender take precedence over those for everyone. Of these, it is
    /// the one with the highest minimum account age that the player's account has reached.
    /// </summary>
    public DealOfTheDayPromo? GetBestDeal(Promo? promo)
    {
        List<DealOfTheDayPromo> deals = promo?.Deal ?? [];
        List<DealOfTheDayPromo> matching = deals.FindAll(static deal => deal.GenderType == UserInfo.GetGender());
        if (matching.Count == 0)
        {
            matching = deals.FindAll(static deal => deal.GenderType is null);
        }
        return GetAccountDays() is { } age
            ? matching.OrderByDescending(static deal => deal.DaysOlder ?? int.MinValue).FirstOrDefault(deal => deal.DaysOlder is null || deal.DaysOlder <= age)
            : matching.FirstOrDefault();
    }

    /// <summary>Returns the status of the last run of an offer, whether it can be repeated or not.</summary>
    public PromoPackageStatus GetPackageOfferStatus(PromoPackage package) => package.GetOfferDetails() switch
    {
        { mOfferPurchased: true } => PromoPackageStatus.Purchased,
        { } details when package.GetEnd(details) is { } end => ServerTime.pCurrentTime < end ? PromoPackageStatus.Active : PromoPackageStatus.Expired,
        _ => PromoPackageStatus.Available,
    };

    /// <summary>Returns the offers that are running for the player.</summary>
    public List<PromoPackage> GetActivePromoPackageOffers() => PromoPackages.FindAll(package => GetPackageOfferStatus(package) == PromoPackageStatus.Active);

    /// <summary>Returns the offers that can run now: active ones, and available ones whose triggers match the filters.</summary>
    public List<PromoPackage> GetPromoPackageOffers(List<PromoPackageFilter> promoPackageFilters) =>
        PromoPackages.FindAll(package => GetPackageOfferStatusForRepeat(package) switch
        {
            PromoPackageStatus.Active => true,
            PromoPackageStatus.Available => IsTriggered(package, promoPackageFilters),
            _ => false,
        });

    public List<PromoPackage> GetPromoPackageOffers(List<PromoPackageTriggerType> types) =>
        [.. types.SelectMany(type => GetPromoPackageOffers([new PromoPackageFilter { _PromoPackageTriggerType = type }]))];

    /// <summary>Starts the offers that are triggered by a completed level. Land, difficulty and level count from 1.</summary>
    public List<PromoPackage> StartOffers(SelectedLevelInfo level) => StartOffers(
        (PromoPackageTriggerType.Land, level.pLandIndex + 1),
        (PromoPackageTriggerType.Difficulty, level.pDifficultyIndex + 1),
        (PromoPackageTriggerType.Level, level.pLevelIndex + 1));

    /// <summary>Starts the offers that are triggered by an event in the game, and returns those that have begun.</summary>
    public List<PromoPackage> StartOffers(params ReadOnlySpan<(PromoPackageTriggerType Type, int Value)> occasion)
    {
        List<PromoPackageFilter> filters = [];
        foreach ((PromoPackageTriggerType type, int value) in occasion)
        {
            filters.Add(new PromoPackageFilter { _PromoPackageTriggerType = type, _Value = value.ToString(CultureInfo.InvariantCulture) });
        }
        List<PromoPackage> started = GetPromoPackageOffers(filters).FindAll(package => GetPackageOfferStatus(package) != PromoPackageStatus.Active);
        started.ForEach(static package => package.StartPackage());
        // A repeated offer doesn't start before its pause is over.
        started.RemoveAll(package => GetPackageOfferStatus(package) != PromoPackageStatus.Active);
        if (started.Count > 0)
        {
            UserState.Save();
        }
        return started;
    }

    /// <summary>
    /// Returns the status with repeats included. An offer that is <see cref="PromoPackageStatus.Active"/> can start at once, one that
    /// is <see cref="PromoPackageStatus.Available"/> needs a matching trigger.
    /// </summary>
    public PromoPackageStatus GetPackageOfferStatusForRepeat(PromoPackage package)
    {
        if (package.GetOfferDetails() is not { } details)
        {
            return PromoPackageStatus.Available;
        }
        if (details.pIsBuyer)
        {
            return IsAvailableForRepeat(package, details, details.pStart ?? DateTime.MinValue) ? PromoPackageStatus.Active : PromoPackageStatus.Purchased;
        }
        if (package.GetEnd(details) is not { } end)
        {
            return PromoPackageStatus.Available;
        }
        return ServerTime.pCurrentTime < end || IsAvailableForRepeat(package, details, package.GetEnd(details, package.RepeatTriggerNonBuyer)!.Value)
            ? PromoPackageStatus.Active
            : PromoPackageStatus.Expired;
    }

    /// <summary>Whether an offer can be repeated: <paramref name="time"/> has come, and the maximum number of repeats is not exceeded.</summary>
    public bool IsAvailableForRepeat(PromoPackage package, PromoPackageDetails details, DateTime time)
    {
        (int limit, int count) = details.pIsBuyer ? (package.RepeatCountBuyer, details.mBuyersCount) : (package.RepeatCountNonBuyer, details.mNonBuyersCount);
        return package.Repeat && ServerTime.pCurrentTime >= time && (limit == -1 || count <= limit);
    }

    /// <summary>Whether the player's gender and account age match the package.</summary>
    public bool IsPackageOfferValid(PromoPackage package) =>
        (package.GenderType is null or Gender.Unknown || package.GenderType == UserInfo.GetGender())
        && (package.DaysOlder is not { } days || GetAccountDays() is not { } age || age <= days);

    public bool CheckLoginSessions(PromoPackage package, PromoPackageTrigger trigger) =>
        ReadNumber(trigger.Value, "Could not parse login session data from xml") is { } sessions
        && (UserState.pPairData?.GetIntValue(LOGIN_SESSSION_COUNT_KEY, 1) ?? 1) >= sessions
        && IsPackageOfferValid(package);

    /// <summary>Whether the player owns the trigger's item, or doesn't own it, as the trigger requires.</summary>
    public bool GetPromoForInventoryItems(PromoPackage package, PromoPackageTrigger trigger) =>
        trigger.Value.Length > 0
        && ReadNumber(trigger.Value, "@@@@@ Failed to read the itemID from xml @@@@@@ ") is { } item
        && CommonInventoryData.pInstance.FindItem(item) is not null == (trigger.Owns ?? false)
        && IsPackageOfferValid(package);

    /// <summary>Whether the player has bought the trigger's item.</summary>
    public bool GetPromoForItem(PromoPackage package, PromoPackageTrigger trigger, string value) =>
        trigger.Value.Length > 0 && trigger.Value == value && IsPackageOfferValid(package);

    /// <summary>Whether a number, such as the level, meets the trigger's condition.</summary>
    public bool GetPromoForLevelValue(PromoPackage package, PromoPackageTrigger trigger, string value) =>
        ReadNumber(trigger.Value, "Level String could not be parsed") is { } limit
        && ReadNumber(value, "Current Level String could not be parsed") is { } current
        && trigger.Evaluation switch
        {
            EvaluationType.Greater => current > limit,
            EvaluationType.Equals => current == limit,
            EvaluationType.Lesser => current < limit,
            _ => false,
        }
        && IsPackageOfferValid(package);

    private static int? GetAccountDays() => UserInfo.pInstance?.CreationDate is { } created ? (int)(ServerTime.pCurrentTime - created).TotalDays : null;

    private static int? ReadNumber(string text, string errorMessage)
    {
        if (int.TryParse(text, CultureInfo.InvariantCulture, out int number))
        {
            return number;
        }
        VlxDebug.LogError(errorMessage);
        return null;
    }

    /// <summary>Whether the package has triggers for the type of every filter, and all of them are fulfilled.</summary>
    private bool IsTriggered(PromoPackage package, List<PromoPackageFilter> filters)
    {
        bool result = false;
        foreach (PromoPackageFilter filter in filters)
        {
            List<PromoPackageTrigger> triggers = package.TriggerData.FindAll(trigger => trigger.Type == filter._PromoPackageTriggerType);
            if (triggers.Count == 0)
            {
                return false;
            }
            foreach (PromoPackageTrigger trigger in triggers)
            {
                result = trigger.Type switch
                {
                    PromoPackageTriggerType.Session => CheckLoginSessions(package, trigger),
                    PromoPackageTriggerType.StoreEnter => GetPromoForInventoryItems(package, trigger),
                    PromoPackageTriggerType.StorePurchase => GetPromoForItem(package, trigger, filter._Value),
                    PromoPackageTriggerType.Scene or PromoPackageTriggerType.Mission or PromoPackageTriggerType.Task => result,
                    _ => GetPromoForLevelValue(package, trigger, filter._Value),
                };
                if (!result)
                {
                    return false;
                }
            }
        }
        return result;
    }

    /// <summary>Describes an event in the game, such as a completed level, to compare it with the triggers of offers.</summary>
    public class PromoPackageFilter
    {
        public PromoPackageTriggerType _PromoPackageTriggerType;
        public string _Value = "";
    }
}
