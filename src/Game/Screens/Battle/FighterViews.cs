using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>The figure of a fighter on the field.</summary>
public partial class UiCharacterBattle : UIWidget
{
    public UIWidget? _Doll;

    /// <summary>Bears the figure.</summary>
    public ElementRect? _DollHolder;
    public ReticleTarget? _Reticle;

    /// <summary>Holds what effects hang on the fighter.</summary>
    public ElementRect? _ObjectHolder;

    public Character? pCharacter { get; private set; }

    public bool pCanShowDetails { get; set; }

    /// <summary>Binds the figure to its fighter.</summary>
    public void Setup(Character character) => pCharacter = character;

    public void ShowHealthBar(bool active)
    {
    }

    /// <summary>Turns the figure into a small harmless one, and back.</summary>
    public void TransformIntoPocklin(bool on)
    {
    }
}

/// <summary>Marks a target.</summary>
public partial class ReticleTarget : VlxBehaviour
{
    public void ShowReticle(bool active)
    {
    }
}

/// <summary>The card of a fighter of the player's team.</summary>
public partial class UiCharacterCard : UIWidget
{
    public Character? pCharacter { get; private set; }

    public void CreateCard(Character character) => pCharacter = character;

    public void ShowIncrementalIncrease(StatType stat, float value)
    {
    }

    public void PlayEnergySurgeAnim()
    {
    }

    public void ResetIncrementer()
    {
    }
}

/// <summary>Announces a special.</summary>
public partial class UiAbilityDisplay : UI
{
    public static event Action? AnimationFinished;
}

/// <summary>Wipes the screen between two waves.</summary>
public partial class UiWaveWipe : UI
{
    public static event Action<int, float>? WaveWipeBegin;

    public static event Action<int>? WaveReachedHalfway;

    public static event Action<int>? WaveWipeEnd;
}

/// <summary>Tells all about one fighter.</summary>
public partial class UiCharacterDetailsPopup : UI
{
    public void SetUpDetails(Character character)
    {
    }

    public void Close()
    {
    }
}
