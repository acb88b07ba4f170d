using System.ComponentModel;
using System.Globalization;
using System.Linq;
using System.Reflection;
using System.Text;

namespace Veltrix.Util;

public static partial class Utilities
{
    private const BindingFlags AllFields = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static;

    private static Type[]? mAllClasses;

    public static FieldInfo[] GetAllPublicPropeties(object inObj) => inObj.GetType().GetFields(AllFields);

    /// <summary>Draws every field of an object as a row in which it can be changed.</summary>
    public static void DrawPublicProperties(object inObj, int inIndentLevel)
    {
        foreach (FieldInfo field in GetAllPublicPropeties(inObj))
        {
            if (!field.IsDefined(typeof(RunTimeAttribute)))
            {
                DrawField(field, inObj, inIndentLevel);
            }
        }
    }

    public static void DrawField(FieldInfo inType, object inObj, int inIndentLevel)
    {
        using DebugGui.Block row = DebugGui.Row();
        DebugGui.Space(inIndentLevel * 20f);
        DebugGui.Label(inType.Name);
        DebugGui.Label(inType.FieldType.FullName ?? "");
        string shown = Convert.ToString(inType.GetValue(inObj), CultureInfo.InvariantCulture) ?? "";
        string typed = DebugGui.TextField(shown, 200f);
        if (typed != shown)
        {
            try
            {
                inType.SetValue(inObj, ConvertFrom(typed, inType.FieldType));
            }
            catch (Exception failure) when (failure is ArgumentException or FormatException or NotSupportedException)
            {
                // Half typed, or no text has such a value: the field keeps the one that it has.
            }
        }
    }

    public static object? ConvertFrom(string inText, Type inType) => TypeDescriptor.GetConverter(inType).ConvertFromInvariantString(inText);

    public static string GetFieldInfo(object inInstance)
    {
        var text = new StringBuilder();
        foreach (FieldInfo field in inInstance.GetType().GetFields())
        {
            text.Append(CultureInfo.InvariantCulture, $"{field.Name} {field.GetValue(inInstance)}, ");
        }
        return text.ToString();
    }

    /// <summary>All types of the game's own code.</summary>
    public static Type[] GetAllClasses() => mAllClasses ??= [.. Runtime.Current.Assets.Types.Assemblies.SelectMany(assembly => assembly.GetTypes())];

    public static Type? GetType(string inType) => GetAllClasses().LastOrDefault(type => type.FullName == inType);

    public static void DumpDict<T>(IReadOnlyDictionary<string, T> inDict)
    {
        foreach ((string key, T value) in inDict)
        {
            EngineLog.Info($"---------- Data received from client Key: {key} = {value}");
        }
    }

    public static void DumpChangedVariableKeys<T>(IEnumerable<T> inObject)
    {
        foreach (T key in inObject)
        {
            EngineLog.Warning("@@@@@ ChangedKey: " + key);
        }
    }
}
