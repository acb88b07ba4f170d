namespace Brindlemoor.Events;

/// <summary>The login bonus and the offers, as the downloaded file tells them.</summary>
public partial class DailyBonusAndPromo
{
    public static DailyBonusAndPromo? pInstance => null;

    public static bool pIsReady => true;

    public static void Init()
    {
    }

    public static void Reset()
    {
    }

    /// <summary>The offers that run for the player now.</summary>
    public List<PromoPackage> GetActivePromoPackageOffers() => [];

    /// <summary>The offers that are to begin now.</summary>
    public List<PromoPackage> GetPromoPackageOffers(List<PromoPackageFilter> promoPackageFilters) => [];

    /// <summary>What somebody tells who asks for offers.</summary>
    public class PromoPackageFilter
    {
        public PromoPackageTriggerType _PromoPackageTriggerType;
        public string _Value = "";
    }
}
