/*
 * Turns text into boxed values by looking up a reader for the requested type. Common types have
 * readers from the start; for others, CreateReader builds one on first use from the type's kind:
 * nullable, enum or IParsable of itself. The outcome is kept in Readers, even when it is null
 * because the type can't be read. Callers ask CanRead first, then call TryRead, and can use
 * Describe to word an error. Numbers are read with the invariant culture, so the decimal separator
 * is a point on every system.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;

namespace Engine;

/// <summary>Reads values that are written as a single text and refer to nothing else: numbers, enum names, vectors, colours. Thread-safe.</summary>
internal static class ValueParser
{
    /// <summary>
    /// TryParse&lt;T&gt; is bound to this delegate by reflection, so the two signatures must change
    /// together.
    /// </summary>
    private delegate bool Reader(string text, out object? value);

    /// <summary>
    /// Holds readers, not results, so a colour is looked up in the current palette each time. The
    /// entry for Vector3 tries three numbers, then two with z as 0: "10 20" gives (10, 20, 0).
    /// </summary>
    private static readonly ConcurrentDictionary<Type, Reader?> Readers = new(new Dictionary<Type, Reader?>
    {
        [typeof(string)] = static (string text, out object? value) => Succeed(text, out value),
        [typeof(bool)] = static (string text, out object? value) => bool.TryParse(text, out bool b) ? Succeed(b, out value) : Fail(out value),
        [typeof(float)] = static (string text, out object? value) => TryParseNumber(text, out float n) ? Succeed(n, out value) : Fail(out value),
        [typeof(double)] = static (string text, out object? value) =>
            double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out double n) ? Succeed(n, out value) : Fail(out value),
        [typeof(Vector2)] = static (string text, out object? value) => ReadNumbers(text, 2) is { } n
            ? Succeed(new Vector2(n[0], n[1]), out value)
            : Fail(out value),
        [typeof(Vector3)] = static (string text, out object? value) =>
            ReadNumbers(text, 3) is { } n ? Succeed(new Vector3(n[0], n[1], n[2]), out value)
            : ReadNumbers(text, 2) is { } flat ? Succeed(new Vector3(flat[0], flat[1], 0f), out value) : Fail(out value),
        [typeof(Vector4)] = static (string text, out object? value) => ReadNumbers(text, 4) is { } n
            ? Succeed(new Vector4(n[0], n[1], n[2], n[3]), out value)
            : Fail(out value),
        [typeof(Quaternion)] = static (string text, out object? value) => ReadNumbers(text, 3) is { } n
            ? Succeed(Rotations.FromEuler(n[0], n[1], n[2]), out value)
            : Fail(out value),
        [typeof(Rect)] = static (string text, out object? value) => ReadNumbers(text, 4) is { } n
            ? Succeed(new Rect(n[0], n[1], n[2], n[3]), out value)
            : Fail(out value),
        [typeof(Color)] = static (string text, out object? value) => Palette.TryParse(text, out Color colour) ? Succeed(colour, out value) : Fail(out value),
    });

    /// <summary>Whether values of a type can be read here.</summary>
    public static bool CanRead(Type type) => GetReader(type) is not null;

    /// <summary>
    /// Requires a type that CanRead accepts; for any other the reader is null and the call throws.
    /// </summary>
    public static bool TryRead(Type type, string text, out object? value) => GetReader(type)!(text, out value);

    /// <summary>Describes the text that is expected for a type; used in error messages.</summary>
    public static string Describe(Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        // The order of the cases matters: bool, float and double are primitive too, so they must
        // be matched before IsPrimitive.
        return type switch
        {
            _ when type == typeof(bool) => "true or false",
            _ when type == typeof(float) || type == typeof(double) => "a number such as 0.5",
            _ when type == typeof(Vector2) => "two numbers such as \"10 20\"",
            _ when type == typeof(Vector3) => "two or three numbers such as \"10 20 0\"",
            _ when type == typeof(Vector4) => "four numbers",
            _ when type == typeof(Rect) => "four numbers: x, y, width and height",
            _ when type == typeof(Quaternion) => "three angles in degrees",
            _ when type == typeof(Color) => "a colour: a name of the palette, #RRGGBB or #RRGGBBAA, or one of these and an opacity such as \"Ink 0.5\"",
            { IsEnum: true } => "one of " + string.Join(", ", Enum.GetNames(type)),
            _ when type.IsPrimitive => "a whole number",
            _ => "a " + type.Name,
        };
    }

    public static bool TryParseNumber(ReadOnlySpan<char> text, out float number) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number);

    /// <summary>Reads exactly the given number of numbers, separated by spaces or commas; returns null if the text contains anything else.</summary>
    public static float[]? ReadNumbers(string text, int count)
    {
        // Empty parts are dropped, so "10, 20" gives two parts although both a comma and a space
        // separate them.
        string[] parts = text.Split([' ', ',', '\n', '\t'], StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length != count)
        {
            return null;
        }
        var numbers = new float[count];
        for (int i = 0; i < count; i++)
        {
            if (!TryParseNumber(parts[i], out numbers[i]))
            {
                return null;
            }
        }
        return numbers;
    }

    /// <summary>
    /// Threads that ask for a new type at once may each run CreateReader, but all get the one
    /// reader that was stored.
    /// </summary>
    private static Reader? GetReader(Type type) => Readers.GetOrAdd(type, CreateReader);

    private static Reader? CreateReader(Type type)
    {
        if (Nullable.GetUnderlyingType(type) is { } inner)
        {
            // A nullable type is readable only if its inner type is. Empty text means null;
            // anything else goes to the inner reader. The nested GetReader is possible because
            // GetOrAdd runs its factory outside its locks.
            return GetReader(inner) is null
                ? null
                : (string text, out object? value) => text.Length == 0 ? Succeed(null, out value) : TryRead(inner, text, out value);
        }
        if (type.IsEnum)
        {
            // Enum.TryParse also accepts numeric text, so the first character is checked to turn
            // down "3" or "-1". It must run first: it fails on empty text, for which text[0] would
            // throw.
            return (string text, out object? value) =>
                Enum.TryParse(type, text, ignoreCase: true, out value) && !char.IsAsciiDigit(text[0]) && text[0] != '-'
                    ? Succeed(value, out value)
                    : Fail(out value);
        }
        foreach (Type candidate in type.GetInterfaces())
        {
            // The type must be parsable as itself, as int is through IParsable<int>, because
            // TryParse<T> has that constraint.
            if (candidate.IsGenericType && candidate.GetGenericTypeDefinition() == typeof(IParsable<>) && candidate.GenericTypeArguments[0] == type)
            {
                // The method is found by name alone, so a second private static TryParse here
                // would make the lookup ambiguous and throw.
                return typeof(ValueParser).GetMethod(nameof(TryParse), BindingFlags.Static | BindingFlags.NonPublic)!
                    .MakeGenericMethod(type)
                    .CreateDelegate<Reader>();
            }
        }
        return null;
    }

    /// <summary>
    /// Lets a type known only at run time reach its static TryParse, which needs a type parameter.
    /// </summary>
    private static bool TryParse<T>(string text, out object? value) where T : IParsable<T> =>
        T.TryParse(text, CultureInfo.InvariantCulture, out T? parsed) ? Succeed(parsed, out value) : Fail(out value);

    /// <summary>
    /// Returns true so that a reader can set its value and report success in one expression; Fail
    /// is the counterpart.
    /// </summary>
    private static bool Succeed(object? read, out object? value)
    {
        value = read;
        return true;
    }

    private static bool Fail(out object? value)
    {
        value = null;
        return false;
    }
}
