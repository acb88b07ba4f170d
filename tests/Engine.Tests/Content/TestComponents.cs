/*
 * Declares the types that the tests' content files name as elements and fill with values:
 * components, plain values and an asset. Chest takes its values through public fields, whereas
 * Bell takes them through properties marked Authored.
 */
namespace Engine.Tests.Content;

public enum Mood
{
    Calm,
    Wild,
}

public class Prize
{
    public int _Count = 1;
    public string _Note = "none";
}

public class GoldPrize : Prize
{
    public float _Shine;
}

public class Phrase
{
    public string _Text = "";

    public Phrase()
    {
    }

    public Phrase(string text) => _Text = text;
}

public struct Span2
{
    public float _From;
    public SceneObject? _Aim;
}

public class Chest : Component
{
    public Mood _Mood;
    public float? _Weight;
    public Vector3 _Offset;
    public Color _Color;
    public string[] _Names = [];
    public List<Prize> _Prizes = [];
    public List<Span2> _Spans = [];
    /// <summary>
    /// Differs from Prize's own default of 1, so a test can see whether this instance survives
    /// loading.
    /// </summary>
    public Prize _First = new() { _Count = 7 };
    public Phrase _Title = new();
    public SceneObject? _Lid;
    public Chest? _Next;
    public Chest? _Template;
    public Chest[] _Others = [];
    public BoundEvent _Opened = new();
    public Action? Callback;
    /// <summary>
    /// A file that tries to set this field is refused with an error.
    /// </summary>
    [RunTime]
    public int Visits;
    private int secret;

    public int Secret
    {
        get => secret;
        set => secret = value;
    }

    /// <summary>
    /// Private, yet content files bind events to it by name.
    /// </summary>
    private void OnKnock(int times) => Visits += times;
}

public class Bell : Component
{
    [Authored]
    public float Pitch { get; set; } = 1f;

    [Authored]
    public BoundEvent<int> Rung { get; } = new();
}

public sealed class Chart : DesignAsset
{
    public List<Prize> _Prizes = [];
    public Chest? _Chest;
    public Chart? _Next;
}
