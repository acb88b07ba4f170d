using System.Linq;

namespace Engine;

/// <summary>
/// An animator: plays the states of a <see cref="MotionGraph"/>. It begins with the first state whenever its object becomes
/// active. What a state moved goes back to its rest when the next state does not move it.
/// </summary>
public sealed class GraphPlayer : AnimatedComponent
{
    /// <summary>So many states can be passed through in one frame; it ends circles of states that take no time.</summary>
    private const int MostChangesAFrame = 8;

    private readonly MotionMixer mixer;
    private MotionGraph? graph;
    private PlayedClip[]? states;
    private float[]? values;
    private int current = -1;

    public GraphPlayer() => mixer = new MotionMixer(this, returnsToRest: true);

    /// <summary>Raised when a state begins, with its name.</summary>
    public event Action<string>? StateEntered;

    [Authored]
    public MotionGraph? Graph
    {
        get => graph;
        set
        {
            mixer.Stop();
            graph = value;
            current = -1;
            states = null;
            values = null;
            if (HasBegun)
            {
                Begin();
            }
        }
    }

    [Authored]
    public float Speed { get; set; } = 1f;

    // Made when first needed: while a scene is read, its graph may still be empty.
    private PlayedClip[] States => states ??= graph is null ? [] : [.. graph.States.Select(static s => new PlayedClip(s.Name, s.PlayedClip) { Speed = s.Speed })];

    private float[] Values => values ??= graph is null ? [] : [.. graph.Parameters.Select(static p => p.Value)];

    /// <summary>The name of the state that is played, or faded into; empty when there is none.</summary>
    public string CurrentState => current < 0 ? "" : States[current].Name;

    /// <summary>How far the state is, in lengths of its clip: 1 at the end, more in repetitions and after the end.</summary>
    public float NormalizedTime => current < 0 ? 0f : States[current].NormalizedTime;

    /// <summary>How many layers of states the graph has; each plays a state of its own.</summary>
    public int LayerCount => graph is null ? 0 : 1;

    /// <summary>How much a layer counts above those below it, from 0 to 1.</summary>
    public void SetWeight(int layer, float weight)
    {
    }

    /// <summary>The name of the state that a layer plays; empty when there is none.</summary>
    public string StateOf(int layer) => layer == 0 ? CurrentState : "";

    /// <summary>How far the state of a layer is, in lengths of its clip.</summary>
    public float TimeOf(int layer) => layer == 0 ? NormalizedTime : 0f;

    public bool HasParameter(string name) => graph is not null && graph.IndexOfParameter(name) >= 0;

    public bool HasState(string name) => graph is not null && graph.IndexOfState(name) >= 0;

    public void SetBool(string name, bool value) => Set(name, value ? 1f : 0f);

    public bool GetBool(string name) => Get(name) != 0f;

    public void SetInt(string name, int value) => Set(name, value);

    public void SetFloat(string name, float value) => Set(name, value);

    /// <summary>Switches a trigger on; it stays on until a change of state uses it.</summary>
    public void SetTrigger(string name) => Set(name, 1f);

    /// <summary>Plays a state at once, from a point of its clip in lengths: 1 jumps to its end. Events before that point are passed over.</summary>
    public void Play(string state, float normalizedTime = 0f, float fadeSeconds = 0f)
    {
        int index = graph is null ? -1 : graph.IndexOfState(state);
        if (index < 0)
        {
            EngineLog.Error($"{this} has no state \"{state}\"; it has {string.Join(", ", States.Select(static s => s.Name))}.", this);
            return;
        }
        Enter(index, fadeSeconds);
        if (normalizedTime != 0f)
        {
            States[index].NormalizedTime = normalizedTime;
        }
    }

    internal override void Advance(float seconds)
    {
        if (current < 0)
        {
            return;
        }
        float left = seconds * Speed;
        for (int i = 0; i < MostChangesAFrame && NextChange(left, out float wait) is { } change; i++)
        {
            mixer.Advance(wait);
            left -= wait;
            Take(change);
        }
        mixer.Advance(left);
        mixer.Show();
        mixer.MakeCalls();
    }

    private protected override void Begin()
    {
        if (graph is null)
        {
            return;
        }
        if (graph.Faults.Count > 0)
        {
            EngineLog.Error($"The graph \"{graph.Name}\" of {this} has faults: {string.Join("; ", graph.Faults)}.", this);
        }
        if (States.Length > 0)
        {
            Enter(0, 0f);
        }
    }

    private protected override void Show() => mixer.Show();

