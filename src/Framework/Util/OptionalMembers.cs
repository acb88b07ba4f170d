/*
 * Walks through the types that a record is made of and gathers the XML names of its public members
 * with a nullable value type. GetNames keeps one set per record type, and Collect fills it by
 * recursion. RecordWriter uses the set to decide which nil elements it leaves out.
 */
using System.Collections.Concurrent;
using System.Reflection;
using System.Xml.Serialization;

namespace Veltrix.Util;

/// <summary>
/// Finds the names of the XML elements that contain a record's optional values. Entries of a list are not optional: an entry without
/// a value still counts as an entry.
/// </summary>
internal static class OptionalMembers
{
    /// <summary>
    /// Callers get the cached set itself, so they must not change it.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, HashSet<string>> mNamesByType = [];

    public static HashSet<string> GetNames(Type record) => mNamesByType.GetOrAdd(record, static type =>
    {
        HashSet<string> names = [];
        Collect(type, names, []);
        return names;
    });

    private static void Collect(Type type, HashSet<string> names, HashSet<Type> visitedTypes)
    {
        // Unwraps nested lists: List<int?[]> becomes int?[] and then int?, which adds no name
        // because entries are not optional.
        while (GetEntryType(type) is { } entryType)
        {
            type = entryType;
        }
        // Remembering visited types ends the recursion when a type contains itself, directly or
        // through others.
        if (type.Assembly == typeof(object).Assembly || !visitedTypes.Add(type))
        {
            return;
        }
        // A derived type can be stored in a member of the base type, so its members count too.
        foreach (XmlIncludeAttribute derived in type.GetCustomAttributes<XmlIncludeAttribute>(inherit: false))
        {
            Collect(derived.Type!, names, visitedTypes);
        }
        foreach (MemberInfo member in type.GetMembers(BindingFlags.Public | BindingFlags.Instance))
        {
            Type? memberType = (member as FieldInfo)?.FieldType ?? (member as PropertyInfo)?.PropertyType;
            if (memberType is null)
            {
                continue;
            }
            if (Nullable.GetUnderlyingType(memberType) is not null)
            {
                names.Add(member.GetCustomAttribute<XmlElementAttribute>()?.ElementName is { Length: > 0 } name ? name : member.Name);
            }
            else
            {
                Collect(memberType, names, visitedTypes);
            }
        }
    }

    private static Type? GetEntryType(Type type) =>
        type.IsArray ? type.GetElementType()
        : type.IsGenericType && type.IsAssignableTo(typeof(IEnumerable)) ? type.GetGenericArguments()[0]
        : null;
}
