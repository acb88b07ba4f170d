namespace Engine;

/// <summary>The options that a game is started with. By default it runs without a window, sound and input devices.</summary>
public sealed class RuntimeOptions
{
    /// <summary>Size of the canvas in units; the game's layout depends on its aspect ratio.</summary>
    public Vector2 CanvasSize { get; init; } = new(1080f, 1920f);

    public IDisplay Display { get; init; } = new NoDisplay();

    public IInputDevices Input { get; init; } = new SimulatedInput();

    public IAudioOutput Audio { get; init; } = new NoAudioOutput();

    public TimeProvider TimeProvider { get; init; } = TimeProvider.System;

    /// <summary>The folder with the content that ships with the program.</summary>
    public string BuiltInContentFolder { get; init; } = "";

    /// <summary>The same content, if the host has already begun to load it; if null, the game loads it.</summary>
    public AssetLibrary? Assets { get; init; }

    /// <summary>The folder for files that the game stores on this device; if empty, it stores nothing.</summary>
    public string UserFolder { get; init; } = "";

    public int Seed { get; init; } = Environment.TickCount;
}
