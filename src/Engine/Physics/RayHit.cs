namespace Engine;

/// <summary>What a ray has hit: the collider, the point, the normal of the surface and the distance.</summary>
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);
