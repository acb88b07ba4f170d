using System.Xml.Serialization;

namespace Brindlemoor.GameFlow;

/// <summary>The notice that tells whether the servers are down, or will be. It is fetched once a run.</summary>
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

    /// <summary>Whether the notice has been read, or can't be; without one the servers count as up.</summary>
    public static bool pIsReady { get; private set; }

    public static bool pIsDown => mInstance is { Down: true };

    public static void Init()
    {
        if (!Fetch(OnLoaded))
        {
            pIsReady = true;
        }
    }

    /// <summary>Fetches the notice from the root of the host that serves the game's data, if that is known.</summary>
    public static bool Fetch(ResourceEventHandler? then)
    {
        bool isKnown = Uri.TryCreate(ProductConfig.pInstance?.GetDataURL(""), UriKind.Absolute, out Uri? data);
        if (isKnown)
        {
            ResourceManager.Load(new Uri(data!, NOTICE).AbsoluteUri, then, ResourceType.XML, inIgnoreAssetVersion: true);
        }
        return isKnown;
    }

    /// <summary>The best message for this product in the player's language: one for the product, else for its group, else for all.</summary>
    public static ServerDownMessage? GetMessage(ServerDownMessage[]? messages)
    {
        string language = Utilities.GetLocaleLanguage();
        ServerDownMessage? ofGroup = null;
        ServerDownMessage? general = null;
        foreach (ServerDownMessage message in messages ?? [])
        {
            bool isUnderstood = string.Equals(message.Locale, language, StringComparison.OrdinalIgnoreCase);
            if (isUnderstood && message.ProductID == ProductConfig.pProductID)
            {
                return message;
            }
            if (isUnderstood && message.ProductGroupID == ProductConfig.pProductGroupID)
            {
                ofGroup ??= message;
            }
            if (message.ProductID is null && message.ProductGroupID is null && (isUnderstood || (general is null && language == ENGLISH)))
            {
                general = message;
            }
        }
        return ofGroup ?? general;
    }

    public ServerDownMessage? GetMessage() => GetMessage(Messages);

    private static void OnLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ResourceLoadEvent.COMPLETE)
        {
            mInstance = Utilities.DeserializeFromXml<ServerDown>(inObject as string);
        }
        pIsReady |= inEvent.IsFinal();
    }
}

/// <summary>What players of one language, and perhaps of one product, are told.</summary>
public class ServerDownMessage
{
    public int? ProductGroupID;
    public int? ProductID;
    public string Locale = "";
    public string Title = "";
    public string Text = "";

    /// <summary>How the times of an announcement are written in this language.</summary>
    public string? TimeFormat;
}
