/*
 * Writes hooks of all instances to one static list, so that tests can compare their order across
 * objects as a single string, such as "a:created b:created". The list outlives a test, so
 * ObjectTests clears it before each one.
 */
namespace Engine.Tests.Objects;

/// <summary>Records each hook that runs, with the name of the object.</summary>
public class HookRecorder : Component
{
    public static List<string> Calls { get; } = [];

    public Action<string>? HookRan;

    public static string TakeCalls()
    {
        string calls = string.Join(" ", Calls);
        Calls.Clear();
        return calls;
    }

    protected override void OnCreated() => Record("created");

    protected override void OnEnabled() => Record("enabled");

    protected override void OnStarted() => Record("started");

    protected override void OnFrame() => Record("frame");

    protected override void OnLateFrame() => Record("late");

    protected override void OnDisabled() => Record("disabled");

    protected override void OnDestroyed() => Record("destroyed");

    private void Record(string hook)
    {
        // Recorded before the callback, so the entry stays even if the callback throws.
        Calls.Add($"{Name}:{hook}");
        HookRan?.Invoke(hook);
    }
}
