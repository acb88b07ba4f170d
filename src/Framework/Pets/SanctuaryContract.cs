namespace Veltrix.Pet;

// What a figure asks of the pets about it, and tells them.

public partial class SanctuaryManager : VlxBehaviour;

/// <content>The player's own pet, which can carry the player's figure.</content>
public partial class SanctuaryPet
{
    public bool pIsMounted { get; set; }

    public bool pIsFlying { get; set; }

    public int pAge { get; set; }

    /// <summary>How fast it runs at its age.</summary>
    public float pRunSpeed { get; set; }

    /// <summary>It can't fly at any age.</summary>
    public bool pIsFlightless { get; set; }

    /// <summary>It has no health left.</summary>
    public bool pIsExhausted { get; set; }

    /// <summary>Meets what is in the way of a flight.</summary>
    public Collider? pFlyCollider { get; set; }

    public bool IsSwimming() => false;

    /// <summary>How its mood changes the speed of a ride.</summary>
    public float GetMountedSpeedModifer() => 1f;

    /// <summary>How its mood changes the speed of a flight.</summary>
    public float GetFlightSpeedModifer() => 1f;

    /// <summary>The rider jumps, or may jump again.</summary>
    public void TriggerJumpEvent(bool isJump)
    {
    }

    /// <summary>A flight ends on the ground.</summary>
    public void OnFlyLanding(SceneObject avatar)
    {
    }

    /// <summary>The rider leaves its back.</summary>
    public void OnFlyDismount(SceneObject avatar, bool falltoGround)
    {
    }

    public void SetClickableActive(bool active)
    {
    }
}
