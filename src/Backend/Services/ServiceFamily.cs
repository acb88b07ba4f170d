/*
 * Pairs the base paths under which modules register their web methods with the settings that carry
 * them to the game. ServiceRoutes takes the paths of Configured, without the final slash, to
 * answer GET requests for a base URL. A new configured family therefore needs both a field and an
 * entry in that list. The list must stay below the fields: static initializers run in textual
 * order, so a field declared after it would still be null there.
 */
using Veltrix.Web;

namespace Backend.Services;

/// <summary>
/// A group of web methods with a common base URL. Setting is the field of the product configuration that tells the game this URL;
/// <see cref="WebService.SetURLs"/> reads it. The game gets the paths with the letter case given here.
/// </summary>
public sealed record ServiceFamily(string Setting, string Path)
{
    /// <summary>
    /// Track has this path too. Records compare by value, so the differing settings keep the two
    /// unequal, but a request's path cannot tell them apart.
    /// </summary>
    public static readonly ServiceFamily Content = new("ContentServerURL", "/ContentServer/ContentWebService.asmx/");
    public static readonly ServiceFamily ContentV2 = new("ContentServerV2URL", "/ContentServer/V2/ContentWebService.asmx/");
    public static readonly ServiceFamily ContentV3 = new("ContentServerV3URL", "/ContentServer/V3/ContentWebService.asmx/");
    public static readonly ServiceFamily Analytics = new("AnalyticsServerURL", "/AnalyticsWebService.asmx/");
    public static readonly ServiceFamily Authentication = new("AuthenticationServerURL", "/Common/AuthenticationWebService.asmx/");
    /// <summary>
    /// RulesModule registers GetRules here, which hands the game the rules and the key for signed
    /// responses.
    /// </summary>
    public static readonly ServiceFamily AuthenticationV3 = new("AuthenticationServerV3URL", "/Common/V3/AuthenticationWebService.asmx/");
    public static readonly ServiceFamily Membership = new("MembershipServerURL", "/Common/MembershipWebService.asmx/");
    public static readonly ServiceFamily Configuration = new("ConfigurationServerURL", "/Common/ConfigurationWebService.asmx/");
    /// <summary>
    /// The lower-case "common" reaches the game as it stands. ServiceRoutes matches paths without
    /// regard to case, so requests to "/Common/" are found as well.
    /// </summary>
    public static readonly ServiceFamily Avatar = new("AvatarWebServiceURL", "/common/AvatarWebService.asmx/");
    /// <summary>
    /// Distinct from Message, which has its own setting and lies under /Messaging rather than
    /// /Common.
    /// </summary>
    public static readonly ServiceFamily Messaging = new("MessagingServerURL", "/Common/MessagingWebService.asmx/");
    public static readonly ServiceFamily Achievement = new("AchievementServerURL", "/Achievement/AchievementWebService.asmx/");
    public static readonly ServiceFamily AchievementV2 = new("AchievementServerV2URL", "/Achievement/V2/AchievementWebService.asmx/");
    public static readonly ServiceFamily ItemStore = new("ItemStoreServerURL", "/ItemStoreMission/ItemStoreWebService.asmx/");
    public static readonly ServiceFamily Mission = new("MissionServerURL", "/ItemStoreMission/MissionWebService.asmx/");
    /// <summary>
    /// Setting and field have different names here. The game looks the URL up by the setting, so
    /// changing that string to suit the field would leave the game without this URL.
    /// </summary>
    public static readonly ServiceFamily SocialLogin = new("FacebookServerURL", "/facebookwebservice.asmx/");
    public static readonly ServiceFamily Rating = new("RatingServerURL", "/ContentServer/RatingWebService.asmx/");
    public static readonly ServiceFamily RatingV2 = new("RatingServerV2URL", "/Contentserver/V2/Ratingwebservice.asmx/");
    public static readonly ServiceFamily Score = new("ScoreServerURL", "/ContentServer/ScoreWebService.asmx/");
    /// <summary>
    /// Shares its path with Content, so the set of base paths in ServiceRoutes holds one entry for
    /// both. ServiceRoutes.Add refuses a path that is already taken, so a method name can be
    /// registered under only one of the two.
    /// </summary>
    public static readonly ServiceFamily Track = new("TrackServerURL", "/ContentServer/ContentWebService.asmx/");
    /// <summary>
    /// LocaleModule registers the same method name here and under LocaleV2; this one reads no
    /// language from the request and returns the default texts.
    /// </summary>
    public static readonly ServiceFamily Locale = new("LocaleServerURL", "/ItemStoreMission/LocaleService.asmx/");
    public static readonly ServiceFamily LocaleV2 = new("LocaleServerV2URL", "/ItemStoreMission/V2/LocaleWebService.asmx/");
    public static readonly ServiceFamily Profile = new("UserServerURL", "/User/ProfileWebService.asmx/");
    public static readonly ServiceFamily Message = new("MessageServerURL", "/Messaging/MessageWebService.asmx/");
    public static readonly ServiceFamily MessageV2 = new("MessageServerV2URL", "/Messaging/v2/MessageWebService.asmx/");
    public static readonly ServiceFamily Chat = new("ChatServerURL", "/common/ChatWebService.asmx/");
    public static readonly ServiceFamily Challenge = new("ChallengeServerURL", "/ContentServer/ChallengeWebService.asmx/");
    public static readonly ServiceFamily RegistrationV3 = new("RegistrationServerV3URL", "/Common/V3/RegistrationWebService.asmx/");
    public static readonly ServiceFamily RegistrationV4 = new("RegistrationServerV4URL", "/Common/V4/RegistrationWebService.asmx/");
    public static readonly ServiceFamily InviteV2 = new("InviteServerV2URL", "/ContentServer/V2/InviteFriendWebService.asmx/");
    /// <summary>
    /// Ends in RegistrationWebService.asmx like RegistrationV3 and RegistrationV4; only the folder
    /// keeps the paths apart.
    /// </summary>
    public static readonly ServiceFamily PushNotification = new("PushNotificationURL", "/PushNotification/RegistrationWebService.asmx/");
    public static readonly ServiceFamily Group = new("GroupServerURL", "/Groups/GroupWebService.asmx/");
    public static readonly ServiceFamily GroupV2 = new("GroupServerV2URL", "/Groups/V2/GroupWebService.asmx/");
    public static readonly ServiceFamily PrizeCode = new("PrizeCodeServerURL", "/Common/PrizeCodeWebService.asmx/");
    public static readonly ServiceFamily MatchSystem = new("MatchSystemURL", "/MatchSystem/MatchWebservice.asmx/");

    /// <summary>The content-reward service, which uses JSON. It is the only one whose URL is not in the configuration.</summary>
    public static readonly ServiceFamily ContentReward = new("", "/");

    /// <summary>The families whose URLs are in the configuration.</summary>
    public static readonly IReadOnlyList<ServiceFamily> Configured =
    [
        Content, ContentV2, ContentV3, Analytics, Authentication, AuthenticationV3, Membership, Configuration, Avatar, Messaging,
        Achievement, AchievementV2, ItemStore, Mission, SocialLogin, Rating, RatingV2, Score, Track, Locale, LocaleV2, Profile,
        Message, MessageV2, Chat, Challenge, RegistrationV3, RegistrationV4, InviteV2, PushNotification, Group, GroupV2, PrizeCode,
        MatchSystem,
    ];
}
