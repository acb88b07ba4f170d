using System.Linq;

namespace Engine;

/// <summary>
/// The animation states that a <see cref="GraphPlayer"/> plays, with their clips, and the changes between them, which depend on
/// parameters or on the end of a clip. The first state is the initial one.
/// </summary>
public sealed class MotionGraph : DesignAsset
{
    private string[]? faults;
    private MotionLayer[]? allLayers;

    /// <summary>The parameters, written as a text: "tAttack trigger, bDie bool, Tier int 2, Speed float 1.5".</summary>
    public List<MotionParameter> Parameters = [];

    public List<MotionState> States = [];

    public List<MotionGroup> Groups = [];

    /// <summary>Changes that are possible from every state. They are checked before the state's own.</summary>
    public List<MotionChange> Changes = [];

    /// <summary>Further layers of states, which are played at the same time. Each layer overrides what those before it animate.</summary>
    public List<MotionLayer> Layers = [];

    /// <summary>The errors in the graph: changes to unknown states, and conditions on unknown parameters.</summary>
    public IReadOnlyList<string> Faults => faults ??= [.. FindFaults()];

    /// <summary>The graph's own states as the first layer, and then the further layers.</summary>
    internal MotionLayer[] AllLayers => allLayers ??= [new MotionLayer { States = States, Groups = Groups, Changes = Changes }, .. Layers];

    internal int IndexOfParameter(string name)
    {
        int index = Parameters.Count - 1;
        while (index >= 0 && Parameters[index].Name != name)
        {
            index--;
        }
        return index;
    }

    private IEnumerable<string> FindFaults()
    {
        foreach (MotionLayer layer in AllLayers)
        {
            if (layer.States.Count == 0)
            {
                yield return "it has no states";
            }
            IEnumerable<MotionChange> entries = layer.Groups.SelectMany(static g => g.Entries);
            foreach (MotionChange change in layer.Changes.Concat(layer.States.SelectMany(static s => s.Changes)).Concat(entries))
            {
                if (entries.Contains(change) ? layer.IndexOfState(change.To) < 0 : !layer.CanEnter(change.To))
                {
                    yield return $"there is no state \"{change.To}\"";
                }
                foreach (MotionCondition condition in change.When)
                {
                    if (IndexOfParameter(condition.Parameter) < 0)
                    {
                        yield return $"there is no parameter \"{condition.Parameter}\"";
                    }
                }
            }
            foreach (MotionState state in layer.States)
            {
                if (state.Mix.Count > 0 && IndexOfParameter(state.MixBy) < 0)
                {
                    yield return $"there is no parameter \"{state.MixBy}\"";
                }
            }
        }
    }
}

/// <summary>A set of states, of which one is played at a time.</summary>
public sealed class MotionLayer
{
    public string Name = "";

    /// <summary>The initial weight of the layer, from 0 to 1.</summary>
    public float Weight = 1f;

    public List<MotionState> States = [];

    public List<MotionGroup> Groups = [];

    /// <summary>Changes that are possible from every state. They are checked before the state's own.</summary>
    public List<MotionChange> Changes = [];

    internal int IndexOfState(string name)
    {
        int index = States.Count - 1;
        while (index >= 0 && States[index].Name != name)
        {
            index--;
        }
        return index;
    }

    internal MotionGroup? FindGroup(string name)
    {
        foreach (MotionGroup group in Groups)
        {
            if (group.Name == name)
            {
                return group;
            }
        }
        return null;
    }

    /// <summary>Whether a change can lead to this name: to a state, or to a group with entries.</summary>
    internal bool CanEnter(string name) => IndexOfState(name) >= 0 || FindGroup(name) is { Entries.Count: > 0 };
}

/// <summary>A state of a graph, with the clip that it plays. The clip is an asset, or is defined here by tracks and events.</summary>
public sealed class MotionState
{
    private MotionClip? ownClip;

    public string Name = "";

    public MotionClip? Clip;

    public float Speed = 1f;

    public float Length;

    public ClipWrap Wrap;

    public List<MotionTrack> Tracks = [];

    public List<ClipEvent> Events = [];

    /// <summary>
    /// Clips that are blended by a parameter, instead of a single clip. The two nearest to the parameter's value are played,
    /// stretched to the same length.
    /// </summary>
    public List<MixedClip> Mix = [];

    /// <summary>The parameter by which the clips are blended.</summary>
    public string MixBy = "";

    /// <summary>The changes to other states. The first one that is due is taken.</summary>
    public List<MotionChange> Changes = [];

    internal MotionClip EffectiveClip =>
        Clip != null ? Clip! : ownClip ??= new MotionClip { Name = Name, Length = Length, Wrap = Wrap, Tracks = Tracks, Events = Events };
}

/// <summary>
/// A clip that has its full weight at one value of the parameter by which a state blends. The weight falls to 0 at the values of its
/// neighbours.
/// </summary>
public sealed class MixedClip
{
    public MotionClip Clip = null!;

    public float At;
}

/// <summary>A change from one state to another.</summary>
public sealed class MotionChange
{
    public string To = "";

    /// <summary>The conditions, which must all be true, such as "tAttack, !bDie, Tier &gt; 2".</summary>
    public List<MotionCondition> When = [];

    /// <summary>The progress that the clip must have reached; 1 is its end. A change without conditions waits for the end by default.</summary>
    public float? After;

    /// <summary>The seconds in which one state fades into the other.</summary>
    public float Blend;

    internal float? ExitTime => After ?? (When.Count == 0 ? 1f : null);
}
