namespace Engine.Tests.Objects;

/// <summary>Records the hooks that run, with the name of its object.</summary>
public class Witness : Component
{
    public static List<string> Calls { get; } = [];

    public Action<string>? On;

    public static string TakeCalls()
    {
        string calls = string.Join(" ", Calls);
        Calls.Clear();
        return calls;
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
        Calls.Add($"{Name}:{hook}");
        On?.Invoke(hook);
    }
}
