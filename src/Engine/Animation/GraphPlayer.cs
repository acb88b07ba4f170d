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
    private GraphLayer[]? layers;
    private float[]? values;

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
            layers = null;
            values = null;
            if (HasBegun)
            {
                Begin();
            }
        }
    }

    [Authored]
    public float Speed { get; set; } = 1f;

    /// <summary>The name of the state that is played, or faded into; empty when there is none.</summary>
    public string CurrentState => StateOf(0);

    /// <summary>How far the state is, in lengths of its clip: 1 at the end, more in repetitions and after the end.</summary>
    public float NormalizedTime => TimeOf(0);

    /// <summary>How many layers of states the graph has; each plays a state of its own.</summary>
    public int LayerCount => Layers.Length;

    // Made when first needed: while a scene is read, its graph may still be empty.
    private GraphLayer[] Layers => layers ??= graph is null ? [] : [.. graph.AllLayers.Select((plan, index) => new GraphLayer(this, graph, plan, mixer, index))];

    private float[] Values => values ??= graph is null ? [] : [.. graph.Parameters.Select(static p => p.Value)];

    /// <summary>How much a layer counts above those below it, from 0 to 1.</summary>
    public void SetWeight(int layer, float weight)
    {
        if (layer >= 0 && layer < Layers.Length)
        {
            Layers[layer].SetWeight(weight);
        }
    }

    /// <summary>The name of the state that a layer plays; empty when there is none.</summary>
    public string StateOf(int layer) => layer >= 0 && layer < Layers.Length ? Layers[layer].CurrentState : "";

    /// <summary>How far the state of a layer is, in lengths of its clip.</summary>
    public float TimeOf(int layer) => layer >= 0 && layer < Layers.Length ? Layers[layer].NormalizedTime : 0f;

    public bool HasParameter(string name) => graph is not null && graph.IndexOfParameter(name) >= 0;

    public bool HasState(string name) => FindLayer(name) is not null;

    public void SetBool(string name, bool value) => Set(name, value ? 1f : 0f);

    public bool GetBool(string name) => Get(name) != 0f;

    public void SetInt(string name, int value) => Set(name, value);

    public void SetFloat(string name, float value) => Set(name, value);

    public float GetFloat(string name) => Get(name);

    /// <summary>Switches a trigger on; it stays on until a change of state uses it.</summary>
    public void SetTrigger(string name) => Set(name, 1f);

    /// <summary>Plays a state at once, from a point of its clip in lengths: 1 jumps to its end. Events before that point are passed over.</summary>
    public void Play(string state, float normalizedTime = 0f, float fadeSeconds = 0f)
    {
        if (FindLayer(state) is { } layer)
        {
            layer.Play(state, normalizedTime, fadeSeconds);
        }
        else
        {
            EngineLog.Error($"{this} has no state \"{state}\"; it has {string.Join(", ", Layers.SelectMany(static one => one.StateNames))}.", this);
        }
    }

    internal override void Advance(float seconds)
    {
        if (CurrentState.Length == 0)
        {
            return;
        }
        float left = seconds * Speed;
        for (int i = 0; i < MostChangesAFrame && NextChange(left, out float wait, out GraphLayer? layer) is { } change; i++)
        {
            mixer.Advance(wait);
            left -= wait;
            layer!.Take(change);
        }
        mixer.Advance(left);
        mixer.Show();
        mixer.MakeCalls();
    }

    internal float ValueOf(int parameter) => Values[parameter];

    /// <summary>Triggers last until a change uses them.</summary>
    internal void UseTriggers(MotionChange change)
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

    internal void Tell(string state)
    {
        try
        {
            StateEntered?.Invoke(state);
        }
        catch (Exception failure)
        {
            EngineLog.Exception(failure, this);
        }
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
        foreach (GraphLayer layer in Layers)
        {
            layer.Begin();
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

    private GraphLayer? FindLayer(string state)
    {
        foreach (GraphLayer layer in Layers)
        {
            if (layer.Has(state))
            {
                return layer;
            }
        }
        return null;
    }

    /// <summary>The change that comes first within some time, and how long until then.</summary>
    private MotionChange? NextChange(float within, out float wait, out GraphLayer? changing)
    {
        MotionChange? next = null;
        changing = null;
        wait = within;
        foreach (GraphLayer layer in Layers)
        {
            MotionChange? before = next;
            layer.FindNext(ref next, ref wait);
            changing = next != before ? layer : changing;
        }
        return next;
    }

    private void Set(string name, float value)
    {
        if (IndexOf(name) is var index and >= 0)
        {
            Values[index] = value;
            foreach (GraphLayer layer in Layers)
            {
                layer.OnSet(name, value);
            }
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
