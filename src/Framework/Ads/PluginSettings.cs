/*
 * Selects the key and parameters of a plugin from a settings asset. The lookups go through
 * FindKey, which takes the first entry in list order that PluginKey.Fits accepts for the current
 * platform, environment and build type. When nothing fits, they return null, or an empty string
 * for a parameter value.
 */
using System.Linq;

namespace Veltrix.Ad;

public enum Plugin
{
    TAPJOY,
    ENGINE_ADS,
    NONE,
}

public enum BuildType
{
    FULL,
    LITE,
}

public enum PluginParamType
{
    OFFER_WALL_KEY,
    VIDEO_AD_KEY,
    REWARDED_VIDEO_AD_KEY,
    JQUERY,
}

/// <summary>The keys that identify this program to ad providers.</summary>
public class PluginSettings : DesignAsset
{
    public List<PluginData> _Plugins = [];

    private static PluginSettings? mInstance;

    public static PluginSettings pInstance
    {
        // Loaded on first use and then cached. If the asset is missing, an empty instance is
        // cached instead, so lookups find nothing rather than fail.
        get
        {
            if (mInstance == null)
            {
                mInstance = Runtime.Current.Assets.LoadBuiltIn<PluginSettings>("PluginSettings");
            }
            if (mInstance == null)
            {
                mInstance = new PluginSettings();
            }
            return mInstance;
        }
    }

    public static BuildType GetCurrentType() => BuildType.FULL;

    public static KeyData? GetKeyData(Plugin plugin) => FindKey(plugin)?._KeyData;

    /// <summary>Returns the first key whose maximum age is not below the given age.</summary>
    public static KeyData? GetKeyData(Plugin plugin, int inMaxAge) => FindKey(plugin, inMaxAge)?._KeyData;

    public static List<PluginParam>? GetPluginParams(Plugin plugin) => FindKey(plugin)?._Params;

    public static string GetPluginParamValue(Plugin plugin, PluginParamType type) => GetPluginParams(plugin)?.Find(param => param._Name == type)?._Value ?? "";

    /// <summary>
    /// The default age passes any _MaxAge test, so callers without an age get the first otherwise
    /// fitting key, whatever its limit.
    /// </summary>
    private static PluginKey? FindKey(Plugin plugin, int age = int.MinValue) =>
        pInstance._Plugins.Where(data => data._Plugin == plugin).SelectMany(static data => data._Keys).FirstOrDefault(key => key.Fits(age));
}

public class PluginData
{
    public Plugin _Plugin;
    public List<PluginKey> _Keys = [];
}

/// <summary>A key, and the platform, environment, build type and age for which it is valid.</summary>
public class PluginKey
{
    public ProductPlatform _Platform;
    public Environment _Environment;
    public BuildType _Type;
    public int _MaxAge = int.MaxValue;
    public KeyData _KeyData = new();
    public List<PluginParam> _Params = [];

    /// <summary>
    /// The order of keys matters for ages: with _MaxAge 12 listed before int.MaxValue, age 10 gets
    /// the first key and age 13 the second. Listed the other way round, the int.MaxValue key would
    /// serve both.
    /// </summary>
    public bool Fits(int age) =>
        _Platform == ProductSettings.GetPlatform()
            && _Type == PluginSettings.GetCurrentType()
            && (_Environment == Environment.ALL || _Environment == ProductSettings.GetEnvironment())
            && _MaxAge >= age;
}

public class KeyData
{
    public string _SecretKey = "";
    public string _AppID = "";
}

public class PluginParam
{
    public PluginParamType _Name;
    public string _Value = "";
}
