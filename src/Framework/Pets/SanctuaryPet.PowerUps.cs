/*
 * Runs one temporary food effect at a time on the pet. StartPowerUp ends the previous effect,
 * records the new type and applies what its entry in _PowerUpData asks for: a countdown, a faster
 * rider or particles. UpdatePowerUpTimer counts down and calls EndPowerUp, which undoes the speed,
 * destroys the particles and reports the end. Particles load asynchronously, so their handler
 * checks that the effect is still the current one.
 */
using System.Globalization;

namespace Veltrix.Pet;

// Temporary effects of some kinds of food.
public partial class SanctuaryPet
{
    private const int FOREVER = -1;

    public SanctuaryPowerUpData[] _PowerUpData = [];

    private SceneObject? mPowerUpPrtEffect;
    /// <summary>
    /// Seconds left. At 0 nothing counts down, so the effect stays until it is ended or replaced.
    /// </summary>
    private float mPowerUpTimer;

    /// <summary>The avatar that the pet makes faster, and the factor.</summary>
    private (AvatarController Rider, float Factor)? mSpeedBoost;

    public SanctuaryPowerUpType pPowerUpType { get; private set; }

    public static SanctuaryPowerUpType GetPowerUpType(ItemData? item) => (SanctuaryPowerUpType)(item?.GetAttribute("Effect", 0) ?? 0);

    /// <summary>Returns the duration and the scale of an item's effect, separated by a slash.</summary>
    public static string? GetAttributes(ItemData? item) => item is null ? null : $"{item.GetAttribute("Duration", "-1")}/{item.GetAttribute("Scale", "-1")}";

    /// <summary>Starts an effect from a text that other players send about their pets; an invalid text is ignored.</summary>
    public void ProcessPowerUpData(string data)
    {
        // For example, "x_2_30/1.5" gives type 2 and details "30/1.5"; the first piece is ignored.
        if (data.Split('_') is [_, var type, var details, ..] && int.TryParse(type, NumberStyles.Integer, CultureInfo.InvariantCulture, out int number))
        {
            StartPowerUp((SanctuaryPowerUpType)number, details);
        }
    }

    public void StartPowerUp(SanctuaryPowerUpType type, string? data)
    {
        // Repeating the current type neither extends its timer nor multiplies the speed twice.
        if (type == pPowerUpType)
        {
            return;
        }
        // Must run before the new type is stored, because it reports the old type and then resets
        // type and timer.
        EndPowerUp(false);
        pPowerUpType = type;
        mPowerUpTimer = 0f;
        if (mAvatar != null && GetPowerUp(type) is { _Duration: > 0 } entry)
        {
            mPowerUpTimer = entry._Duration;
            // A value above -1 keeps the factor positive, so EndPowerUp can divide by it: 0.5
            // gives 1.5.
            if (type == SanctuaryPowerUpType.SPEED
                && AvAvatar.IsCurrentPlayer(GetRideObject())
                && FindController(out AvatarController? rider)
                && entry._Value > -1f)
            {
                // Rider and factor are remembered together, so the same avatar is slowed down
                // again even if the pet has another one by then.
                mSpeedBoost = (rider, 1f + entry._Value);
                MultiplySpeed(rider, 1f + entry._Value);
            }
            if (type is SanctuaryPowerUpType.SPEED or SanctuaryPowerUpType.SPARKLE && entry._PrtEffectURL.Length > 0)
            {
                ResourceManager.LoadAssetFromBundle(entry._PrtEffectURL, OnPowerUpPrtEffectEventHandler, typeof(SceneObject), inUserData: entry);
            }
        }
        // Overrides the entry's duration: "30/1.5" gives 30 seconds, while "-1/1.5" leaves the
        // timer as set above.
        if (type == SanctuaryPowerUpType.SHRIMP && data?.Split('/') is [var duration, _, ..]
            && int.TryParse(duration, NumberStyles.Integer, CultureInfo.InvariantCulture, out int seconds) && seconds != FOREVER)
        {
            mPowerUpTimer = seconds;
        }
    }

