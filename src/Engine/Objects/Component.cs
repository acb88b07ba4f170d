using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>
/// A piece of behaviour or data on a scene object. Override the hooks that are needed; the engine calls no others. An exception in a
/// hook is logged with its object, and the frame continues.
/// </summary>
public abstract partial class Component : EngineObject
{
    private bool enabled = true;

    internal ComponentTraits Traits { get; }

    internal ComponentStage Stage { get; private set; }

    /// <summary>Whether the enable hook was the last to run, not the disable hook.</summary>
    internal bool HooksEnabled { get; private set; }

    internal bool HasStarted { get; private set; }

    /// <summary>Number of routines that run on the component.</summary>
    internal int RoutineCount { get; set; }

    protected Component() => Traits = ComponentTraits.Get(GetType());

    /// <summary>The scene object that carries this component.</summary>
    public SceneObject Owner { get; internal set; } = null!;

    public Transform Transform => Owner.Transform;

    public override string Name
    {
        get => Owner is null ? GetType().Name : Owner.Name;
        set => Owner.Name = value;
    }

    /// <summary>Whether the component is switched on. It works only while its object is active, too.</summary>
    [Authored]
    public virtual bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
            {
                return;
            }
            enabled = value;
            if (Stage == ComponentStage.Created && Owner.ActiveInHierarchy && Life == Life.Alive)
            {
                RunEnabledHook(value);
            }
        }
    }

    /// <summary>Whether the component is enabled on an active object that isn't destroyed.</summary>
    public bool IsActiveAndEnabled => enabled && Life == Life.Alive && Owner is not null && Owner.ActiveInHierarchy;

    public T? Get<T>() where T : class => Owner.Get<T>();

    public bool TryGet<T>([NotNullWhen(true)] out T? found) where T : class => Owner.TryGet(out found);

    public T[] GetAll<T>() where T : class => Owner.GetAll<T>();

    /// <summary>Returns the first component of a type on this object or below it, depth first; null if there is none.</summary>
    public T? GetBelow<T>(bool includeInactive = false) where T : class => Owner.GetBelow<T>(includeInactive);

    public T[] GetAllBelow<T>(bool includeInactive = false) where T : class => Owner.GetAllBelow<T>(includeInactive);

    /// <summary>Returns the first component of a type on this object or the nearest object above it; null if there is none.</summary>
    public T? GetAbove<T>(bool includeInactive = false) where T : class => Owner.GetAbove<T>(includeInactive);

    /// <summary>Runs once, when the component's object is active for the first time, before any other hook.</summary>
    protected virtual void OnCreated()
    {
    }

    /// <summary>Runs each time the component becomes active and enabled.</summary>
    protected virtual void OnEnabled()
    {
    }

    /// <summary>Runs once, before the component's first frame and before it is first drawn.</summary>
    protected virtual void OnStarted()
    {
    }

    /// <summary>A start hook that is a routine; it is started right after <see cref="OnStarted"/>.</summary>
    protected virtual IEnumerator? OnStartedRoutine() => null;

    /// <summary>Runs every frame.</summary>
    protected virtual void OnFrame()
    {
    }

    /// <summary>Runs every frame after all <see cref="OnFrame"/> hooks, routines and animations.</summary>
    protected virtual void OnLateFrame()
    {
    }

    /// <summary>Runs each time the component stops being active and enabled, also before it is destroyed.</summary>
    protected virtual void OnDisabled()
    {
    }

    /// <summary>Runs once at the end of the frame in which the component was destroyed.</summary>
    protected virtual void OnDestroyed()
    {
    }

    /// <summary>Runs after a scene was loaded.</summary>
    protected virtual void OnSceneLoaded(string sceneName)
    {
    }

    /// <summary>Runs when the window is minimised (true) and restored (false).</summary>
    protected virtual void OnPaused(bool paused)
    {
    }

    /// <summary>Runs when the window gains or loses the keyboard focus.</summary>
    protected virtual void OnFocusChanged(bool focused)
    {
    }

    /// <summary>Runs when the game closes, after <see cref="OnFocusChanged"/> (false) and <see cref="OnPaused"/> (true).</summary>
    protected virtual void OnQuitting()
    {
    }

    /// <summary>Runs once a frame after drawing, for immediate-mode developer overlays.</summary>
    protected virtual void OnDebugGui()
    {
    }

    private protected override void MarkDestroyed()
    {
        if (this is Transform)
        {
            EngineLog.Error($"The transform of \"{Name}\" can't be destroyed by itself; destroy the scene object.", this);
            return;
        }
        base.MarkDestroyed();
        Runtime.Current.Schedule.StopAll(this);
        Runtime.Current.MarkTreeChanged(Transform);
    }

    internal override void FinishDestruction()
    {
        Life = Life.Finishing;
        RunLastHooks();
        if (Owner.Life is Life.Alive)
        {
            Owner.RemoveComponent(this);
        }
        Life = Life.Dead;
    }
}

/// <summary>The stages of a component's life: its creation hook hasn't run yet, has run, or its last hooks have run.</summary>
internal enum ComponentStage : byte
{
    Unborn,
    Created,
    Ended,
}
