namespace Veltrix.Avatars;

/// <summary>Settings for climbing walls.</summary>
public class AvatarWallClimbParams
{
    /// <summary>Maximum angle in degrees between the figure's direction and the wall's, to start climbing.</summary>
    public float _AttachAngle;

    /// <summary>Distance between the figure and the wall.</summary>
    public float _AttachOffset;

    public float _RaycastDistance;
    public float _DetachOffset;
    public string _UpAnim = "";
    public string _DownAnim = "";
    public string _LeftAnim = "";
    public string _RightAnim = "";
    public string _PullUpAnim = "";
    public float _UpDownAnimScale = 0.5f;
    public float _LeftRightAnimScale = 0.5f;
    public float _PullUpSpeed = 2f;

    /// <summary>Distance behind the wall's edge at which there must be ground to climb onto.</summary>
    public float _PullUpForwardDistance = 0.15f;
}
