namespace Engine;

/// <summary>A box that gives the ground within it a name, by which agents are kept out or let in. Without a name nobody walks there.</summary>
public sealed class NavArea : Component
{
    [Authored]
    public string Area { get; set; } = "";

    [Authored]
    public Vector3 Size { get; set; } = Vector3.One;
}
