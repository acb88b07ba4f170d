namespace Veltrix.Avatars;

/// <summary>What a figure brings along: its skin, its things, and pictures for a player who has not told something of themselves.</summary>
public class AvatarProperties : Component
{
    /// <summary>The skin of whoever has chosen none.</summary>
    public Texture? _DefaultSkin;

    /// <summary>The figure keeps its size, whatever it wears.</summary>
    public bool _DisableAvatarScale;

    /// <summary>Stands where the player has sent the figure.</summary>
    public SceneObject? _NavTarget;

    /// <summary>Shows the way there when it is long.</summary>
    public SceneObject? _NavArrow;

    public bool _SaveIfStateBlocked;
    public bool _ResetScale;
    public string _DefaultGenderURL = "";
    public string _DefaultCountryURL = "";
    public SceneObject? _BusyProp;
    public Color _DisplayNameColor = Color.White;
    public Color _NickNameColor = Color.Yellow;
    public Color _DisplayNameShadowColor = Color.Black;

    /// <summary>What the figure can use, by its names.</summary>
    public List<PropStates> _PropStates = [];

    public bool IsScaleDisabled() => _DisableAvatarScale;
}

/// <summary>How a figure shoots.</summary>
public class AvatarShooting
{
    public Vector3 _ProjectileStartOffset;
    public SceneObject? _Projectile;
    public int _ShotsFiredUntilReload = 5;
    public float _ReloadTime = 5f;
    public float _RateOfFire = 5f;
    public string _Animation = "";
    public float _FireDelay;
}
