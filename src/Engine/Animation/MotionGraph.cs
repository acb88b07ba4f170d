using System.Linq;

namespace Engine;

/// <summary>
/// What a <see cref="GraphPlayer"/> plays: states with their clips, and the changes from one to another by parameters or at a
/// clip's end. The first state is the one to begin with.
/// </summary>
public sealed class MotionGraph : DesignAsset
{
    private string[]? faults;
    private MotionLayer[]? all;

    /// <summary>Written as a text: "tAttack trigger, bDie bool, Tier int 2, Speed float 1.5".</summary>
    public List<MotionParameter> Parameters = [];

    public List<MotionState> States = [];

    public List<MotionGroup> Groups = [];

    /// <summary>Changes that are possible from every state; they go before the state's own.</summary>
    public List<MotionChange> Changes = [];

    /// <summary>More states that are played at the same time; each layer takes what it moves from those before it.</summary>
    public List<MotionLayer> Layers = [];

    /// <summary>What in the graph leads nowhere: changes to unknown states, conditions on unknown parameters.</summary>
    public IReadOnlyList<string> Faults => faults ??= [.. FindFaults()];

    /// <summary>The graph's own states and its further layers.</summary>
    internal MotionLayer[] AllLayers => all ??= [new MotionLayer { States = States, Groups = Groups, Changes = Changes }, .. Layers];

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
                if (entries.Contains(change) ? layer.IndexOfState(change.To) < 0 : !layer.LeadsTo(change.To))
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

/// <summary>States of which one is played at a time.</summary>
public sealed class MotionLayer
{
    public string Name = "";

    /// <summary>How much the layer counts at first, from 0 to 1.</summary>
    public float Weight = 1f;

    public List<MotionState> States = [];

    public List<MotionGroup> Groups = [];

    /// <summary>Changes that are possible from every state; they go before the state's own.</summary>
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

    internal MotionGroup? GroupOf(string name)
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

    /// <summary>Whether a change can lead to a name: that of a state, or of a group with entries.</summary>
    internal bool LeadsTo(string name) => IndexOfState(name) >= 0 || GroupOf(name) is { Entries.Count: > 0 };
}

/// <summary>A state of a graph: a clip that is played while it lasts. The clip is named, or written right here as tracks and events.</summary>
public sealed class MotionState
{
    private MotionClip? own;

    public string Name = "";

    public MotionClip? Clip;

    public float Speed = 1f;

    public float Length;

    public ClipWrap Wrap;

    public List<MotionTrack> Tracks = [];

    public List<ClipEvent> Events = [];

    /// <summary>Instead of one clip, several that are mixed along a number: the two beside its value, in step with each other.</summary>
    public List<MixedClip> Mix = [];

    /// <summary>The parameter along which they are mixed.</summary>
    public string MixBy = "";

    /// <summary>Where the state leads; the first change that is due is taken.</summary>
    public List<MotionChange> Changes = [];

    internal MotionClip PlayedClip => Clip != null ? Clip! : own ??= new MotionClip { Name = Name, Length = Length, Wrap = Wrap, Tracks = Tracks, Events = Events };
}

/// <summary>A clip that counts wholly at a value of the number along which a state mixes, and less and less up to its neighbours'.</summary>
public sealed class MixedClip
{
    public MotionClip Clip = null!;

    public float At;
}

/// <summary>A way from one state to another.</summary>
public sealed class MotionChange
{
    public string To = "";

    /// <summary>All that must hold, such as "tAttack, !bDie, Tier &gt; 2".</summary>
    public List<MotionCondition> When = [];

    /// <summary>How far the clip must be, in lengths: 1 is its end. A change without conditions waits for the end.</summary>
    public float? After;

    /// <summary>Seconds in which one state fades into the other.</summary>
    public float Blend;

    internal float? ExitTime => After ?? (When.Count == 0 ? 1f : null);
}
