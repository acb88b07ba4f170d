using System.Collections.Concurrent;
using System.Reflection;
using System.Xml.Serialization;

namespace Veltrix.Util;

/// <summary>
/// The elements that stand for an optional value in the documents of a record. Entries of a list don't: one without a value
/// still takes its place.
/// </summary>
internal static class OptionalMembers
{
    private static readonly ConcurrentDictionary<Type, HashSet<string>> mByRecord = [];

    public static HashSet<string> Of(Type record) => mByRecord.GetOrAdd(record, static type =>
    {
        HashSet<string> names = [];
        Collect(type, names, []);
        return names;
    });

    private static void Collect(Type type, HashSet<string> names, HashSet<Type> seen)
    {
        while (EntryOf(type) is { } entry)
        {
            type = entry;
        }
        if (type.Assembly == typeof(object).Assembly || !seen.Add(type))
        {
            return;
        }
        foreach (XmlIncludeAttribute derived in type.GetCustomAttributes<XmlIncludeAttribute>(inherit: false))
        {
            Collect(derived.Type!, names, seen);
        }
        foreach (MemberInfo member in type.GetMembers(BindingFlags.Public | BindingFlags.Instance))
        {
            Type? value = (member as FieldInfo)?.FieldType ?? (member as PropertyInfo)?.PropertyType;
            if (value is null)
            {
                continue;
            }
            if (Nullable.GetUnderlyingType(value) is not null)
            {
                names.Add(member.GetCustomAttribute<XmlElementAttribute>()?.ElementName is { Length: > 0 } name ? name : member.Name);
            }
            else
            {
                Collect(value, names, seen);
            }
        }
    }

    private static Type? EntryOf(Type type) =>
        type.IsArray ? type.GetElementType()
        : type.IsGenericType && type.IsAssignableTo(typeof(IEnumerable)) ? type.GetGenericArguments()[0]
        : null;
}
