namespace Brindlemoor.Characters;

/// <summary>How a character looks and sounds.</summary>
public partial class CharacterInfo
{
    public string _Name = "";
    public int _Index;
    public string _IconName = "";
    public string[] _AbilityIconNameList = [];
    public string _BattlePoseName = "";
    public string _CardIconName = "";
    public Vector2 _Size = new(150f, 150f);
    public Vector2 _Offset = new(0f, 5f);
    public Vector2 _ShadowSize = new(150f, 30f);
    public Vector2 _ShadowOffset;
    public AudioClip? _SelectSFX;
    public AudioClip? _AttackSFX;
    public AudioClip? _TakeHitSFX;
    public AudioClip? _DefeatSFX;
    public AudioClip? _AbilitySFX;

    /// <summary>Returns the name as used in resource names: in lower case, without spaces and apostrophes.</summary>
    public string GetEffectiveName() => _Name.Replace(" ", "", StringComparison.Ordinal).Replace("'", "", StringComparison.Ordinal).ToLowerInvariant();
}
