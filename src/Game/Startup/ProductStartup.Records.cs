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
    /// <summary>
    /// The larger data types that are read between the start and the hub, in the order in which they are needed. They are prepared in
    /// the background, because the first record of a type takes long to read.
    /// </summary>
    private static readonly Type[] PreloadedRecordTypes =
    [
        typeof(ProductConfig), typeof(GetProductRulesResponse), typeof(ServerDown), typeof(ProductVersion), typeof(AssetVersionList),
        typeof(AdData), typeof(GameDataConfig), typeof(LoadScreenData), typeof(PrefetchList),
        typeof(ParentLoginInfo), typeof(UserInfo), typeof(PairData), typeof(CommonInventoryData), typeof(UserProfileData),
        typeof(DailyBonusAndPromo), typeof(RateTheGame), typeof(ArrayOfUserAchievementTask), typeof(BuddyList), typeof(UserAchievementTaskRedeemableRewards),
    ];
}
