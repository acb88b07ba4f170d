using System.Collections;
using System.Globalization;
using System.Reflection;
using Engine;

namespace Play.Tests;

/// <summary>What the static fields of the framework and the game hold, as texts that can be compared.</summary>
internal static class StaticFields
{
    private const BindingFlags Own = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    private const int Depth = 4;

    private static readonly Assembly[] Assemblies = [typeof(Veltrix.Accounts.UserInfo).Assembly, typeof(Brindlemoor.GameData).Assembly];

    public static Dictionary<string, string> Describe()
    {
        var found = new Dictionary<string, string>();
        foreach (Type type in Assemblies.SelectMany(assembly => assembly.GetTypes()).SelectMany(WithGenericBases).Distinct())
        {
            foreach (FieldInfo field in type.GetFields(Own).Where(field => !field.IsLiteral && !field.Name.StartsWith("<>", StringComparison.Ordinal)))
            {
                // Delegates are the listeners of scenes, which come and go with these.
                if (!typeof(Delegate).IsAssignableFrom(field.FieldType))
                {
                    found[$"{Name(type)}.{Name(field)}"] = Describe(field.GetValue(null), Depth);
                }
            }
        }
        return found;
    }

    private static IEnumerable<Type> WithGenericBases(Type type)
    {
        for (Type? at = type; at is not null && Assemblies.Contains(at.Assembly); at = at.BaseType)
        {
            if (!at.ContainsGenericParameters && !at.Name.StartsWith('<'))
            {
                yield return at;
            }
        }
    }

    private static string Name(Type type) => type.IsGenericType ? $"{type.Name[..type.Name.IndexOf('`', StringComparison.Ordinal)]}<{type.GetGenericArguments()[0].Name}>" : type.Name;

    /// <summary>A property's field has the property's name in angle brackets.</summary>
    private static string Name(FieldInfo field) => field.Name.StartsWith('<') ? field.Name[1..field.Name.IndexOf('>', StringComparison.Ordinal)] : field.Name;

    private static string Describe(object? value, int depth) => value switch
    {
        _ when EngineObject.IsGone(value) => "none",
        EngineObject entry => entry.GetType().Name,
        string text => $"\"{text}\"",
        Delegate => "code",
        IFormattable number => number.ToString(null, CultureInfo.InvariantCulture),
        bool or char => value!.ToString()!,
        _ when depth == 0 => "...",
        IEnumerable list => $"[{string.Join(", ", list.Cast<object?>().Select(item => Describe(item, depth - 1)))}]",
        _ when value!.GetType().Assembly == typeof(object).Assembly && !value.GetType().IsGenericType => value.ToString()!,
        _ => $"{{{string.Join(", ", Members(value.GetType()).Select(field => $"{Name(field)}: {Describe(field.GetValue(value), depth - 1)}"))}}}",
    };

    private static IEnumerable<FieldInfo> Members(Type type) => type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);
}
