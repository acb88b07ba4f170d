using System.Text.RegularExpressions;

namespace Veltrix.Message;

/// <summary>Reads the named values in a message's texts, such as "[[SubType]]=[[Challenge]]&amp;&amp;[[Count]]=[[3]]". Other text is ignored.</summary>
public partial class TaggedMessageHelper(MessageInfo message)
{
    public MessageInfo Message { get; } = message;

    public Dictionary<string, string> MemberMessage { get; } = Match(message.MemberMessage);

    public Dictionary<string, string> NonMemberMessage { get; } = Match(message.NonMemberMessage);

    public Dictionary<string, string> MemberImageUrl { get; } = Match(message.MemberImageUrl);

    public Dictionary<string, string> NonMemberImageUrl { get; } = Match(message.NonMemberImageUrl);

    public Dictionary<string, string> MemberLinkUrl { get; } = Match(message.MemberLinkUrl);

    public Dictionary<string, string> NonMemberLinkUrl { get; } = Match(message.NonMemberLinkUrl);

    public Dictionary<string, string> MemberAudioUrl { get; } = Match(message.MemberAudioUrl);

    public Dictionary<string, string> NonMemberAudioUrl { get; } = Match(message.NonMemberAudioUrl);

    /// <summary>One of <see cref="MessageInfoSubType"/>; empty if the message has none.</summary>
    public string pSubType => MemberMessage.GetValueOrDefault("SubType", "");

    public int? pMessageID => Message.MessageID;

    /// <summary>Returns the values by name; if a name occurs several times, the last value counts.</summary>
    public static Dictionary<string, string> Match(string? stringToParse)
    {
        Dictionary<string, string> values = [];
        foreach (Match pair in MatchKeyValue.Matches(stringToParse ?? ""))
        {
            // Names and values that contain brackets are ignored.
            if (MatchWord.Matches(pair.Value) is [var name, var value])
            {
                values[name.Groups[1].Value] = value.Groups[1].Value;
            }
        }
        return values;
    }

    [GeneratedRegex(@"\[{2}(.*?)\]{2}=\[{2}(.*?)\]{2}(\&{2})?")]
    private static partial Regex MatchKeyValue { get; }

    [GeneratedRegex(@"\[{2}(.*?)\]{2}")]
    private static partial Regex MatchWord { get; }
}

/// <summary>A tag, and the default text for messages without it.</summary>
public class TagAndDefaultText(string tagName, LocaleString defaultText)
{
    public string _Tag = tagName;
    public LocaleString _DefaultText = defaultText;
}
