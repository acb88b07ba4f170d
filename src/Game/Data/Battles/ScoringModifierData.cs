namespace Brindlemoor.Battles;

/// <summary>What one kind of board modifier does and looks like.</summary>
public class ScoringModifierData
{
    public ModifierType _Type;

    /// <summary>Tells apart several of one kind.</summary>
    public int _Variation;
    public LocaleString _Name = new("");
    public LocaleString _Description = new("");
    public Sprite? _ModifierUseSprite;
    public Sprite? _TileSprite;

    /// <summary>The effect on the fighters: folder, bundle and asset.</summary>
    public string _HitFxBundlePath = "";
    public AudioClip? _SFX;
    public TargetType _TargetType;

    /// <summary>How many of it lie on the cell.</summary>
    public int _TargetCount = 1;

    /// <summary>Seconds until the next modifier of the turn.</summary>
    public float _ModifierSpawnTimeInterval;
    public float _BaseAmount;

    /// <summary>A share of the total health.</summary>
    public float _HealthIncrease;
    public int _Turns;

    /// <summary>The effect can be seen all the time, not only when it acts.</summary>
    public bool _PersistFXForTurns;

    /// <summary>It flies to its targets. One that doesn't reaches nobody.</summary>
    public bool _ShowTriggerAnimation;
}
