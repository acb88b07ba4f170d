namespace Engine;

public abstract partial class Component
{
    internal static Type[] HookParameters(HookKinds kind) => kind switch
    {
        HookKinds.SceneLoaded => [typeof(string)],
        HookKinds.Paused or HookKinds.FocusChanged => [typeof(bool)],
        _ => Type.EmptyTypes,
    };

    internal bool Has(HookKinds kind) => (Traits.Hooks & kind) != 0;

    /// <summary>Runs the creation hook, once; true when the component is alive afterwards.</summary>
    internal void RunCreated()
    {
        if (Stage != ComponentStage.Unborn || Life != Life.Alive)
        {
            return;
        }
        Stage = ComponentStage.Created;
        Runtime.Current.Components.Add(this);
        Guarded(HookKinds.Created, static c => c.OnCreated());
    }

    /// <summary>Runs the enable or the disable hook where the component's state has changed.</summary>
    internal void RunEnabled(bool on)
    {
        if (HooksEnabled == on || Stage != ComponentStage.Created)
        {
            return;
        }
        HooksEnabled = on;
        if (on)
        {
            OnSwitched(true);
            Guarded(HookKinds.Enabled, static c => c.OnEnabled());
            if (!HasStarted && HooksEnabled)
            {
                Runtime.Current.Components.AwaitStart(this);
            }
        }
        else
        {
            OnSwitched(false);
            Guarded(HookKinds.Disabled, static c => c.OnDisabled());
        }
    }

    internal void RunStarted()
    {
        if (HasStarted || !IsActiveAndEnabled || Stage != ComponentStage.Created)
        {
            return;
        }
        HasStarted = true;
        OnReady();
        Guarded(HookKinds.Started, static c => c.OnStarted());
        Guarded(HookKinds.StartedRoutine, static c =>
        {
            if (c.OnStartedRoutine() is { } routine)
            {
                c.StartRoutine(routine);
            }
        });
    }

    internal void RunLastHooks()
    {
        if (Stage != ComponentStage.Created)
        {
            return;
        }
        RunEnabled(false);
        Stage = ComponentStage.Ended;
        Runtime.Current.Components.Remove(this);
        Guarded(HookKinds.Destroyed, static c => c.OnDestroyed());
        OnEnded();
    }

    internal void RunFrame() => Guarded(HookKinds.Frame, static c => c.OnFrame());

    internal void RunLateFrame() => Guarded(HookKinds.LateFrame, static c => c.OnLateFrame());

    internal void RunDebugGui() => Guarded(HookKinds.DebugGui, static c => c.OnDebugGui());

    internal void RunSceneLoaded(string sceneName) => Guarded(HookKinds.SceneLoaded, c => c.OnSceneLoaded(sceneName));

    internal void RunPaused(bool paused) => Guarded(HookKinds.Paused, c => c.OnPaused(paused));

    internal void RunFocusChanged(bool focused) => Guarded(HookKinds.FocusChanged, c => c.OnFocusChanged(focused));

    internal void RunQuitting() => Guarded(HookKinds.Quitting, static c => c.OnQuitting());

    /// <summary>For the engine's own components: the component began (true) or ceased to work; runs before the game's hooks.</summary>
    private protected virtual void OnSwitched(bool on)
    {
    }

    /// <summary>For the engine's own components: the component is about to take part in its first frame; runs before the game's start hooks.</summary>
    private protected virtual void OnReady()
    {
    }

    /// <summary>For the engine's own components: the component has ended; runs after the game's hooks.</summary>
    private protected virtual void OnEnded()
    {
    }

    private void Guarded(HookKinds kind, Action<Component> hook)
    {
        if ((Traits.Hooks & kind) == 0)
        {
            return;
        }
        try
        {
            hook(this);
        }
        catch (Exception failure)
        {
            EngineLog.Exception(failure, this);
        }
    }
}
