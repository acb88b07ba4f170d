using System.Xml.Serialization;

namespace Brindlemoor.GameFlow;

/// <summary>The notice that tells whether the servers are down, or will be. It is loaded once in a run of the game.</summary>
public class ServerDown
{
    public const string SERVER_DOWN_TIME_FORMAT = "MM/dd/yyyy hh:mm tt";
    public const string SERVER_DOWN = "SERVER_DOWN";

    private const string NOTICE = "/ServerDown.xml";
    private const string ENGLISH = "en-US";

    public bool Down;

    [XmlElement("Message")]
    public ServerDownMessage[]? Messages;

    public ServerDownScheduled? Scheduled;

    private static ServerDown? mInstance;

    public static ServerDown? pInstance => mInstance;

    /// <summary>Whether loading the notice has ended. If it failed, the servers count as running.</summary>
    public static bool pIsReady { get; private set; }

    public static bool pIsDown => mInstance is { Down: true };

    public static void Init()
    {
        if (!Fetch(OnLoaded))
        {
            pIsReady = true;
        }
    }

    /// <summary>Loads the notice from the root of the host that serves the game's data. Returns false if the host isn't known.</summary>
    public static bool Fetch(ResourceEventHandler? then)
    {
        bool isHostKnown = Uri.TryCreate(ProductConfig.pInstance?.GetDataURL(""), UriKind.Absolute, out Uri? dataUrl);
        if (isHostKnown)
        {
            ResourceManager.Load(new Uri(dataUrl!, NOTICE).AbsoluteUri, then, ResourceType.XML, inIgnoreAssetVersion: true);
        }
        return isHostKnown;
    }

    /// <summary>Returns the best message in the player's language, or null.</summary>
    public static ServerDownMessage? GetMessage(ServerDownMessage[]? messages) => FindMessage(messages, Utilities.GetLocaleLanguage());

    public ServerDownMessage? GetMessage() => GetMessage(Messages);

    /// <summary>Returns the best message for English players, or null.</summary>
    public ServerDownMessage? GetEnglishMessage() => FindMessage(Messages, ENGLISH);

    /// <summary>
    /// Returns the best message for players with this language: one for the product, else one for its group, else a general one, which
    /// for English players may be in another language.
    /// </summary>
    private static ServerDownMessage? FindMessage(ServerDownMessage[]? messages, string language)
    {
        ServerDownMessage? groupMessage = null;
        ServerDownMessage? generalMessage = null;
        foreach (ServerDownMessage message in messages ?? [])
        {
            bool isInLanguage = string.Equals(message.Locale, language, StringComparison.OrdinalIgnoreCase);
            if (isInLanguage && message.ProductID == ProductConfig.pProductID)
            {
                return message;
            }
            if (isInLanguage && message.ProductGroupID == ProductConfig.pProductGroupID)
            {
                groupMessage ??= message;
            }
            if (message.ProductID is null && message.ProductGroupID is null && (isInLanguage || (generalMessage is null && language == ENGLISH)))
            {
                generalMessage = message;
            }
        }
        return groupMessage ?? generalMessage;
    }

    private static void OnLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ResourceLoadEvent.COMPLETE)
        {
            mInstance = Utilities.DeserializeFromXml<ServerDown>(inObject as string);
        }
        pIsReady |= inEvent.IsFinal();
    }
}

/// <summary>A message to the players with one language, and optionally of one product or product group.</summary>
public class ServerDownMessage
{
    public int? ProductGroupID;
    public int? ProductID;
    public string Locale = "";
    public string Title = "";
    public string Text = "";

    /// <summary>Format of the times in an announcement.</summary>
    public string? TimeFormat;
}
