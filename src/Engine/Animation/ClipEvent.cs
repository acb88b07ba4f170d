namespace Engine;

/// <summary>
/// A method call that a clip makes at a certain time, by name, on the components of the animated object. The method takes no
/// argument, the text, the number, the asset or this whole record.
/// </summary>
public sealed class ClipEvent : IMessageRecord
{
    /// <summary>Seconds from the clip's start.</summary>
    public float Time;

    public string Method = "";

    public string Text = "";

    public float Number;

    public EngineObject? Asset;

    bool IMessageRecord.HasArgumentFor(Type parameter) =>
        parameter == typeof(string) || parameter == typeof(float) || parameter == typeof(int) || parameter.IsEnum
        || (Asset is null ? typeof(EngineObject).IsAssignableFrom(parameter) : parameter.IsInstanceOfType(Asset));

    object? IMessageRecord.GetArgumentFor(Type parameter) =>
        parameter == typeof(string) ? Text
        : typeof(EngineObject).IsAssignableFrom(parameter) ? Asset
        : Number;
}
