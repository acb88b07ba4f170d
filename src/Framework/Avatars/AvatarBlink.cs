namespace Veltrix.Avatars;

/// <summary>Lets a figure blink: closed eyes are shown over the open ones for a moment, every few seconds.</summary>
public class AvatarBlink : Component
{
    private const float SHORTEST_LOOK = 1f;
    private const float LONGEST_LOOK = 6f;

    /// <summary>In seconds.</summary>
    public float _BlinkLength = 0.1f;

    private float mEndBlink;
    private float mNextBlink;

    /// <summary>What shows the closed eyes.</summary>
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
            mNextBlink = mEndBlink + Runtime.Current.Random.Range(SHORTEST_LOOK, LONGEST_LOOK);
            mMeshRenderer.Enabled = true;
        }
        else if (now > mEndBlink)
        {
            mMeshRenderer.Enabled = false;
            mEndBlink = mNextBlink;
        }
    }

    /// <summary>The eyes stay open while nothing blinks.</summary>
    protected override void OnDisabled()
    {
        if (mMeshRenderer != null)
        {
            mMeshRenderer.Enabled = false;
        }
    }
}

/// <summary>Stands on the player's figure, which has closed eyes for either gender below it.</summary>
public class AvAvatarBlink : AvatarBlink
{
    protected override void OnCreated()
    {
        AvatarSettings.GeneralSettings names = AvatarSettings.pInstance._GeneralSettings;
        bool isMale = AvatarData.GetGender() == Gender.Male;
        Transform? eyes = Utilities.FindChildTransform(Owner, isMale ? names.BLINK_PLANE_MALE : names.BLINK_PLANE_FEMALE, inactive: true);
        Transform? others = Utilities.FindChildTransform(Owner, isMale ? names.BLINK_PLANE_FEMALE : names.BLINK_PLANE_MALE, inactive: true);
        mMeshRenderer = eyes == null ? null : eyes.Get<MeshRenderer>();
        if (others != null)
        {
            others.Owner.IsActive = false;
        }
    }
}
