namespace Veltrix.Avatars;

/// <summary>Plays animations on a figure that end by themselves, such as using a prop.</summary>
public interface ICannedAnimator
{
    void PlayCannedAnim(string animName, bool bQuitOnMovement, bool bQuitOnEnd, bool bFreezePlayer);

    /// <param name="bUseCallback">Whether the figure's controller is notified.</param>
    void EndCannedAnim(bool bUseCallback);
}

/// <summary>A component that walks its figure around obstacles to a position, as soon as it is enabled.</summary>
public interface IAvatarNavigator
{
    Vector3 pTargetPos { set; }

    /// <summary>Receives "OnPathEndReached" at the end.</summary>
    SceneObject? pMessageObject { set; }

    /// <summary>Replaces a position by the nearest walkable ground, for example next to a tree. Returns false if no path leads there.</summary>
    bool FindWalkablePosition(ref Vector3 position);
}
