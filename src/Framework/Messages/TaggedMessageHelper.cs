using System.Text.RegularExpressions;

namespace Veltrix.Message;

/// <summary>
/// Reads the named values that a message's texts carry, such as "[[SubType]]=[[Challenge]]&amp;&amp;[[Count]]=[[3]]". What
/// stands between them is no value.
/// </summary>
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

    /// <summary>One of <see cref="MessageInfoSubType"/>; empty when the message names none.</summary>
    public string pSubType => MemberMessage.GetValueOrDefault("SubType", "");

    public int? pMessageID => Message.MessageID;

    /// <summary>The values by their names; the last one of a name counts.</summary>
    public static Dictionary<string, string> Match(string? stringToParse)
    {
        Dictionary<string, string> values = [];
        foreach (Match pair in MatchKeyValue.Matches(stringToParse ?? ""))
        {
            // A name or value with brackets of its own is none.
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

/// <summary>A tag with the text that stands for it when a message has none.</summary>
public class TagAndDefaultText(string tagName, LocaleString defaultText)
{
    public string _Tag = tagName;
    public LocaleString _DefaultText = defaultText;
}
