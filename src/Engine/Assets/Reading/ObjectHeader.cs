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
            case "from" or "at":
                return null;
            case "name":
                target.Name = text;
                return text.Length == 0 || text.Contains('/', StringComparison.Ordinal) || text.StartsWith('#') ? "A name can't be empty, hold \"/\" or begin with \"#\"." : null;
            case "tag":
                target.Tag = text;
                return null;
            case "layer":
                bool isLayer = int.TryParse(text, System.Globalization.CultureInfo.InvariantCulture, out int layer) && layer is >= 0 and < 32;
                target.Layer = isLayer ? layer : 0;
                return isLayer ? null : "A layer is a number from 0 to 31.";
            case "active":
                bool isBool = bool.TryParse(text, out bool active);
                target.IsActive = active;
                return isBool ? null : "active is true or false.";
            case "rect":
                return target.Element is { } rect
                    ? RectNotation.Apply(rect, text, hasSize: !isNew)
                    : $"\"{target.Name}\" is no element: give the template's own Object node a rect.";
            case "position":
                return target.Element is null ? Set(text, 2, value => transform.LocalPosition = value) : "An element is placed by its rect, not by position.";
            case "rotation":
                return Set(text, 1, value => transform.LocalEulerAngles = value);
            case "scale":
                return Set(text, 3, value => transform.LocalScale = value);
            default:
                return $"An Object has no attribute \"{attribute.Name}\".{NearestName.Suggest(attribute.Name, Names)}";
        }
    }

    /// <summary>
    /// Reads three numbers, two, or one. <paramref name="single"/> says what a single number sets: 1 the z rotation, 3 all parts of a
    /// scale; with 2 it is an error.
    /// </summary>
    private static string? Set(string text, int single, Action<Vector3> set)
    {
        if (ValueParser.ReadNumbers(text, 1) is { } numbers && single != 2)
        {
            set(single == 3 ? new Vector3(numbers[0]) : new Vector3(0f, 0f, numbers[0]));
            return null;
        }
        if (!ValueParser.TryRead(typeof(Vector3), text, out object? value))
        {
            return $"\"{text}\" is not {ValueParser.Describe(typeof(Vector3))}.";
        }
        var vector = (Vector3)value!;
        set(single == 3 && ValueParser.ReadNumbers(text, 2) is not null ? vector with { Z = 1f } : vector);
        return null;
    }
}
