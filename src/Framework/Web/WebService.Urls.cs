namespace Veltrix.Web;

public static partial class WebService
{
    public static string mContentURL = "";
    public static string mContentV2URL = "";
    public static string mContentV3URL = "";
    public static string mAnalyticsURL = "";
    public static string mAuthenticationURL = "";
    public static string mAuthenticationV3URL = "";
    public static string mMembershipURL = "";
    public static string mConfigurationURL = "";
    public static string mAvatarURL = "";
    public static string mMessagingURL = "";
    public static string mAchievementURL = "";
    public static string mAchievementV2URL = "";
    public static string mItemStoreURL = "";
    public static string mMissionURL = "";
    public static string mFacebookURL = "";
    public static string mRatingURL = "";
    public static string mRatingV2URL = "";
    public static string mScoreURL = "";
    public static string mTrackURL = "";
    public static string mLocaleURL = "";
    public static string mLocaleV2URL = "";
    public static string mProfileURL = "";
    public static string mMessageURL = "";
    public static string mMessageV2URL = "";
    public static string mChatURL = "";
    public static string mChallengeURL = "";
    public static string mRegistrationV3URL = "";
    public static string mRegistrationV4URL = "";
    public static string mInviteV2URL = "";
    public static string mPushNotificationURL = "";
    public static string mGroupURL = "";
    public static string mGroupV2URL = "";
    public static string mPrizeCodeURL = "";
    public static string mMatchSystemURL = "";

    /// <summary>The content-reward service; the product configuration does not name it.</summary>
    public static string mTavrelURL => LaunchSettings.pHost + "/";

    /// <summary>Takes the addresses of all service families from the product configuration, without encryption where that is forced.</summary>
    public static void SetURLs(bool forceHTTP)
    {
        ProductConfig config = ProductConfig.pInstance!;
        mContentURL = Take(config.ContentServerURL);
        mContentV2URL = Take(config.ContentServerV2URL);
        mContentV3URL = Take(config.ContentServerV3URL);
        mAnalyticsURL = Take(config.AnalyticsServerURL);
        mAuthenticationURL = Take(config.AuthenticationServerURL);
        mAuthenticationV3URL = Take(config.AuthenticationServerV3URL);
        mMembershipURL = Take(config.MembershipServerURL);
        mConfigurationURL = Take(config.ConfigurationServerURL);
        mAvatarURL = Take(config.AvatarWebServiceURL);
        mMessagingURL = Take(config.MessagingServerURL);
        mAchievementURL = Take(config.AchievementServerURL);
        mAchievementV2URL = Take(config.AchievementServerV2URL);
        mItemStoreURL = Take(config.ItemStoreServerURL);
        mMissionURL = Take(config.MissionServerURL);
        mFacebookURL = Take(config.FacebookServerURL);
        mRatingURL = Take(config.RatingServerURL);
        mRatingV2URL = Take(config.RatingServerV2URL);
        mScoreURL = Take(config.ScoreServerURL);
        mTrackURL = Take(config.TrackServerURL);
        mLocaleURL = Take(config.LocaleServerURL);
        mLocaleV2URL = Take(config.LocaleServerV2URL);
        mProfileURL = Take(config.UserServerURL);
        mMessageURL = Take(config.MessageServerURL);
        mMessageV2URL = Take(config.MessageServerV2URL);
        mChatURL = Take(config.ChatServerURL);
        mChallengeURL = Take(config.ChallengeServerURL);
        mRegistrationV3URL = Take(config.RegistrationServerV3URL);
        mRegistrationV4URL = Take(config.RegistrationServerV4URL);
        mInviteV2URL = Take(config.InviteServerV2URL);
        mPushNotificationURL = Take(config.PushNotificationURL);
        mGroupURL = Take(config.GroupServerURL);
        mGroupV2URL = Take(config.GroupServerV2URL);
        mPrizeCodeURL = Take(config.PrizeCodeServerURL);
        mMatchSystemURL = Take(config.MatchSystemURL);

        string Take(string? url) => forceHTTP ? (url ?? "").Replace("https://", "http://", StringComparison.Ordinal) : url ?? "";
    }
}
