namespace Engine;

public abstract partial class Component
{
    internal static Type[] GetHookParameters(HookKinds kind) => kind switch
    {
        HookKinds.SceneLoaded => [typeof(string)],
        HookKinds.Paused or HookKinds.FocusChanged => [typeof(bool)],
        _ => Type.EmptyTypes,
    };

    internal bool Has(HookKinds kind) => (Traits.Hooks & kind) != 0;

    /// <summary>Runs the creation hook, unless it has run before.</summary>
    internal void RunCreatedHook()
    {
        if (Stage != ComponentStage.Unborn || Life != Life.Alive)
        {
            return;
        }
        Stage = ComponentStage.Created;
        Runtime.Current.Components.Add(this);
        RunHook(HookKinds.Created, static c => c.OnCreated());
    }

    /// <summary>Runs the enable or disable hook if the component's state has changed.</summary>
    internal void RunEnabledHook(bool on)
    {
        if (HooksEnabled == on || Stage != ComponentStage.Created)
        {
            return;
        }
        HooksEnabled = on;
        if (on)
        {
            OnEnabledChanged(true);
            RunHook(HookKinds.Enabled, static c => c.OnEnabled());
            if (!HasStarted && HooksEnabled)
            {
                Runtime.Current.Components.QueueStart(this);
            }
        }
        else
        {
            OnEnabledChanged(false);
            RunHook(HookKinds.Disabled, static c => c.OnDisabled());
        }
    }

    /// <summary>Runs the hooks for a component whose object was deactivated, or which was destroyed.</summary>
    internal void RunDeactivatedHooks()
    {
        RunEnabledHook(false);
        if (Stage == ComponentStage.Created)
        {
            OnDeactivated();
        }
    }

    internal void RunStartHooks()
    {
        if (HasStarted || !IsActiveAndEnabled || Stage != ComponentStage.Created)
        {
            return;
        }
        HasStarted = true;
        OnStarting();
        RunHook(HookKinds.Started, static c => c.OnStarted());
        RunHook(HookKinds.StartedRoutine, static c =>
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
        RunDeactivatedHooks();
        Stage = ComponentStage.Ended;
        Runtime.Current.Components.Remove(this);
        RunHook(HookKinds.Destroyed, static c => c.OnDestroyed());
    }

    internal void RunFrameHook() => RunHook(HookKinds.Frame, static c => c.OnFrame());

    internal void RunLateFrameHook() => RunHook(HookKinds.LateFrame, static c => c.OnLateFrame());

    internal void RunDebugGuiHook() => RunHook(HookKinds.DebugGui, static c => c.OnDebugGui());

    internal void RunSceneLoadedHook(string sceneName) => RunHook(HookKinds.SceneLoaded, c => c.OnSceneLoaded(sceneName));

    internal void RunPausedHook(bool paused) => RunHook(HookKinds.Paused, c => c.OnPaused(paused));

    internal void RunFocusChangedHook(bool focused) => RunHook(HookKinds.FocusChanged, c => c.OnFocusChanged(focused));

    internal void RunQuittingHook() => RunHook(HookKinds.Quitting, static c => c.OnQuitting());

    /// <summary>
    /// For the engine's own components: called with true before <see cref="OnEnabled"/>, and with false before <see
    /// cref="OnDisabled"/>. A derived class in the game may override those without calling the base method, but can't override this.
    /// </summary>
    private protected virtual void OnEnabledChanged(bool on)
    {
    }

    /// <summary>For the engine's own components: called before <see cref="OnStarted"/>.</summary>
    private protected virtual void OnStarting()
    {
    }

    /// <summary>
    /// For the engine's own components: called when the object is deactivated or the component is destroyed, even if the component
    /// was disabled before.
    /// </summary>
    private protected virtual void OnDeactivated()
    {
    }

    private void RunHook(HookKinds kind, Action<Component> hook)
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
