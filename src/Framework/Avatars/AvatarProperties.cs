namespace Veltrix.Avatars;

/// <summary>Settings of a figure: its skin, name colours and props, and default pictures for a player whose gender or country is unknown.</summary>
public class AvatarProperties : Component
{
    /// <summary>Skin of players who have chosen none.</summary>
    public Texture? _DefaultSkin;

    /// <summary>Whether the figure keeps its size, whatever it wears.</summary>
    public bool _DisableAvatarScale;

    /// <summary>Marks the clicked position to which the figure walks.</summary>
    public SceneObject? _NavTarget;

    /// <summary>Shown above that position if it is far away.</summary>
    public SceneObject? _NavArrow;

    public bool _SaveIfStateBlocked;
    public bool _ResetScale;
    public string _DefaultGenderURL = "";
    public string _DefaultCountryURL = "";
    public SceneObject? _BusyProp;
    public Color _DisplayNameColor = Color.White;
    public Color _NickNameColor = Color.Yellow;
    public Color _DisplayNameShadowColor = Color.Black;

    /// <summary>Props that the figure can use, found by name.</summary>
    public List<PropStates> _PropStates = [];

    public bool IsScaleDisabled() => _DisableAvatarScale;
}

/// <summary>Settings for the figure's shots.</summary>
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
