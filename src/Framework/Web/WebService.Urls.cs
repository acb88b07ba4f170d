/*
 * Holds the base addresses that requests to the web services are built from. Init in the other
 * part of the class calls SetURLs before it sets the keys and the token, and passes forceHTTP as
 * true only if the stored FORCE_HTTP value is 1. SetURLs then copies each address from the product
 * configuration into a static field, passing it through ReadURL on the way. Code that builds a
 * request reads the field at that moment, so SetURLs has to run first, and a later run affects
 * only addresses read after it.
 */
namespace Veltrix.Web;

public static partial class WebService
{
    public static string mContentURL = "";
    public static string mContentV2URL = "";
    public static string mContentV3URL = "";
    public static string mAnalyticsURL = "";
    /// <summary>
    /// SendTokenRequest appends the method name directly to this value, with nothing in between.
    /// The configured address therefore has to end with its own separator, so that "/" is followed
    /// by "GetValidatedUserID", for example.
    /// </summary>
    public static string mAuthenticationURL = "";
    public static string mAuthenticationV3URL = "";
    public static string mMembershipURL = "";
    public static string mConfigurationURL = "";
    public static string mAvatarURL = "";
    public static string mMessagingURL = "";
    public static string mAchievementURL = "";
    /// <summary>
    /// TaskSteps returns this as its pFamilyURL and reads it anew on each access, so stored steps
    /// follow a changed address.
    /// </summary>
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

    /// <summary>URL of the content-reward service, which the product configuration does not contain.</summary>
    public static string mTavrelURL => LaunchSettings.pHost + "/";

    /// <summary>Reads the URLs of all services from the product configuration. With <paramref name="forceHTTP"/>, HTTPS is replaced by HTTP.</summary>
    public static void SetURLs(bool forceHTTP)
    {
        // The configuration must exist by now: the "!" only silences the compiler, and a null
        // instance throws at the first read below, before any field has changed.
        ProductConfig config = ProductConfig.pInstance!;
        mContentURL = ReadURL(config.ContentServerURL);
        mContentV2URL = ReadURL(config.ContentServerV2URL);
        mContentV3URL = ReadURL(config.ContentServerV3URL);
        mAnalyticsURL = ReadURL(config.AnalyticsServerURL);
        mAuthenticationURL = ReadURL(config.AuthenticationServerURL);
        mAuthenticationV3URL = ReadURL(config.AuthenticationServerV3URL);
        mMembershipURL = ReadURL(config.MembershipServerURL);
        mConfigurationURL = ReadURL(config.ConfigurationServerURL);
        mAvatarURL = ReadURL(config.AvatarWebServiceURL);
        mMessagingURL = ReadURL(config.MessagingServerURL);
        mAchievementURL = ReadURL(config.AchievementServerURL);
        mAchievementV2URL = ReadURL(config.AchievementServerV2URL);
        mItemStoreURL = ReadURL(config.ItemStoreServerURL);
        mMissionURL = ReadURL(config.MissionServerURL);
        mFacebookURL = ReadURL(config.FacebookServerURL);
        mRatingURL = ReadURL(config.RatingServerURL);
        mRatingV2URL = ReadURL(config.RatingServerV2URL);
        mScoreURL = ReadURL(config.ScoreServerURL);
        mTrackURL = ReadURL(config.TrackServerURL);
        mLocaleURL = ReadURL(config.LocaleServerURL);
        mLocaleV2URL = ReadURL(config.LocaleServerV2URL);
        // Filled from the configuration's user server entry, so look for that name there, not for
        // a profile entry.
        mProfileURL = ReadURL(config.UserServerURL);
        mMessageURL = ReadURL(config.MessageServerURL);
        mMessageV2URL = ReadURL(config.MessageServerV2URL);
        mChatURL = ReadURL(config.ChatServerURL);
        mChallengeURL = ReadURL(config.ChallengeServerURL);
        mRegistrationV3URL = ReadURL(config.RegistrationServerV3URL);
        mRegistrationV4URL = ReadURL(config.RegistrationServerV4URL);
        mInviteV2URL = ReadURL(config.InviteServerV2URL);
        mPushNotificationURL = ReadURL(config.PushNotificationURL);
        mGroupURL = ReadURL(config.GroupServerURL);
        mGroupV2URL = ReadURL(config.GroupServerV2URL);
        mPrizeCodeURL = ReadURL(config.PrizeCodeServerURL);
        mMatchSystemURL = ReadURL(config.MatchSystemURL);

        string ReadURL(string? url) => forceHTTP ? (url ?? "").Replace("https://", "http://", StringComparison.Ordinal) : url ?? "";
    }
}
