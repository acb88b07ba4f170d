/*
 * Passes reflection lookups on to Type, opens files for reading, and cuts a text at a begin and an
 * end marker. The methods share no state and work independently of each other.
 */
using System.Globalization;
using System.IO;
using System.Reflection;

namespace Veltrix.Util;

/// <summary>Helper methods for reflection, texts and files.</summary>
public static class MissingFunctionExt
{
    public static MethodInfo? GetMethodInfo(Type inType, string name, BindingFlags bindingAttr) => inType.GetMethod(name, bindingAttr);

    public static FieldInfo[] GetFieldsInfo(Type inType, BindingFlags bindingAttr) => inType.GetFields(bindingAttr);

    public static FieldInfo? GetFieldInfo(Type inType, string name, BindingFlags bindingAttr) => inType.GetField(name, bindingAttr);

    public static FieldInfo? GetField(Type inType, string name) => inType.GetField(name);

    public static ConstructorInfo? GetConstructor(Type inType, Type[] inTypes) => inType.GetConstructor(inTypes);

    public static bool IsPrimitive(Type inType) => inType.IsPrimitive;

    public static bool IsValueType(Type inType) => inType.IsValueType;

    public static string ToTitleCased(this TextInfo info, string value) => CultureInfo.CurrentCulture.TextInfo.ToTitleCase(value);

    /// <summary>
    /// The caller owns the open stream and has to dispose it; a missing file throws.
    /// </summary>
    public static Stream ToStream(string inFileName) => File.OpenRead(inFileName);

    /// <summary>Returns the text between two markers, and the text after the end marker.</summary>
    public static string[] GetStringInBetween(string strSource, string strBegin, string strEnd, bool includeBegin, bool includeEnd)
    {
        int begin = strSource.IndexOf(strBegin, StringComparison.Ordinal);
        if (begin < 0)
        {
            // Without a begin marker the whole source comes back as the rest.
            return ["", strSource];
        }
        int start = begin + strBegin.Length;
        // The search starts behind the begin marker, so both markers may be the same text.
        int end = strSource.IndexOf(strEnd, start, StringComparison.Ordinal);
        if (end < 0)
        {
            return ["", ""];
        }
        // For "a[b]c" with "[" and "]", start is 2 and end is 3, which gives "b" and "c", or "[b]"
        // and "c" with both markers included.
        string between = (includeBegin ? strBegin : "") + strSource[start..end] + (includeEnd ? strEnd : "");
        return [between, strSource[(end + strEnd.Length)..]];
    }
}
