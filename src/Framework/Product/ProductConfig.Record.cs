/*
 * Holds the elements of an environment's configuration file as public fields, which XML
 * serialization reads and writes by name, so renaming a field changes the file format. The address
 * arrays list alternative servers; the lookup methods pick one entry by a hash of the requested
 * path. PrepareURLs rewrites the entries of these arrays in place, so after it they differ from
 * the file's text.
 */
using System.Xml.Serialization;

namespace Veltrix.Product;

public partial class ProductConfig
{
    /// <summary>
    /// SetServerType derives the environment from this address, by looking for "dev.", "qa." or
    /// "staging." in it.
    /// </summary>
    public string? ContentServerURL;
    public string? ContentServerV2URL;
    public string? ContentServerV3URL;
    public string? AnalyticsServerURL;
    public string? ConfigurationServerURL;
    public string? MembershipServerURL;
    public string? AuthenticationServerURL;
    public string? AuthenticationServerV3URL;
    public string? AvatarWebServiceURL;
    public string? MessagingServerURL;
    public string? AchievementServerURL;
    public string? AchievementServerV2URL;
    public string? ItemStoreServerURL;
    public string? MissionServerURL;
    public string? FacebookServerURL;
    public string? TrackServerURL;
    public string? ScoreServerURL;
    public string? RatingServerURL;
    public string? RatingServerV2URL;
    public string? LocaleServerURL;
    public string? LocaleServerV2URL;
    public string? UserServerURL;
    public string? MessageServerURL;
    public string? MessageServerV2URL;
    public string? ChatServerURL;
    public string? ChallengeServerURL;
    public string? InviteServerV2URL;
    public string? RegistrationServerV3URL;
    public string? RegistrationServerV4URL;
    public string? PushNotificationURL;
    public string? GroupServerURL;
    public string? GroupServerV2URL;
    public string? PrizeCodeServerURL;
    public string? MatchSystemURL;

    /// <summary>
    /// XmlElement on an array reads repeated elements directly under the root; without it, the
    /// serializer would expect one wrapping element.
    /// </summary>
    [XmlElement]
    public string[]? Manifests;

    [XmlElement]
    public string[]? RootURL;

    [XmlElement]
    public string[]? ContentDataURL;

    [XmlElement]
    public string[]? DataURL;

    [XmlElement]
    public string[]? SceneURL;

    [XmlElement]
    public string[]? SoundURL;

    [XmlElement]
    public string[]? MoviesURL;

    /// <summary>
    /// The local lists are looked up without the "/Mid/" replacement that the server lists get.
    /// </summary>
    [XmlElement]
    public string[]? LocalRootURL;

    [XmlElement]
    public string[]? LocalContentDataURL;

    [XmlElement]
    public string[]? LocalDataURL;

    [XmlElement]
    public string[]? LocalSceneURL;

    [XmlElement]
    public string[]? LocalSoundURL;

    [XmlElement]
    public string[]? LocalMoviesURL;

    public string? AppURL;
    public string? Token;

    /// <summary>MD5 hash of the password for the developer console.</summary>
    public string? ConsolePassword;

    public bool? DisableCache;
    public LocaleString? ProductRuleFailedText;

    /// <summary>
    /// Order matters: the first block that fits the device's platform is used.
    /// </summary>
    [XmlElement]
    public PlatformSettings[]? PlatformSettings;

    [XmlElement]
    public Locale[]? Locale;

    /// <summary>
    /// XmlSerializer calls this by its name pattern. When no value is set, the element is left out
    /// instead of being written as nil.
    /// </summary>
    public bool ShouldSerializeDisableCache() => DisableCache.HasValue;
}
