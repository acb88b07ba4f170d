namespace Engine.Tests.Objects;

/// <summary>Notes the hooks that run, with the name of its object.</summary>
public class Witness : Component
{
    public static List<string> Seen { get; } = [];

    public Action<string>? On;

    public static string Told()
    {
        string told = string.Join(" ", Seen);
        Seen.Clear();
        return told;
    }

    protected override void OnCreated() => Note("created");

    protected override void OnEnabled() => Note("enabled");

    protected override void OnStarted() => Note("started");

    protected override void OnFrame() => Note("frame");

    protected override void OnLateFrame() => Note("late");

    protected override void OnDisabled() => Note("disabled");

    protected override void OnDestroyed() => Note("destroyed");

    private void Note(string hook)
    {
        Seen.Add($"{Name}:{hook}");
        On?.Invoke(hook);
    }
}
