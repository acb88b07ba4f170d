namespace Engine;

/// <summary>What a game is started with. The defaults run without window, sound and devices.</summary>
public sealed class RuntimeOptions
{
    /// <summary>The canvas in units; its shape decides how the game lays itself out.</summary>
    public Vector2 CanvasSize { get; init; } = new(1080f, 1920f);

    public IDisplay Display { get; init; } = new NoDisplay();

    public IInputDevices Input { get; init; } = new SimulatedInput();

    public IAudioOutput Audio { get; init; } = new NoAudioOutput();

    public TimeProvider TimeProvider { get; init; } = TimeProvider.System;

    /// <summary>The folder with the content that ships with the program.</summary>
    public string BuiltInContent { get; init; } = "";

    /// <summary>The same content where somebody has begun to read it; none: the game does so itself.</summary>
    public AssetLibrary? Assets { get; init; }

    /// <summary>The folder for what the game keeps on this device.</summary>
    public string UserFolder { get; init; } = "";

    public int Seed { get; init; } = Environment.TickCount;
}
