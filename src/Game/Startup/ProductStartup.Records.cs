using Brindlemoor.Ads;
using Brindlemoor.Events;
using Veltrix.Achievement;
using Veltrix.Ad;
using Veltrix.Friends;
using Veltrix.LoadScreens;
using Veltrix.Profile;

namespace Brindlemoor.GameFlow;

public partial class ProductStartup
{
    /// <summary>The larger records that come between the start and the hub, in their order.</summary>
    private static readonly Type[] RecordsAhead =
    [
        typeof(ProductConfig), typeof(GetProductRulesResponse), typeof(ServerDown), typeof(ProductVersion), typeof(AssetVersionList),
        typeof(AdData), typeof(GameDataConfig), typeof(LoadScreenData), typeof(PrefetchList),
        typeof(ParentLoginInfo), typeof(UserInfo), typeof(PairData), typeof(CommonInventoryData), typeof(UserProfileData),
        typeof(DailyBonusAndPromo), typeof(RateTheGame), typeof(ArrayOfUserAchievementTask), typeof(BuddyList), typeof(UserAchievementTaskRedeemableRewards),
    ];
}
