using System.Globalization;
using System.Reflection;
using System.Text.Json;

namespace Play.Tests;

/// <summary>What the static fields of the framework and the game hold, as texts that can be compared.</summary>
internal static class StaticFields
{
    private const int Depth = 4;

    public static Dictionary<string, string> Describe()
    {
        var found = new Dictionary<string, string>();
        // Delegates are the listeners of scenes, which come and go with these.
        foreach (FieldInfo field in AllContent.GameTypes.SelectMany(code => StaticState.Of(code).Fields).Where(field => !typeof(Delegate).IsAssignableFrom(field.FieldType)))
        {
            found[$"{Name(field.DeclaringType!)}.{Name(field)}"] = Describe(field.GetValue(null), Depth);
        }
        return found;
    }

    private static string Name(Type type) => type.IsGenericType ? $"{type.Name[..type.Name.IndexOf('`', StringComparison.Ordinal)]}<{type.GetGenericArguments()[0].Name}>" : type.Name;

    /// <summary>A property's field has the property's name in angle brackets.</summary>
    private static string Name(FieldInfo field) => field.Name.StartsWith('<') ? field.Name[1..field.Name.IndexOf('>', StringComparison.Ordinal)] : field.Name;

    private static string Describe(object? value, int depth) => value switch
    {
        _ when EngineObject.IsGone(value) => "none",
        EngineObject entry => entry.GetType().Name,
        string text => $"\"{text}\"",
        // A format fills its cache when it is first used.
        Delegate or JsonSerializerOptions => "code",
        IFormattable number => number.ToString(null, CultureInfo.InvariantCulture),
        bool or char => value!.ToString()!,
        _ when depth == 0 => "...",
        IEnumerable list => $"[{string.Join(", ", list.Cast<object?>().Select(item => Describe(item, depth - 1)))}]",
        _ when value!.GetType().Assembly == typeof(object).Assembly && !value.GetType().IsGenericType => value.ToString()!,
        _ => $"{{{string.Join(", ", Members(value.GetType()).Select(field => $"{Name(field)}: {Describe(field.GetValue(value), depth - 1)}"))}}}",
    };

    private static IEnumerable<FieldInfo> Members(Type type) => type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);
}
