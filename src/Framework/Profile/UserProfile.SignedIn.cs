using Veltrix.Achievement;

namespace Veltrix.Profile;

public partial class UserProfile
{
    private static UserProfile? mOwnLoader;

    /// <summary>The questions that users can answer in their profiles; null until they are loaded.</summary>
    public static ProfileQuestionData? pQuestionData { get; set; }

    /// <summary>The profile of the logged-in user; null until it is loaded.</summary>
    public static UserProfileData? pProfileData { get; private set; }

    /// <summary>Whether the profile of the logged-in user could not be loaded; another <see cref="Init()"/> tries again.</summary>
    public static bool pHasFailed { get; private set; }

    /// <summary>Begins to load the logged-in user's profile.</summary>
    public static void Init()
    {
        pHasFailed = false;
        mOwnLoader = new UserProfile();
        ProfileService.GetUserProfile(mOwnLoader.ServiceEventHandler, mOwnLoader);
    }

    /// <summary>Uses a profile that came with another response.</summary>
    public static void Init(UserProfileData profile)
    {
        pProfileData = profile;
        pHasFailed = false;
        DistributeData();
    }

    /// <summary>Uses an empty profile.</summary>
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

    /// <summary>Passes the parts of the profile to the classes that store them.</summary>
    public static void DistributeData()
    {
        if (pProfileData?.AvatarInfo is not { } avatarInfo)
        {
            return;
        }
        if (avatarInfo.Achievements is not null)
        {
            UserRankData.Init(avatarInfo.Achievements);
        }
        if (avatarInfo.UserInfo is not null)
        {
            UserInfo.Init(avatarInfo.UserInfo);
        }
    }

    private static void OnOwnProfile(ServiceEvent serviceEvent, UserProfileData? profile, UserProfile? loader)
    {
        if (loader is not null && loader != mOwnLoader)
        {
            // The response belongs to a user who has logged out in the meantime.
            return;
        }
        if (profile is null)
        {
            VlxDebug.LogError(serviceEvent == ServiceEvent.ERROR
                ? "WEB SERVICE CALL GetUserProfile FAILED!!!"
                : "WEB SERVICE CALL GetUserProfile RETURNED NO DATA!!!");
        }
        pProfileData = profile ?? pProfileData;
        pHasFailed = pProfileData is null;
        if (serviceEvent == ServiceEvent.COMPLETE)
        {
            DistributeData();
        }
    }
}
