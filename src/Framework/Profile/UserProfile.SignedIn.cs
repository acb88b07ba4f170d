using Veltrix.Achievement;

namespace Veltrix.Profile;

public partial class UserProfile
{
    private static UserProfile? mOwnLoader;

    /// <summary>The questions that profiles answer, once they were asked for.</summary>
    public static ProfileQuestionData? pQuestionData { get; set; }

    /// <summary>The signed-in user's profile; none until it has been loaded.</summary>
    public static UserProfileData? pProfileData { get; private set; }

    /// <summary>The signed-in user's profile could not be loaded; another <see cref="Init()"/> tries again.</summary>
    public static bool pHasFailed { get; private set; }

    /// <summary>Begins to load the signed-in user's profile.</summary>
    public static void Init()
    {
        pHasFailed = false;
        mOwnLoader = new UserProfile();
        ProfileService.GetUserProfile(mOwnLoader.ServiceEventHandler, mOwnLoader);
    }

    /// <summary>Takes a profile that came with another answer.</summary>
    public static void Init(UserProfileData profile)
    {
        pProfileData = profile;
        pHasFailed = false;
        DistributeData();
    }

    /// <summary>An empty profile.</summary>
    public static void InitDefault() => pProfileData = new UserProfileData
    {
        GameCurrency = 0,
        CashCurrency = 0,
        AvatarInfo = new AvatarDisplayData { UserInfo = new UserInfo(), Achievements = [new UserAchievementInfo()] },
    };

    public static void Reset()
    {
        pProfileData = null;
        pHasFailed = false;
        mOwnLoader = null;
    }

    /// <summary>Hands the parts of the profile to those who keep them.</summary>
    public static void DistributeData()
    {
        if (pProfileData?.AvatarInfo is not { } view)
        {
            return;
        }
        if (view.Achievements is not null)
        {
            UserRankData.Init(view.Achievements);
        }
        if (view.UserInfo is not null)
        {
            UserInfo.Init(view.UserInfo);
        }
    }

    private static void OnOwnProfile(ServiceEvent end, UserProfileData? profile, UserProfile? loader)
    {
        if (loader is not null && loader != mOwnLoader)
        {
            // Of a user who has signed out meanwhile.
            return;
        }
        if (profile is null)
        {
            VlxDebug.LogError(end == ServiceEvent.ERROR ? "WEB SERVICE CALL GetUserProfile FAILED!!!" : "WEB SERVICE CALL GetUserProfile RETURNED NO DATA!!!");
        }
        pProfileData = profile ?? pProfileData;
        pHasFailed = pProfileData is null;
        if (end == ServiceEvent.COMPLETE)
        {
            DistributeData();
        }
    }
}
