using System.Linq;

namespace Engine;

/// <summary>A layer of a graph as one player plays it.</summary>
internal sealed class GraphLayer
{
    private readonly GraphPlayer player;
    private readonly MotionGraph graph;
    private readonly MotionLayer plan;
    private readonly MotionMixer mixer;
    private readonly PlayedClip[] states;
    private readonly ClipMix[] mixes;
    private int current = -1;

    public GraphLayer(GraphPlayer player, MotionGraph graph, MotionLayer plan, MotionMixer mixer, int index)
    {
        (this.player, this.graph, this.plan, this.mixer) = (player, graph, plan, mixer);
        mixes = [.. plan.States.Where(static state => state.Mix.Count > 0).Select(static state => new ClipMix(state))];
        states = [.. plan.States.Select(state => new PlayedClip(state.Name, ClipOf(state), mixer) { Speed = state.Speed, Layer = index, LayerWeight = plan.Weight })];
    }

    public string CurrentState => current < 0 ? "" : states[current].Name;

    public float NormalizedTime => current < 0 ? 0f : states[current].NormalizedTime;

    public IEnumerable<string> StateNames => states.Select(static state => state.Name);

    public bool Has(string state) => plan.IndexOfState(state) >= 0;

    public void SetWeight(float weight)
    {
        foreach (PlayedClip state in states)
        {
            state.LayerWeight = weight;
        }
    }

    public void Begin()
    {
        if (states.Length > 0)
        {
            Enter(0, 0f);
        }
    }

    public void Play(string state, float normalizedTime, float fadeSeconds)
    {
        int index = plan.IndexOfState(state);
        Enter(index, fadeSeconds);
        if (normalizedTime != 0f)
        {
            states[index].NormalizedTime = normalizedTime;
        }
    }

    public void Take(MotionChange change)
    {
        player.UseTriggers(change);
        int state = plan.IndexOfState(change.To);
        Enter(state >= 0 ? state : EnterGroup(plan.GroupOf(change.To)!), change.Blend);
    }

    /// <summary>Looks for a change that comes sooner than the one found so far.</summary>
    public void FindNext(ref MotionChange? next, ref float wait)
    {
        if (current < 0)
        {
            return;
        }
        foreach (MotionChange change in plan.Changes)
        {
            Consider(change, isOwn: false, ref next, ref wait);
        }
        foreach (MotionChange change in plan.States[current].Changes)
        {
            Consider(change, isOwn: true, ref next, ref wait);
        }
    }

    /// <summary>States may be mixed along the number that was set.</summary>
    public void OnSet(string parameter, float value)
    {
        foreach (ClipMix mix in mixes)
        {
            if (mix.Parameter == parameter)
            {
                mix.Value = value;
            }
        }
    }

    private MotionClip ClipOf(MotionState state)
    {
        if (Array.Find(mixes, mix => mix.Clip.Name == state.Name) is not { } mix)
        {
            return state.PlayedClip;
        }
        int parameter = graph.IndexOfParameter(mix.Parameter);
        mix.Value = parameter < 0 ? 0f : player.ValueOf(parameter);
        return mix.Clip;
    }

    private void Enter(int state, float fadeSeconds)
    {
        current = state;
        mixer.Play(states[state], fromStart: true, fadeSeconds);
        player.Tell(states[state].Name);
    }

    /// <summary>Tells the group's behaviours, and gives the state with which it begins.</summary>
    private int EnterGroup(MotionGroup group)
    {
        foreach (GroupBehaviour behaviour in group.Behaviours)
        {
            try
            {
                behaviour.OnGroupEntered(player);
            }
            catch (Exception failure)
            {
                EngineLog.Exception(failure, player);
            }
        }
        MotionChange entry = group.Entries.Find(Holds) ?? group.Entries[^1];
        player.UseTriggers(entry);
        return Math.Max(plan.IndexOfState(entry.To), 0);
    }

    private bool Holds(MotionChange change)
    {
        foreach (MotionCondition condition in change.When)
        {
            int parameter = graph.IndexOfParameter(condition.Parameter);
            if (parameter < 0 || !condition.Holds(player.ValueOf(parameter)))
            {
                return false;
            }
        }
        return true;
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
        if (!Holds(change) || !plan.LeadsTo(change.To))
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
    private bool IsIn(string name)
    {
        string state = CurrentState;
        if (state != name && plan.GroupOf(name) is { } group)
        {
            foreach (MotionChange entry in group.Entries)
            {
                if (entry.To == state)
                {
                    return true;
                }
            }
        }
        return state == name;
    }

    /// <summary>Seconds until the clip is where the change may be taken; in a clip that repeats, that is once every time.</summary>
    private float TimeUntil(MotionChange change)
    {
        PlayedClip state = states[current];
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
}
