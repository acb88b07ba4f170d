using System.Globalization;
using System.IO;
using System.Reflection;

namespace Veltrix.Util;

/// <summary>Run-time type queries, and small text and file helpers.</summary>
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

    public static Stream ToStream(string inFileName) => File.OpenRead(inFileName);

    /// <summary>Cuts out the text between two markers; gives it and the rest after the end marker.</summary>
    public static string[] GetStringInBetween(string strSource, string strBegin, string strEnd, bool includeBegin, bool includeEnd)
    {
        int begin = strSource.IndexOf(strBegin, StringComparison.Ordinal);
        if (begin < 0)
        {
            return ["", strSource];
        }
        int from = begin + strBegin.Length;
        int end = strSource.IndexOf(strEnd, from, StringComparison.Ordinal);
        if (end < 0)
        {
            return ["", ""];
        }
        string between = (includeBegin ? strBegin : "") + strSource[from..end] + (includeEnd ? strEnd : "");
        return [between, strSource[(end + strEnd.Length)..]];
    }
}