    /// <param name="isMounted">Has no effect.</param>
    public void EndPowerUp(bool isMounted)
    {
        if (mSpeedBoost is { } boost)
        {
            mSpeedBoost = null;
            if (boost.Rider != null)
            {
                MultiplySpeed(boost.Rider, 1f / boost.Factor);
            }
        }
        if (mPowerUpPrtEffect != null)
        {
            Destroy(mPowerUpPrtEffect);
        }
        mPowerUpPrtEffect = null;
        // Type and timer are reset before the message is sent, so a receiver can start a new
        // effect without having it wiped.
        SanctuaryPowerUpType endedType = pPowerUpType;
        (pPowerUpType, mPowerUpTimer) = (SanctuaryPowerUpType.NONE, 0f);
        if (endedType != SanctuaryPowerUpType.NONE && mAvatar != null && GetPowerUp(endedType) is not null)
        {
            SendActionMessage("OnEndPowerUp", endedType);
        }
    }

    public SanctuaryPowerUpData? GetPowerUp(SanctuaryPowerUpType type) =>
        type == SanctuaryPowerUpType.NONE ? null : Array.Find(_PowerUpData, entry => entry._Type == type);

    /// <summary>Returns the avatar that the pet follows or carries.</summary>
    public SceneObject? GetRideObject() => mAvatar == null ? null : mAvatar.Owner;

    /// <summary>Resets the pet's size, unless food has changed it.</summary>
    public void RestoreScale()
    {
        if (pPowerUpType != SanctuaryPowerUpType.SHRIMP)
        {
            transform.LocalScale = Vector3.One;
        }
    }

    /// <summary>Ends the effect of food on the pet's size; returns whether there was one.</summary>
    public bool RemovePowerUpScale()
    {
        // Clears only type and timer; the size itself is left to the caller, and no OnEndPowerUp
        // is sent.
        if (pPowerUpType != SanctuaryPowerUpType.SHRIMP)
        {
            return false;
        }
        (pPowerUpType, mPowerUpTimer) = (SanctuaryPowerUpType.NONE, 0f);
        return true;
    }

    public void SetPlayScale() => SetScale(pCurAgeData?._PlayScale);

    public void SetTidepopScale() => SetScale(pCurAgeData?._TidepopScale);

    private void SetScale(float? scale)
    {
        RemovePowerUpScale();
        // Without age data the scale is 1.
        transform.LocalScale = new Vector3(scale ?? 1f);
    }

    private void UpdatePowerUpTimer()
    {
        // The timer is reduced only while positive, so an effect without a countdown isn't ended
        // here.
        if (mPowerUpTimer > 0f && (mPowerUpTimer -= Runtime.Current.Time.Delta) <= 0f)
        {
            EndPowerUp(false);
        }
    }

    /// <summary>
    /// Changes the rider's records in place, so each factor has to be undone with its reciprocal:
    /// 10 becomes 15 with 1.5, and 10 again with 1/1.5.
    /// </summary>
    private static void MultiplySpeed(AvatarController rider, float factor)
    {
        foreach (AvatarStateData record in rider._StateData)
        {
            record._MaxForwardSpeed *= factor;
            record._MaxBackwardSpeed *= factor;
            record._MaxAirSpeed *= factor;
        }
        // The rider uses copies of these values.
        rider.RefreshAvatarModifiers();
        rider.pCurrentStateData = rider.GetStateDataFromSubState(rider.pSubState) ?? rider.pCurrentStateData;
    }

    private void OnPowerUpPrtEffectEventHandler(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ResourceLoadEvent.ERROR)
        {
            VlxDebug.LogError("Error !!! downloading powerup particle effect");
        }
        if (inEvent != ResourceLoadEvent.COMPLETE)
        {
            return;
        }
        // The effect may have ended or changed during loading; the bundle is then released instead
        // of shown.
        if (this == null || mAvatar == null || inUserData is not SanctuaryPowerUpData entry || entry != GetPowerUp(pPowerUpType))
        {
            ResourceManager.Unload(inURL);
            return;
        }
        // Two loads of the same entry can both arrive if its effect was restarted meanwhile; the
        // later one replaces the earlier.
        if (mPowerUpPrtEffect != null)
        {
            Destroy(mPowerUpPrtEffect);
        }
        mPowerUpPrtEffect = MakeEffect(inURL, (SceneObject)inObject!, _RootBone, entry._PrtOffset);
    }
}
