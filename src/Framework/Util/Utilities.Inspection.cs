/*
 * Offers debugging aids based on reflection: an editor for an object's fields, a lookup of game
 * types by name, and log dumps. DrawPublicProperties picks the fields and DrawField shows each as
 * text, which ConvertFrom turns back into a value after an edit. The type lookup searches a list
 * that is built once and then kept.
 */
using System.ComponentModel;
using System.Globalization;
using System.Linq;
using System.Reflection;
using System.Text;

namespace Veltrix.Util;

public static partial class Utilities
{
    /// <summary>
    /// Reflection leaves out private fields and static fields that a base class declares, even with
    /// these flags.
    /// </summary>
    private const BindingFlags AllFields = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static;

    /// <summary>
    /// Filled by the first GetAllClasses call and shared by its callers, so they must not change
    /// the array.
    /// </summary>
    private static Type[]? mAllClasses;

    /// <summary>
    /// Returns fields, not properties, and includes non-public ones.
    /// </summary>
    public static FieldInfo[] GetAllPublicPropeties(object inObj) => inObj.GetType().GetFields(AllFields);

    /// <summary>Draws a row for each field of an object, in which its value can be changed. Fields with <see cref="RunTimeAttribute"/> are left out.</summary>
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
        // Text is written and read in the invariant culture, so 1.5 keeps its decimal point on
        // every device. A null value shows as empty text.
        string currentText = Convert.ToString(inType.GetValue(inObj), CultureInfo.InvariantCulture) ?? "";
        string newText = DebugGui.TextField(currentText, 200f);
        // Only an edit writes to the field; merely showing a value never replaces it with one
        // rebuilt from its text.
        if (newText != currentText)
        {
            try
            {
                inType.SetValue(inObj, ConvertFrom(newText, inType.FieldType));
            }
            catch (Exception failure) when (failure is ArgumentException or FormatException or NotSupportedException)
            {
                // The text is incomplete, or values of this type cannot be read from text: the field keeps its value.
            }
        }
    }

    /// <summary>
    /// Throws if the text does not fit or the type has no converter from text; DrawField relies on
    /// this to keep the old value.
    /// </summary>
    public static object? ConvertFrom(string inText, Type inType) => TypeDescriptor.GetConverter(inType).ConvertFromInvariantString(inText);

    /// <summary>
    /// Lists public fields only, each followed by a comma and a space, the last one too: "hp 5,
    /// speed 2, ".
    /// </summary>
    public static string GetFieldInfo(object inInstance)
    {
        var text = new StringBuilder();
        foreach (FieldInfo field in inInstance.GetType().GetFields())
        {
            text.Append(CultureInfo.InvariantCulture, $"{field.Name} {field.GetValue(inInstance)}, ");
        }
        return text.ToString();
    }

    /// <summary>Returns all types of the game's own assemblies.</summary>
    public static Type[] GetAllClasses() => mAllClasses ??= [.. Runtime.Current.Assets.Types.Assemblies.SelectMany(assembly => assembly.GetTypes())];

    /// <summary>
    /// Needs the full name with namespace, in exact case. If several assemblies define it, the last
    /// one wins; null means none does.
    /// </summary>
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
