namespace Brindlemoor.Battles;

/// <summary>Effect and look of one kind of board modifier.</summary>
public class ScoringModifierData
{
    public ModifierType _Type;

    /// <summary>Distinguishes modifiers of the same type.</summary>
    public int _Variation;
    public LocaleString _Name = new("");
    public LocaleString _Description = new("");
    public Sprite? _ModifierUseSprite;
    public Sprite? _TileSprite;

    /// <summary>Path of the visual effect on the fighters: folder, bundle and asset.</summary>
    public string _HitFxBundlePath = "";
    public AudioClip? _SFX;
    public TargetType _TargetType;

    /// <summary>How many of these modifiers are placed on the cell.</summary>
    public int _TargetCount = 1;

    /// <summary>Seconds until the next modifier of the turn acts.</summary>
    public float _ModifierSpawnTimeInterval;

    /// <summary>Depends on the type: health points, the factor for the word, the chance of a mark, or the share that a hex takes.</summary>
    public float _BaseAmount;

    /// <summary>Share of the fighter's total health that is added to the amount.</summary>
    public float _HealthIncrease;
    public int _Turns;

    /// <summary>Whether the visual effect stays for as long as the modifier lasts, not only while it acts.</summary>
    public bool _PersistFXForTurns;

    /// <summary>Whether it flies to its targets. If not, it has no targets.</summary>
    public bool _ShowTriggerAnimation;
}
