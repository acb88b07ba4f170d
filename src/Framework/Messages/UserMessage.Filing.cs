using System.Globalization;
using Veltrix.Profile;

namespace Veltrix.Message;

// Where each kind of message goes, and what is filled into its text.
public partial class UserMessage
{
    /// <summary>Subtypes of achievements that others show; all other subtypes are alerts.</summary>
    private static readonly string[] FiledAchievements =
        [MessageInfoSubType.Trophy, MessageInfoSubType.TrophyItem, MessageInfoSubType.MedalItem, MessageInfoSubType.VCash, MessageInfoSubType.Star];

    /// <summary>Fills a gap of a message's text.</summary>
    public static void ReplaceTagWithText(string tagName, string text, MessageInfoData data) =>
        data._MessageInfo.MemberMessage = data._MessageInfo.MemberMessage?.Replace(tagName, text, StringComparison.Ordinal);

    /// <summary>Fills in the name of the signed-in user.</summary>
    public static void ReplaceUsernameTag(MessageInfoData data, string userName)
    {
        string? shown = UserProfile.pProfileData?.AvatarInfo?.AvatarData?.DisplayName;
        ReplaceTagWithText(USER_NAME_TAG, (string.IsNullOrEmpty(shown) ? UserInfo.pInstance?.Username : shown) ?? "", data);
    }

    /// <summary>Sorts messages; those of a type that nothing in the game shows are dropped.</summary>
    public void AddMessages(ArrayOfMessageInfo messages, bool inParentMessages)
    {
        foreach (MessageInfo message in messages.MessageInfo)
        {
            message.ParentMessage = inParentMessages;
            if (mMessageTypeWanted >= 0 && mMessageTypeWanted == message.MessageTypeID)
            {
                mMessageTypeWanted = ANY_TYPE;
            }
            Sort(message);
        }
    }

    private void Sort(MessageInfo message)
    {
        switch (message.MessageTypeID)
        {
            case MessageInfoType.Notification when SubTypeOf(message) == MessageInfoSubType.Challenge:
                pAlerts.Add(message);
                break;
            case MessageInfoType.Rank:
                FileRank(message);
                break;
            case MessageInfoType.SocialRank:
                FileSocialRank(message);
                break;
            case MessageInfoType.Achievement or MessageInfoType.GroupAchievement when SubTypeOf(message) is { Length: > 0 } subType && Array.IndexOf(FiledAchievements, subType) < 0:
                pAlerts.Add(message);
                break;
            case MessageInfoType.FriendReward:
                FillFromData("BuddyCount", message);
                pAlerts.Add(message);
                break;
            case MessageInfoType.SponsoredAd:
                if (FillFromData("GemsCount", message) is { } gems && StringUtil.Parse(gems, 0) == 1)
                {
                    ReplaceTagWithText("Gems", "Gem", new MessageInfoData(message));
                }
                pAlerts.Add(message);
                break;
            case MessageInfoType.Notification or MessageInfoType.Achievement or MessageInfoType.GroupAchievement
                or 6 or 7 or MessageInfoType.ProfileSelection or MessageInfoType.Outfit
                or MessageInfoType.PrizeCode or MessageInfoType.Mission or MessageInfoType.InviteFriend or MessageInfoType.Promo or MessageInfoType.System:
                File(message);
                break;
        }
    }

    /// <summary>One message for each kind of rank is enough.</summary>
    private void FileRank(MessageInfo message)
    {
        if (pMessages.GetValueOrDefault(MessageInfoType.Rank)?.Exists(filed => RankOf(filed) == RankOf(message)) == true)
        {
            SaveMessage(message, inDelete: true);
        }
        else
        {
            File(message);
        }
    }

    /// <summary>The first one counts as read as soon as another has come.</summary>
    private void FileSocialRank(MessageInfo message)
    {
        File(message);
        if (pMessages[MessageInfoType.SocialRank] is [var first, _, ..])
        {
            SaveMessage(first, inDelete: false);
        }
    }

    private void File(MessageInfo message)
    {
        int type = message.MessageTypeID!.Value;
        if (!pMessages.TryGetValue(type, out List<MessageInfo>? filed))
        {
            pMessages[type] = filed = [];
        }
        filed.Add(message);
    }

    private static string SubTypeOf(MessageInfo message) => new TaggedMessageHelper(message).pSubType;

    /// <summary>The number of the rank's kind: -1 when the message has none, 0 when it is no number.</summary>
    private static int RankOf(MessageInfo message) =>
        TaggedMessageHelper.Match(message.MemberMessage).GetValueOrDefault("Type", "") is not { Length: > 0 } type ? -1
        : int.TryParse(type, CultureInfo.InvariantCulture, out int rank) ? rank : 0;

    /// <summary>Fills in a value that came with the message, and gives it.</summary>
    private static string? FillFromData(string tag, MessageInfo message)
    {
        if (!TaggedMessageHelper.Match(message.Data).TryGetValue(tag, out string? value))
        {
            return null;
        }
        ReplaceTagWithText("{{" + tag + "}}", value, new MessageInfoData(message));
        return value;
    }

    /// <summary>A message whose text is being filled.</summary>
    public class MessageInfoData(MessageInfo messageInfo)
    {
        public MessageInfo _MessageInfo = messageInfo;
    }
}
