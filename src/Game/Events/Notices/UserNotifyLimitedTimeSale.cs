using System.Linq;

namespace Brindlemoor.Events;

/// <summary>
/// Shows the offer that ends soonest; each offer is shown once. Once the scene is ready, this class also starts the offers that
/// depend on the player's level.
/// </summary>
public class UserNotifyLimitedTimeSale : UserNotifyBrm
{
    /// <summary>Returns the offer to show, or null if the player has seen all of them.</summary>
    public static PromoPackage? FindOffer(IEnumerable<PromoPackage> active) =>
        active.Where(static package => package.GetOfferDetails() is { mOfferShowed: false }).MinBy(static package => package.GetOfferEndTime());

    protected override void OnCreated() => CommonLevelBrm.OnLevelReady += StartOffers;

    protected override void OnDestroyed() => CommonLevelBrm.OnLevelReady -= StartOffers;

    protected override void OnWaitBeginImpl()
    {
        if (DailyBonusAndPromo.pInstance is { } offers && FindOffer(offers.GetActivePromoPackageOffers()) is { } package && AreTutorialsCompleted())
        {
            Open(
                () => UILimitedTimeSalePopup.LoadLimitedTimeSalePopup(package),
                static end => UILimitedTimeSalePopup.OnExit += end,
                static end => UILimitedTimeSalePopup.OnExit -= end);
        }
        else
        {
            OnWaitEnd();
        }
    }

    private static void StartOffers(string scene)
    {
        CommonLevelBrm.OnLevelReady -= StartOffers;
        DailyBonusAndPromo.pInstance?.StartOffers(
            (PromoPackageTriggerType.Level, PlayerProgress.GetPlayerProgress()?._LandsProgress.Sum(static land => land._CurrentLevelIndex) ?? 0));
    }
}
