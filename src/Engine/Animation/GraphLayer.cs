/*
 * Tracks which state of a layer is playing and works out which change of state comes next. The
 * constructor builds one clip for each state, on the mixer that the player's layers share. While
 * it advances, the GraphPlayer asks FindNext of each layer for the soonest change, moves the mixer
 * on by that wait and calls Apply on the layer that owns the change. Begin, Play and Apply all go
 * through Enter, and until one of them has entered a state, FindNext finds nothing.
 */
using System.Linq;

namespace Engine;

/// <summary>Plays one layer of a graph for one player.</summary>
internal sealed class GraphLayer
{
    private readonly GraphPlayer player;
    private readonly MotionGraph graph;
    private readonly MotionLayer definition;
    private readonly MotionMixer mixer;
    private readonly PlayedClip[] states;
    private readonly ClipMix[] mixes;
    private int current = -1;

    public GraphLayer(GraphPlayer player, MotionGraph graph, MotionLayer definition, MotionMixer mixer, int index)
    {
        (this.player, this.graph, this.definition, this.mixer) = (player, graph, definition, mixer);
        // Must be filled before the states, because CreateClip looks up a state's mix here through
        // GetClip.
        mixes = [.. definition.States.Where(static state => state.Mix.Count > 0).Select(static state => new ClipMix(state))];
        states = [.. definition.States.Select(CreateClip)];

        PlayedClip CreateClip(MotionState state) =>
            new(state.Name, GetClip(state), mixer) { Speed = state.Speed, Layer = index, LayerWeight = definition.Weight };
    }

    public string CurrentState => current < 0 ? "" : states[current].Name;

    public float NormalizedTime => current < 0 ? 0f : states[current].NormalizedTime;

    public IEnumerable<string> StateNames => states.Select(static state => state.Name);

    public bool Has(string state) => definition.IndexOfState(state) >= 0;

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

    /// <summary>
    /// The state must belong to this layer, as its index is used unchecked; GraphPlayer.Play makes
    /// sure of that with Has.
    /// </summary>
    public void Play(string state, float normalizedTime, float fadeSeconds)
    {
        int index = definition.IndexOfState(state);
        Enter(index, fadeSeconds);
        // Set only after Enter, which starts the clip from its beginning.
        if (normalizedTime != 0f)
        {
            states[index].NormalizedTime = normalizedTime;
        }
    }

    public void Apply(MotionChange change)
    {
        // Triggers are used up before the state is entered, so one that a StateEntered handler or
        // a group behaviour switches on stays on for the next change.
        player.ResetTriggers(change);
        int state = definition.IndexOfState(change.To);
        // The name of a state takes precedence over that of a group.
        Enter(state >= 0 ? state : EnterGroup(definition.FindGroup(change.To)!), change.Blend);
    }

    /// <summary>Looks for a change of state that is due sooner than the one found so far.</summary>
    public void FindNext(ref MotionChange? next, ref float wait)
    {
        if (current < 0)
        {
            return;
        }
        // The layer's own changes are looked at before those of the current state, so they win
        // when both are due at the same moment.
        foreach (MotionChange change in definition.Changes)
        {
            UpdateIfSooner(change, isFromCurrentState: false, ref next, ref wait);
        }
        foreach (MotionChange change in definition.States[current].Changes)
        {
            UpdateIfSooner(change, isFromCurrentState: true, ref next, ref wait);
        }
    }

    /// <summary>Passes the new value of a parameter to the states that blend clips by it.</summary>
    public void SetParameter(string parameter, float value)
    {
        foreach (ClipMix mix in mixes)
        {
            if (mix.Parameter == parameter)
            {
                mix.ParameterValue = value;
            }
        }
    }

    private MotionClip GetClip(MotionState state)
    {
        if (Array.Find(mixes, mix => mix.Clip.Name == state.Name) is not { } mix)
        {
            return state.EffectiveClip;
        }
        int parameter = graph.IndexOfParameter(mix.Parameter);
        // Starts from the player's present value, since SetParameter only reaches mixes that
        // already exist.
        mix.ParameterValue = parameter < 0 ? 0f : player.GetParameterValue(parameter);
        return mix.Clip;
    }

