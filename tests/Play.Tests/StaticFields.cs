using System.Globalization;
using System.Reflection;
using System.Text.Json;

namespace Play.Tests;

/// <summary>Describes the values of the framework's and the game's static fields as texts that can be compared.</summary>
internal static class StaticFields
{
    private const int MaxDepth = 4;

    public static Dictionary<string, string> Describe()
    {
        var descriptions = new Dictionary<string, string>();
        // Delegates hold the event handlers of scenes, which are added and removed with these.
        IEnumerable<FieldInfo> fields = AllContent.GameTypes.SelectMany(assembly => StaticState.Of(assembly).Fields);
        foreach (FieldInfo field in fields.Where(field => !typeof(Delegate).IsAssignableFrom(field.FieldType)))
        {
            descriptions[$"{Name(field.DeclaringType!)}.{Name(field)}"] = Describe(field.GetValue(null), MaxDepth);
        }
        return descriptions;
    }

    private static string Name(Type type) =>
        type.IsGenericType ? $"{type.Name[..type.Name.IndexOf('`', StringComparison.Ordinal)]}<{type.GetGenericArguments()[0].Name}>" : type.Name;

    /// <summary>Returns the field's name, or the name of the property that it belongs to.</summary>
    private static string Name(FieldInfo field) => field.Name.StartsWith('<') ? field.Name[1..field.Name.IndexOf('>', StringComparison.Ordinal)] : field.Name;

    private static string Describe(object? value, int depth) => value switch
    {
        _ when EngineObject.IsNullOrDestroyed(value) => "none",
        EngineObject entry => entry.GetType().Name,
        string text => $"\"{text}\"",
        // Serializer options fill a cache when they are first used, so their content always differs.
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
