namespace Veltrix.Avatars;

/// <summary>A request to play a clip on a figure.</summary>
public class AvatarAnimation
{
    public const uint USE_ALL = 0xFFFFFFFF;
    public const uint USE_OFFSET = 1;
    public const uint USE_FADE_LENGTH = 2;
    public const uint USE_WRAP_MODE = 4;
    public const uint USE_SPEED = 8;

    public string mName;

    /// <summary>Start of the clip, as a share of its length.</summary>
    public float mOffset;

    public float mFadeLength = 0.2f;
    public ClipWrap mWrapMode = ClipWrap.Once;
    public float mSpeed = 1f;

    /// <summary>Flags of the settings that are used.</summary>
    public uint mEnabledSettings = USE_ALL;

    public float mWeight;

    /// <summary>Whether the clip is added to the clips that are already playing.</summary>
    public bool mIsAdditive;

    public AvatarAnimation(string inName) => mName = inName;

    public AvatarAnimation(string inName, float inOffset, float inFadeLength, ClipWrap inWrapMode, float inSpeed)
    {
        mName = inName;
        mOffset = inOffset;
        mFadeLength = inFadeLength;
        mWrapMode = inWrapMode;
        mSpeed = inSpeed;
    }

    public bool IsEnabled(uint inFlag) => (mEnabledSettings & inFlag) == inFlag;
}

/// <summary>Names of the clips for one sub-state of a figure.</summary>
public class AvatarStateAnims
{
    public string _Idle = "";
    public string _Walk = "";
    public string _Run = "";
    public string _RunLeft = "";
    public string _RunRight = "";
    public string _FaceIn = "";
    public string _FaceIdle = "";
    public string[] _Fidgets = [];
}
