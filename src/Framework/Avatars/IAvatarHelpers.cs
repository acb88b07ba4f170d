namespace Veltrix.Avatars;

/// <summary>Plays what a figure does once, such as with a thing in its hand.</summary>
public interface ICannedAnimator
{
    void PlayCannedAnim(string animName, bool bQuitOnMovement, bool bQuitOnEnd, bool bFreezePlayer);

    /// <param name="bUseCallback">Whether the figure's controller is told.</param>
    void EndCannedAnim(bool bUseCallback);
}

/// <summary>A component that leads its figure around obstacles to a place, once it is switched on.</summary>
public interface IAvatarGuide
{
    Vector3 pTargetPos { set; }

    /// <summary>Told "OnPathEndReached" at the end.</summary>
    SceneObject? pMessageObject { set; }

    /// <summary>Takes the ground nearest to a place, such as that beside a tree; false where no way leads there.</summary>
    bool FindGround(ref Vector3 place);
}
