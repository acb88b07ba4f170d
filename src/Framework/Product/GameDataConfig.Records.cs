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

/// <summary>The highest graphics quality for the devices that meet the entry.</summary>
public class DeviceQualityLimit
{
    public string? MaxQualityLevel;
    public int MinShaderLevel;
    public bool SupportsShadows;
    public int GraphicsMemorySize;

    [XmlElement]
    public string[]? DeviceName;
}

/// <summary>The least memory with which a screen opens in the current scene.</summary>
public class UiMemoryData
{
    public UiType UiType;
    public int MinMemory = 150;
}

/// <summary>What the player is told, and how often a call is sent again, by the server's error text.</summary>
public class ServerErrorMessages
{
    [XmlElement("Error")]
    public ServerErrorMessageGroupInfo[]? Errors;

    [XmlElement]
    public string[]? ExcludeUrl;

    [XmlElement("OverrideExcludeUrl")]
    public string[]? OverrideExludeUrl;
}

/// <summary>One group of error texts that are treated alike.</summary>
public class ServerErrorMessageGroupInfo
{
    [XmlElement("ErrorText")]
    public string[]? ErrorTexts;

    public LocaleString? ErrorMessageText;
    public int ErrorMessageID;
    public int? MaxRetries;

    public bool ShouldSerializeMaxRetries() => MaxRetries.HasValue;
}

/// <summary>The scenes that are loaded again after a return from the background.</summary>
public class ReloadOnMinimizeScenes
{
    [XmlElement]
    public string[]? SceneNames;
}
