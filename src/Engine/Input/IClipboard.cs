namespace Engine;

/// <summary>A clipboard for text, normally the one shared with other programs.</summary>
public interface IClipboard
{
    string Text { get; set; }
}

/// <summary>A clipboard within the game, used when there is no window that provides the system's.</summary>
public sealed class InMemoryClipboard : IClipboard
{
    public string Text { get; set; } = "";
}
