namespace Veltrix.Avatars;

/// <summary>How a figure climbs walls.</summary>
public class AvatarWallClimbParams
{
    /// <summary>By how many degrees the figure may look past the wall.</summary>
    public float _AttachAngle;

    /// <summary>How far the figure stays from the wall.</summary>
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

    /// <summary>How far behind the wall there must be ground to pull oneself up to.</summary>
    public float _PullUpForwardDistance = 0.15f;
}
