using System.Globalization;
using Veltrix.Profile;

namespace Veltrix.Message;

// Sorts messages by type and replaces the placeholders in their texts.
public partial class UserMessage
{
    /// <summary>Subtypes of achievements that other screens show; all other subtypes are alerts.</summary>
    private static readonly string[] NonAlertSubTypes =
        [MessageInfoSubType.Trophy, MessageInfoSubType.TrophyItem, MessageInfoSubType.MedalItem, MessageInfoSubType.VCash, MessageInfoSubType.Star];

    /// <summary>Replaces a placeholder in a message's text.</summary>
    public static void ReplaceTagWithText(string tagName, string text, MessageInfoData data) =>
        data._MessageInfo.MemberMessage = data._MessageInfo.MemberMessage?.Replace(tagName, text, StringComparison.Ordinal);

    /// <summary>Inserts the name of the logged-in user; <paramref name="userName"/> has no effect.</summary>
    public static void ReplaceUsernameTag(MessageInfoData data, string userName)
    {
        string? displayName = UserProfile.pProfileData?.AvatarInfo?.AvatarData?.DisplayName;
        ReplaceTagWithText(USER_NAME_TAG, (string.IsNullOrEmpty(displayName) ? UserInfo.pInstance?.Username : displayName) ?? "", data);
    }

    /// <summary>Sorts messages by type; those of a type that the game doesn't show are dropped.</summary>
    public void AddMessages(ArrayOfMessageInfo messages, bool inParentMessages)
    {
        foreach (MessageInfo message in messages.MessageInfo)
        {
            message.ParentMessage = inParentMessages;
            if (mMessageTypeWanted >= 0 && mMessageTypeWanted == message.MessageTypeID)
            {
                mMessageTypeWanted = NO_TYPE;
            }
            Sort(message);
        }
    }

    private void Sort(MessageInfo message)
    {
        switch (message.MessageTypeID)
        {
            case MessageInfoType.Notification when GetSubType(message) == MessageInfoSubType.Challenge:
                pAlerts.Add(message);
                break;
            case MessageInfoType.Rank:
                AddRankMessage(message);
                break;
            case MessageInfoType.SocialRank:
                AddSocialRankMessage(message);
                break;
            case MessageInfoType.Achievement or MessageInfoType.GroupAchievement when GetSubType(message) is { Length: > 0 } subType
                && Array.IndexOf(NonAlertSubTypes, subType) < 0:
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
                AddToList(message);
                break;
        }
    }

    /// <summary>Keeps one message for each kind of rank and deletes further ones.</summary>
    private void AddRankMessage(MessageInfo message)
    {
        if (pMessages.GetValueOrDefault(MessageInfoType.Rank)?.Exists(existing => GetRankType(existing) == GetRankType(message)) == true)
        {
            SaveMessage(message, inDelete: true);
        }
        else
        {
            AddToList(message);
        }
    }

    /// <summary>Marks the first message as read as soon as there is another one.</summary>
    private void AddSocialRankMessage(MessageInfo message)
    {
        AddToList(message);
        if (pMessages[MessageInfoType.SocialRank] is [var first, _, ..])
        {
            SaveMessage(first, inDelete: false);
        }
    }

    private void AddToList(MessageInfo message)
    {
        int type = message.MessageTypeID!.Value;
        if (!pMessages.TryGetValue(type, out List<MessageInfo>? existing))
        {
            pMessages[type] = existing = [];
        }
        existing.Add(message);
    }

    private static string GetSubType(MessageInfo message) => new TaggedMessageHelper(message).pSubType;

    /// <summary>Returns the number of the rank's kind; -1 if the message has none, 0 if it is not a number.</summary>
    private static int GetRankType(MessageInfo message) =>
        TaggedMessageHelper.Match(message.MemberMessage).GetValueOrDefault("Type", "") is not { Length: > 0 } type ? -1
        : int.TryParse(type, CultureInfo.InvariantCulture, out int rank) ? rank : 0;

    /// <summary>Inserts a value from the message's data into its text, and returns the value; null if there is none.</summary>
    private static string? FillFromData(string tag, MessageInfo message)
    {
        if (!TaggedMessageHelper.Match(message.Data).TryGetValue(tag, out string? value))
        {
            return null;
        }
        ReplaceTagWithText("{{" + tag + "}}", value, new MessageInfoData(message));
        return value;
    }

    /// <summary>A message whose placeholders are being replaced.</summary>
    public class MessageInfoData(MessageInfo messageInfo)
    {
        public MessageInfo _MessageInfo = messageInfo;
    }
}
