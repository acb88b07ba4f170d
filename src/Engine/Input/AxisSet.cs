namespace Engine;

/// <summary>The engine's virtual axes and buttons by name, with their keys. A game can define its own inputs instead.</summary>
internal sealed class AxisSet
{
    public const string MouseWheel = "Mouse ScrollWheel";
    public const string MouseLeft = "MouseLeft";
    public const string MouseX = "Mouse X";
    public const string MouseY = "Mouse Y";

    private readonly Dictionary<string, VirtualAxis> byName = new(StringComparer.OrdinalIgnoreCase)
    {
        ["Horizontal"] = new([KeyCode.Right, KeyCode.D], [KeyCode.Left, KeyCode.A]),
        ["Vertical"] = new([KeyCode.Up, KeyCode.W], [KeyCode.Down, KeyCode.S]),
        ["Jump"] = new([KeyCode.Space], []),
        ["Submit"] = new([KeyCode.Enter, KeyCode.KeypadEnter], []),
        ["Cancel"] = new([KeyCode.Escape], []),
    };

    public static bool IsSameName(string name, string other) => string.Equals(name, other, StringComparison.OrdinalIgnoreCase);

    public VirtualAxis? Find(string name) => byName.GetValueOrDefault(name);
}

/// <summary>The keys for the two directions of a virtual axis.</summary>
internal sealed record VirtualAxis(KeyCode[] Positive, KeyCode[] Negative)
{
    public bool IsHeld(InputSample sample, bool isPositive)
    {
        foreach (KeyCode key in isPositive ? Positive : Negative)
        {
            if (sample.HeldKeys.Contains(key))
            {
                return true;
            }
        }
        return false;
    }
}