    private protected override void Rest()
    {
        for (int i = 0; i < Values.Length; i++)
        {
            if (graph!.Parameters[i].Kind == ParameterKind.Trigger)
            {
                Values[i] = 0f;
            }
        }
    }

    private void Enter(int state, float fadeSeconds)
    {
        current = state;
        mixer.Play(States[state], fromStart: true, fadeSeconds);
        try
        {
            StateEntered?.Invoke(States[state].Name);
        }
        catch (Exception failure)
        {
            EngineLog.Exception(failure, this);
        }
    }

    private void Take(MotionChange change)
    {
        UseTriggers(change);
        int state = graph!.IndexOfState(change.To);
        Enter(state >= 0 ? state : EnterGroup(graph.GroupOf(change.To)!), change.Blend);
    }

    private void UseTriggers(MotionChange change)
    {
        foreach (MotionCondition condition in change.When)
        {
            int parameter = graph!.IndexOfParameter(condition.Parameter);
            if (parameter >= 0 && graph.Parameters[parameter].Kind == ParameterKind.Trigger)
            {
                Values[parameter] = 0f;
            }
        }
    }

    /// <summary>Tells the group's behaviours, and gives the state with which it begins.</summary>
    private int EnterGroup(MotionGroup group)
    {
        foreach (GroupBehaviour behaviour in group.Behaviours)
        {
            try
            {
                behaviour.OnGroupEntered(this);
            }
            catch (Exception failure)
            {
                EngineLog.Exception(failure, this);
            }
        }
        MotionChange entry = group.Entries.Find(Holds) ?? group.Entries[^1];
        UseTriggers(entry);
        return Math.Max(graph!.IndexOfState(entry.To), 0);
    }

    private bool Holds(MotionChange change)
    {
        foreach (MotionCondition condition in change.When)
        {
            int parameter = graph!.IndexOfParameter(condition.Parameter);
            if (parameter < 0 || !condition.Holds(Values[parameter]))
            {
                return false;
            }
        }
        return true;
    }

    /// <summary>The change that comes first within some time, and how long until then.</summary>
    private MotionChange? NextChange(float within, out float wait)
    {
        MotionChange? next = null;
        wait = within;
        foreach (MotionChange change in graph!.Changes)
        {
            Consider(change, isOwn: false, ref next, ref wait);
        }
        foreach (MotionChange change in graph.States[current].Changes)
        {
            Consider(change, isOwn: true, ref next, ref wait);
        }
        return next;
    }

    private void Consider(MotionChange change, bool isOwn, ref MotionChange? next, ref float wait)
    {
        if (!IsPossible(change, isOwn))
        {
            return;
        }
        float until = TimeUntil(change);
        if (until < wait || (next is null && until <= wait))
        {
            next = change;
            wait = until;
        }
    }

    private bool IsPossible(MotionChange change, bool isOwn)
    {
        if (!Holds(change) || !graph!.LeadsTo(change.To))
        {
            return false;
        }
        bool isTriggered = false;
        foreach (MotionCondition condition in change.When)
        {
            isTriggered |= graph.Parameters[graph.IndexOfParameter(condition.Parameter)].Kind == ParameterKind.Trigger;
        }
        // A switch that stays on must not begin the same state, or the same group, again and again.
        return isOwn || isTriggered || !IsIn(change.To);
    }

    /// <summary>Whether the present state bears a name or can be entered through the group that bears it.</summary>
    private bool IsIn(string name) =>
        CurrentState == name || (graph!.GroupOf(name) is { } group && group.Entries.Exists(entry => entry.To == CurrentState));

    /// <summary>Seconds until the clip is where the change may be taken; in a clip that repeats, that is once every time.</summary>
    private float TimeUntil(MotionChange change)
    {
        PlayedClip state = States[current];
        if (change.ExitTime is not { } exit)
        {
            return 0f;
        }
        float way = exit - state.NormalizedTime;
        if (way < 0f)
        {
            // Just passed counts as there.
            way = state.Repeats && way < -0.001f ? way + MathF.Ceiling(-way) : 0f;
        }
        return state.Speed > 0f ? way * state.Length / state.Speed : way > 0f ? float.PositiveInfinity : 0f;
    }

    private void Set(string name, float value)
    {
        if (IndexOf(name) is var index and >= 0)
        {
            Values[index] = value;
        }
    }

    private float Get(string name) => IndexOf(name) is var index and >= 0 ? Values[index] : 0f;

    private int IndexOf(string name)
    {
        int index = graph is null ? -1 : graph.IndexOfParameter(name);
        if (index < 0)
        {
            EngineLog.Warning($"{this} has no parameter \"{name}\".", this);
        }
        return index;
    }
}
