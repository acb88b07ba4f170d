namespace Engine;

/// <summary>What a ray met: where, how far away, and the direction in which the surface faces.</summary>
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);
