/*
 * Translates the attributes of an Object node into changes to a scene object, one attribute for
 * each call of Apply. Faults come back as text without a file or line, and null means success. The
 * vector attributes share SetVector, which receives the assignment as a delegate and calls it only
 * after the text was read.
 */
namespace Engine;

/// <summary>Applies the attributes of an Object node, which describe an object without its components.</summary>
internal static class ObjectHeader
{
    private static readonly string[] Names = ["name", "from", "at", "tag", "layer", "active", "rect", "position", "rotation", "scale"];

    /// <summary>Applies one attribute. Returns what is wrong with it, or null.</summary>
    public static string? Apply(SceneObject target, ContentAttribute attribute, bool isNew)
    {
        string text = attribute.Value;
        Transform transform = target.Transform;
        switch (attribute.Name)
        {
            // These two change nothing here, but need a case so that they aren't reported as
            // unknown.
            case "from" or "at":
                return null;
            case "name":
                target.Name = text;
                // In references, "/" separates the steps of a path and "#" marks an object of the
                // same file, so a name with them would be ambiguous. The name is assigned even
                // when a message is returned.
                return text.Length == 0 || text.Contains('/', StringComparison.Ordinal) || text.StartsWith('#')
                    ? "A name can't be empty, contain \"/\" or begin with \"#\"."
                    : null;
            case "tag":
                target.Tag = text;
                return null;
            case "layer":
                bool isLayer = int.TryParse(text, System.Globalization.CultureInfo.InvariantCulture, out int layer) && layer is >= 0 and < 32;
                // Text that isn't a valid layer puts the object on layer 0 and also returns the
                // message, as "32" does.
                target.Layer = isLayer ? layer : 0;
                return isLayer ? null : "A layer is a number from 0 to 31.";
            case "active":
                bool isBool = bool.TryParse(text, out bool active);
                target.IsActive = active;
                return isBool ? null : "active is true or false.";
            case "rect":
                // An object that isn't new keeps its size where the text gives none; a new one has
                // to state it.
                return target.Element is { } rect
                    ? RectNotation.Apply(rect, text, keepsSize: !isNew)
                    : $"\"{target.Name}\" is no element: give the template's own Object node a rect.";
            case "position":
                return target.Element is null
                    ? SetVector(text, value => transform.LocalPosition = value)
                    : "An element is placed by its rect, not by position.";
            case "rotation":
                return SetVector(text, value => transform.LocalEulerAngles = value, fromSingle: static angle => new Vector3(0f, 0f, angle));
            case "scale":
                return SetVector(text, value => transform.LocalScale = value, fromSingle: static factor => new Vector3(factor), defaultZ: 1f);
            default:
                return $"An Object has no attribute \"{attribute.Name}\".{NearestName.Suggest(attribute.Name, Names)}";
        }
    }

    /// <summary>
    /// Reads two or three numbers, or a single one if <paramref name="fromSingle"/> can turn it into a vector. Returns what is wrong
    /// with the text, or null.
    /// </summary>
    private static string? SetVector(string text, Action<Vector3> set, Func<float, Vector3>? fromSingle = null, float defaultZ = 0f)
    {
        // A single number means a turn about z or a uniform scale: rotation 90 becomes (0, 0, 90)
        // and scale 2 becomes (2, 2, 2). Position passes no conversion, so one number goes on to
        // the vector parser.
        if (fromSingle is not null && ValueParser.ReadNumbers(text, 1) is { } numbers)
        {
            set(fromSingle(numbers[0]));
            return null;
        }
        if (!ValueParser.TryRead(typeof(Vector3), text, out object? value))
        {
            return $"\"{text}\" is not {ValueParser.Describe(typeof(Vector3))}.";
        }
        // With only two numbers, z comes from defaultZ: a scale of 2 and 3 becomes (2, 3, 1),
        // while a position gets z 0.
        var vector = (Vector3)value!;
        set(ValueParser.ReadNumbers(text, 2) is null ? vector : vector with { Z = defaultZ });
        return null;
    }
}
