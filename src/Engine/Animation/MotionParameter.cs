namespace Engine;

public enum ParameterKind
{
    Bool,
    Int,
    Float,

    /// <summary>A switch that is reset when a change of state has used it.</summary>
    Trigger,
}

/// <summary>A value with which the game controls a graph: its name, its kind and its initial value.</summary>
public readonly record struct MotionParameter(string Name, ParameterKind Kind, float Value) : IParsable<MotionParameter>
{
    public static MotionParameter Parse(string s, IFormatProvider? provider) =>
        TryParse(s, provider, out MotionParameter parameter)
            ? parameter
            : throw new FormatException($"\"{s}\" is not a parameter; write a name and its kind, such as \"bDie bool\".");

    /// <summary>Reads a name, a kind and an optional value: "Tier int 2", "IsOpen bool true".</summary>
    public static bool TryParse(string? s, IFormatProvider? provider, out MotionParameter result)
    {
        string[] words = (s ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        result = new MotionParameter("", ParameterKind.Bool, 0f);
        float value = 0f;
        if (words.Length is < 2 or > 3 || !Enum.TryParse(words[1], ignoreCase: true, out ParameterKind kind)
            || (words.Length == 3 && !TryParseValue(words[2], out value)))
        {
            return false;
        }
        result = new MotionParameter(words[0], kind, value);
        return true;
    }

    /// <summary>Reads a number, or true as 1 and false as 0.</summary>
    internal static bool TryParseValue(ReadOnlySpan<char> text, out float value)
    {
        if (bool.TryParse(text, out bool isOn))
        {
            value = isOn ? 1f : 0f;
            return true;
        }
        return ValueParser.TryParseNumber(text, out value);
    }
}

/// <summary>A condition on one parameter: "tAttack", "!bDie", "Tier = 2", "Tier &gt; 2", "Speed &lt; 0.5".</summary>
public readonly record struct MotionCondition(string Parameter, char Comparison, float Value) : IParsable<MotionCondition>
{
    public static MotionCondition Parse(string s, IFormatProvider? provider) =>
        TryParse(s, provider, out MotionCondition condition)
            ? condition
            : throw new FormatException($"\"{s}\" is not a condition; write a parameter, such as \"bDie\", \"!bDie\" or \"Tier > 2\".");

    public static bool TryParse(string? s, IFormatProvider? provider, out MotionCondition result)
    {
        ReadOnlySpan<char> text = (s ?? "").AsSpan().Trim();
        int operatorIndex = text.IndexOfAny("=<>");
        // The comparison '!' means "not equal": "bDie" is stored as "not equal to 0", and "!bDie" as "equal to 0".
        result = operatorIndex < 0
            ? new MotionCondition(text.TrimStart('!').Trim().ToString(), text is ['!', ..] ? '=' : '!', 0f)
            : new MotionCondition(
                text[..operatorIndex].Trim().ToString(),
                text[operatorIndex],
                MotionParameter.TryParseValue(text[(operatorIndex + 1)..].Trim(), out float value) ? value : float.NaN);
        return result.Parameter.Length > 0 && !float.IsNaN(result.Value) && !result.Parameter.Contains(' ', StringComparison.Ordinal);
    }

    internal bool IsMet(float actual) => Comparison switch
    {
        '=' => actual == Value,
        '<' => actual < Value,
        '>' => actual > Value,
        _ => actual != Value,
    };
}
