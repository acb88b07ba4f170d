namespace Engine;

/// <summary>The sides on which a mover has touched something.</summary>
[Flags]
public enum Sides
{
    None = 0,
    Around = 1,
    Above = 2,
    Below = 4,
}