    /// <summary>
    /// Raises the event last, so that a handler already sees the new state and may itself call
    /// Play.
    /// </summary>
    private void Enter(int state, float fadeSeconds)
    {
        current = state;
        mixer.Play(states[state], fromStart: true, fadeSeconds);
        player.RaiseStateEntered(states[state].Name);
    }

    /// <summary>Calls the group's behaviours and returns the index of the state that begins.</summary>
    private int EnterGroup(MotionGroup group)
    {
        // Behaviours run before the entry is chosen, so parameters that they set count in the
        // choice. If one throws, the error is logged and the others still run.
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
        // The first entry whose conditions are met wins; if there is none, the last one is taken
        // regardless of its conditions, so the group needs at least one entry.
        MotionChange entry = group.Entries.Find(AreConditionsMet) ?? group.Entries[^1];
        player.ResetTriggers(entry);
        return Math.Max(definition.IndexOfState(entry.To), 0);
    }

    private bool AreConditionsMet(MotionChange change)
    {
        foreach (MotionCondition condition in change.When)
        {
            int parameter = graph.IndexOfParameter(condition.Parameter);
            if (parameter < 0 || !condition.IsMet(player.GetParameterValue(parameter)))
            {
                return false;
            }
        }
        return true;
    }

    /// <summary>
    /// On the first call, wait holds the time left to play. A change due exactly at its end still
    /// counts while nothing has been found; after that only a strictly sooner one replaces it, so
    /// the earlier of two equals wins.
    /// </summary>
    private void UpdateIfSooner(MotionChange change, bool isFromCurrentState, ref MotionChange? next, ref float wait)
    {
        if (!IsPossible(change, isFromCurrentState))
        {
            return;
        }
        float secondsUntil = GetSecondsUntil(change);
        if (secondsUntil < wait || (next is null && secondsUntil <= wait))
        {
            next = change;
            wait = secondsUntil;
        }
    }

    private bool IsPossible(MotionChange change, bool isFromCurrentState)
    {
        if (!AreConditionsMet(change) || !definition.CanEnter(change.To))
        {
            return false;
        }
        bool isTriggered = false;
        foreach (MotionCondition condition in change.When)
        {
            // The index can't be negative here, because AreConditionsMet has already rejected
            // unknown parameters.
            isTriggered |= graph.Parameters[graph.IndexOfParameter(condition.Parameter)].Kind == ParameterKind.Trigger;
        }
        // A condition that stays true must not start the same state, or the same group, again and again.
        return isFromCurrentState || isTriggered || !IsIn(change.To);
    }

    /// <summary>Whether the current state has this name, or is an entry of the group with this name.</summary>
    private bool IsIn(string name)
    {
        string state = CurrentState;
        if (state != name && definition.FindGroup(name) is { } group)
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

    /// <summary>Returns the seconds until the clip reaches the exit time of a change. A repeating clip reaches it once in each repetition.</summary>
    private float GetSecondsUntil(MotionChange change)
    {
        PlayedClip state = states[current];
        if (change.ExitTime is not { } exitTime)
        {
            return 0f;
        }
        // With exit time 0.75 and a repeating clip at 2.9, the distance is -2.15; adding the
        // ceiling, 3, gives 0.85, which leads to 3.75 in the next repetition. At length 2 and
        // speed 1 that is 1.7 seconds. A clip that doesn't repeat and has passed its exit time
        // gives 0, so the change is due at once.
        float distance = exitTime - state.NormalizedTime;
        if (distance < 0f)
        {
            // If the exit time has only just passed, it counts as reached.
            distance = state.Repeats && distance < -0.001f ? distance + MathF.Ceiling(-distance) : 0f;
        }
        // A clip that stands still or runs backwards never gets to an exit time ahead of it, hence
        // infinity.
        return state.Speed > 0f ? distance * state.Length / state.Speed : distance > 0f ? float.PositiveInfinity : 0f;
    }
}
