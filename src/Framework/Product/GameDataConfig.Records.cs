using System.Xml.Serialization;

namespace Veltrix.Product;

/// <summary>The large screens that may need a scene of their own.</summary>
public enum UiType
{
    NONE,
    Journal,
    ProfilePage,
    Store,
    Clans,
    CustomizeHUD,
}

/// <summary>Memory and frame-rate tuning.</summary>
public class OptimizationData
{
    public int UpdateFrequency = 1;
    public MinMax LowMemoryThreshold = new(0f, 15f);
    public MinMax MediumMemoryThreshold = new(20f, 35f);
    public MinMax HighMemoryThreshold = new(40f, 99999f);
    public LevelData? GlobalLevelData;

    [XmlElement("LevelData")]
    public LevelData[]? SceneLevelData;

    public int GoodFPS = 15;

    public class LevelData
    {
        public string? SceneName;
        public float DisplayRemoveDistance;
        public float RaisedPetRemoveDistance;
    }
}

/// <summary>The highest graphics quality for devices that meet the conditions of the entry.</summary>
public class DeviceQualityLimit
{
    public string? MaxQualityLevel;
    public int MinShaderLevel;

    /// <summary>Whether the device has to draw real-time shadows. This game draws none, so the condition is never met.</summary>
    public bool SupportsShadows;

    public int GraphicsMemorySize;

    [XmlElement]
    public string[]? DeviceName;
}

/// <summary>Megabytes of free memory that are needed to open a screen within the current scene.</summary>
public class UiMemoryData
{
    public UiType UiType;
    public int MinMemory = 150;
}

/// <summary>Messages for the player and numbers of retries, by the server's error text.</summary>
public class ServerErrorMessages
{
    [XmlElement("Error")]
    public ServerErrorMessageGroupInfo[]? Errors;

    [XmlElement]
    public string[]? ExcludeUrl;

    [XmlElement("OverrideExcludeUrl")]
    public string[]? OverrideExludeUrl;
}

/// <summary>A group of error texts that are handled in the same way.</summary>
public class ServerErrorMessageGroupInfo
{
    [XmlElement("ErrorText")]
    public string[]? ErrorTexts;

    public LocaleString? ErrorMessageText;
    public int ErrorMessageID;
    public int? MaxRetries;

    public bool ShouldSerializeMaxRetries() => MaxRetries.HasValue;
}

/// <summary>Scenes that are loaded again when the game returns from the background.</summary>
public class ReloadOnMinimizeScenes
{
    [XmlElement]
    public string[]? SceneNames;
}
