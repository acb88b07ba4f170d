namespace Engine;

/// <summary>The text that other programs can copy and paste.</summary>
public interface IClipboard
{
    string Text { get; set; }
}

/// <summary>A clipboard within the game, where no window lends it the system's.</summary>
public sealed class OwnClipboard : IClipboard
{
    public string Text { get; set; } = "";
}
