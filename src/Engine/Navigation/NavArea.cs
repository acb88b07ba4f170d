namespace Engine;

/// <summary>
/// A box that assigns the ground within it to a named area, which agents can avoid or be limited to. If the name is empty, no agent
/// can walk there.
/// </summary>
public sealed class NavArea : Component
{
    [Authored]
    public string Area { get; set; } = "";

    [Authored]
    public Vector3 Size { get; set; } = Vector3.One;
}
