/*
 * Plain data for the XML serializer, without logic: PlatformSettings holds the switches and limits
 * of a device class, and MaxMMOData adds default player limits with optional entries per scene.
 */
using System.Xml.Serialization;

namespace Veltrix.Product;

/// <summary>Configuration for one class of devices.</summary>
public class PlatformSettings
{
    [XmlAttribute]
    public string? Name;

    [XmlElement]
    public string[]? Platform;

    public MaxMMOData? MaxMMOData;
    public bool IsLowPerformance;
    public bool IsLowMemory;
    public bool MMODefaultState;
    public string? Bundles;
    public int DownloadTextureSize;

    /// <summary>
    /// The XML uses this name, so the field can be renamed without changing the configuration.
    /// </summary>
    [XmlElement("RealTimeShadow")]
    public bool IsRealTimeShadow;
}

/// <summary>Maximum number of other players that a scene shows.</summary>
public class MaxMMOData
{
    [XmlAttribute]
    public int DefaultMaxMMO;

    [XmlAttribute]
    public int DefaultMaxFullMMO;

    [XmlElement]
    public MMOScene[]? SceneData;

    public class MMOScene
    {
        public string? Scene;
        public int MaxMMO;
        public int MaxFullMMO;
    }
}
