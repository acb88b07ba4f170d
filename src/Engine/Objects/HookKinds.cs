using System.Reflection;

namespace Engine;

/// <summary>The hooks of a component that the engine calls. Each is named like its method in <see cref="Component"/>, but without "On".</summary>
[Flags]
internal enum HookKinds
{
    None = 0,
    Created = 1 << 0,
    Enabled = 1 << 1,
    Started = 1 << 2,
    StartedRoutine = 1 << 3,
    Frame = 1 << 4,
    LateFrame = 1 << 5,
    Disabled = 1 << 6,
    Destroyed = 1 << 7,
    SceneLoaded = 1 << 8,
    Paused = 1 << 9,
    FocusChanged = 1 << 10,
    Quitting = 1 << 11,
    DebugGui = 1 << 12,
}

/// <summary>What the engine knows about a component type: the hooks that it overrides, its order in the frame and the components that it requires.</summary>
internal sealed class ComponentTraits
{
    private static readonly Dictionary<Type, ComponentTraits> Cache = [];

    public HookKinds Hooks { get; private init; }

    public int Order { get; private init; }

    public Type[] Required { get; private init; } = [];

    public static ComponentTraits Get(Type type)
    {
        if (!Cache.TryGetValue(type, out ComponentTraits? traits))
        {
            traits = Read(type);
            Cache.Add(type, traits);
        }
        return traits;
    }

    private static ComponentTraits Read(Type type)
    {
        HookKinds hooks = HookKinds.None;
        foreach (HookKinds kind in Enum.GetValues<HookKinds>())
        {
            if (kind != HookKinds.None)
            {
                MethodInfo? method = type.GetMethod(
                    "On" + kind, BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public, Component.GetHookParameters(kind));
                if (method?.GetBaseDefinition().DeclaringType == typeof(Component) && method.DeclaringType != typeof(Component))
                {
                    hooks |= kind;
                }
            }
        }
        List<Type> required = [];
        foreach (RequiresAttribute requires in type.GetCustomAttributes<RequiresAttribute>(inherit: true))
        {
            required.AddRange(requires.Types);
        }
        return new ComponentTraits
        {
            Hooks = hooks,
            Order = type.GetCustomAttribute<FrameOrderAttribute>(inherit: true)?.Order ?? 0,
            Required = [.. required],
        };
    }
}
