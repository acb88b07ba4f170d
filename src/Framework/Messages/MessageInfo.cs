using System.Xml.Serialization;

namespace Veltrix.Message;

/// <summary>A message in a user's queue.</summary>
[XmlRoot("MessageInfo", Namespace = XmlNamespaces.SERVICE)]
public class MessageInfo
{
    /// <summary>Id of the entry in the queue, under which the message is saved.</summary>
    public int? UserMessageQueueID;

    public string? FromUserID;

    /// <summary>Id of the template from which the message was created.</summary>
    public int? MessageID;

    /// <summary>One of <see cref="MessageInfoType"/>.</summary>
    public int? MessageTypeID;

    public string? MessageTypeName;

    /// <summary>The text that the player reads.</summary>
    public string? MemberMessage;

    public string? NonMemberMessage;
    public string? MemberImageUrl;
    public string? NonMemberImageUrl;
    public string? MemberLinkUrl;
    public string? NonMemberLinkUrl;
    public string? MemberAudioUrl;
    public string? NonMemberAudioUrl;

    /// <summary>Values for the placeholders in the text.</summary>
    public string? Data;

    [XmlIgnore]
    public DateTime CreateDate;

    /// <summary>Whether the message was in the parent account's queue.</summary>
    [XmlIgnore]
    public bool ParentMessage;
}

[XmlRoot(nameof(ArrayOfMessageInfo), Namespace = XmlNamespaces.SERVICE)]
public class ArrayOfMessageInfo
{
    [XmlElement("MessageInfo")]
    public MessageInfo[] MessageInfo = [];
}

public static class MessageInfoType
{
    public const int Billboard = 1;
    public const int Dialog = 2;
    public const int Notification = 3;
    public const int Rank = 4;
    public const int BuddyList = 5;
    public const int PrizeCode = 8;
    public const int Achievement = 9;
    public const int Messaging = 10;
    public const int SocialRank = 11;
    public const int Mission = 13;
    public const int ChallengeWon = 14;
    public const int InviteFriend = 15;
    public const int Gifts = 19;
    public const int FriendReward = 20;
    public const int ThreadUpdate = 21;
    public const int Photo = 22;
    public const int GreetingCard = 23;
    public const int ProfileSelection = 24;
    public const int Outfit = 25;
    public const int GroupInvite = 27;
    public const int Group = 28;

    /// <summary>Gems for watching an advertisement.</summary>
    public const int SponsoredAd = 29;
    public const int GroupAchievement = 30;
    public const int GroupNews = 31;
    public const int Promo = 34;
    public const int System = 35;
}

/// <summary>The values of a message's tag "SubType".</summary>
public static class MessageInfoSubType
{
    public const string Pet = "pet";
    public const string AvatarPart = "avatarPart";
    public const string Coins = "coins";
    public const string VCash = "Cash";
    public const string Ride = "ride";
    public const string Inviter = "Inviter";
    public const string RegisteredFriend = "RegisteredFriend";
    public const string Ribbon = "Ribbon";
    public const string Star = "Star";
    public const string Trophy = "Trophy";
    public const string Medal = "Medal";
    public const string Mission = "Mission";
    public const string TrophyItem = "TrophyItem";
    public const string MedalItem = "MedalItem";
    public const string Challenge = "Challenge";
    public const string ThankYou = "ThankYou";
    public const string Social = "Social";
    public const string GroupKicked = "Kicked";
    public const string GroupDemoted = "Demoted";
    public const string GroupPromotedToElder = "PromotedToElder";
    public const string GroupPromotedToLeader = "PromotedToLeader";
    public const string GroupJoinApproved = "Approved";
    public const string SocialBox = "SocialBox";
}
