using System.Linq;

namespace Engine;

/// <summary>
/// Plays the animation states of a <see cref="MotionGraph"/>. It begins with the first state whenever its object becomes active.
/// Members that a state has animated return to their rest values if the next state doesn't animate them.
/// </summary>
public sealed class GraphPlayer : AnimatedComponent
{
    /// <summary>The maximum number of state changes in a frame. It ends loops of states that take no time.</summary>
    private const int MaxChangesPerFrame = 8;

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

    /// <summary>The name of the state that is playing or fading in; empty if there is none.</summary>
    public string CurrentState => GetCurrentState(0);

    /// <summary>The progress of the state's clip: 1 is its end, more in repetitions and after the end.</summary>
    public float NormalizedTime => GetNormalizedTime(0);

    /// <summary>The number of layers in the graph. Each plays a state of its own.</summary>
    public int LayerCount => Layers.Length;

    // Created when first needed, because the graph may still be empty while a scene is being loaded.
    private GraphLayer[] Layers =>
        layers ??= graph is null ? [] : [.. graph.AllLayers.Select((definition, index) => new GraphLayer(this, graph, definition, mixer, index))];

    private float[] Values => values ??= graph is null ? [] : [.. graph.Parameters.Select(static p => p.Value)];

    /// <summary>Sets the weight of a layer over those below it, from 0 to 1.</summary>
    public void SetWeight(int layer, float weight)
    {
        if (layer >= 0 && layer < Layers.Length)
        {
            Layers[layer].SetWeight(weight);
        }
    }

    /// <summary>Returns the name of the state that a layer plays; empty if there is none.</summary>
    public string GetCurrentState(int layer) => layer >= 0 && layer < Layers.Length ? Layers[layer].CurrentState : "";

    /// <summary>Returns the progress of a layer's clip; 1 is its end.</summary>
    public float GetNormalizedTime(int layer) => layer >= 0 && layer < Layers.Length ? Layers[layer].NormalizedTime : 0f;

    public bool HasParameter(string name) => graph is not null && graph.IndexOfParameter(name) >= 0;

    public bool HasState(string name) => FindLayer(name) is not null;

    public void SetBool(string name, bool value) => Set(name, value ? 1f : 0f);

    public bool GetBool(string name) => Get(name) != 0f;

    public void SetInt(string name, int value) => Set(name, value);

    public void SetFloat(string name, float value) => Set(name, value);

    public float GetFloat(string name) => Get(name);

    /// <summary>Switches a trigger on; it stays on until a change of state uses it.</summary>
    public void SetTrigger(string name) => Set(name, 1f);

    /// <summary>Plays a state at once, from a point of its clip: 0 is the start, 1 the end. Events before that point are skipped.</summary>
    public void Play(string state, float normalizedTime = 0f, float fadeSeconds = 0f)
    {
        if (FindLayer(state) is { } layer)
        {
            layer.Play(state, normalizedTime, fadeSeconds);
        }
        else
        {
            EngineLog.Error(
                $"{this} has no state \"{state}\"; it has {string.Join(", ", Layers.SelectMany(static graphLayer => graphLayer.StateNames))}.", this);
        }
    }

    internal override void Advance(float seconds)
    {
        if (CurrentState.Length == 0)
        {
            return;
        }
        float secondsLeft = seconds * Speed;
        for (int i = 0; i < MaxChangesPerFrame && FindNextChange(secondsLeft, out float wait, out GraphLayer? layer) is { } change; i++)
        {
            mixer.Advance(wait);
            secondsLeft -= wait;
            layer!.Apply(change);
        }
        mixer.Advance(secondsLeft);
        mixer.Apply();
        mixer.InvokeEvents();
    }

    internal float GetParameterValue(int parameter) => Values[parameter];

    /// <summary>Switches off the triggers that a change of state has used.</summary>
    internal void ResetTriggers(MotionChange change)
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

    internal void RaiseStateEntered(string state)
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

    private protected override void ApplyState() => mixer.Apply();

    /// <summary>
    /// Also advances the animation at the end of this frame, when everything new has started. Otherwise a player that was created late
    /// in the frame would first show the state before the changes that are already due.
    /// </summary>
    private protected override void OnStarting()
    {
        base.OnStarting();
        StartRoutine(AdvanceAtEndOfFrame());
    }

    private protected override void End()
    {
        for (int i = 0; i < Values.Length; i++)
        {
            if (graph!.Parameters[i].Kind == ParameterKind.Trigger)
            {
                Values[i] = 0f;
            }
        }
    }

    private IEnumerator AdvanceAtEndOfFrame()
    {
        yield return Wait.EndOfFrame;
        if (Enabled)
        {
            Advance(0f);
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

    /// <summary>Returns the first change of state that is due within some time, and the seconds until then.</summary>
    private MotionChange? FindNextChange(float maxWait, out float wait, out GraphLayer? changingLayer)
    {
        MotionChange? next = null;
        changingLayer = null;
        wait = maxWait;
        foreach (GraphLayer layer in Layers)
        {
            MotionChange? previous = next;
            layer.FindNext(ref next, ref wait);
            changingLayer = next != previous ? layer : changingLayer;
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
                layer.SetParameter(name, value);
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
