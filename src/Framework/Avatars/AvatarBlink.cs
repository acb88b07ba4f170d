namespace Veltrix.Avatars;

/// <summary>Lets a figure blink: closed eyes are shown over the open ones for a moment, every few seconds.</summary>
public class AvatarBlink : Component
{
    private const float MIN_SECONDS_BETWEEN_BLINKS = 1f;
    private const float MAX_SECONDS_BETWEEN_BLINKS = 6f;

    /// <summary>Duration of a blink, in seconds.</summary>
    public float _BlinkLength = 0.1f;

    private float mEndBlink;
    private float mNextBlink;

    /// <summary>Renders the closed eyes.</summary>
    protected MeshRenderer? mMeshRenderer { get; set; }

    protected override void OnCreated() => mMeshRenderer = Get<MeshRenderer>();

    protected override void OnFrame()
    {
        if (mMeshRenderer == null)
        {
            return;
        }
        float now = Runtime.Current.Time.Now;
        if (now > mNextBlink)
        {
            mEndBlink = now + _BlinkLength;
            mNextBlink = mEndBlink + Runtime.Current.Random.Range(MIN_SECONDS_BETWEEN_BLINKS, MAX_SECONDS_BETWEEN_BLINKS);
            mMeshRenderer.Enabled = true;
        }
        else if (now > mEndBlink)
        {
            mMeshRenderer.Enabled = false;
            // Nothing more to do until the next blink.
            mEndBlink = mNextBlink;
        }
    }

    /// <summary>The eyes stay open while the component is disabled.</summary>
    protected override void OnDisabled()
    {
        if (mMeshRenderer != null)
        {
            mMeshRenderer.Enabled = false;
        }
    }
}

/// <summary>Blinking for the player's figure, which has closed eyes for both genders among its children.</summary>
public class AvAvatarBlink : AvatarBlink
{
    protected override void OnCreated()
    {
        AvatarSettings.GeneralSettings names = AvatarSettings.pInstance._GeneralSettings;
        bool isMale = AvatarData.GetGender() == Gender.Male;
        Transform? eyes = Utilities.FindChildTransform(Owner, isMale ? names.BLINK_PLANE_MALE : names.BLINK_PLANE_FEMALE, inactive: true);
        Transform? otherEyes = Utilities.FindChildTransform(Owner, isMale ? names.BLINK_PLANE_FEMALE : names.BLINK_PLANE_MALE, inactive: true);
        mMeshRenderer = eyes == null ? null : eyes.Get<MeshRenderer>();
        if (otherEyes != null)
        {
            otherEyes.Owner.IsActive = false;
        }
    }
}
