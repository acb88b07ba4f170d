/*
 * Answers ray, sweep, distance and overlap queries against a mesh's triangles. Queries first call
 * Refresh, which brings the two matrices and the world bounds up to date if the object has moved.
 * They then walk the mesh's tree in local coordinates to pick candidate triangles. Except for
 * rays, whose hits are found in local space, each candidate is turned into a world-space piece for
 * the exact test, so scaling can't distort distances.
 */
namespace Engine;

/// <summary>Collides with the triangles of a mesh. They can be hit from both sides, and the mesh has no inside.</summary>
public sealed class MeshCollider : Collider
{
    private SolidMesh? mesh;
    private MeshSurface? surface;
    private Matrix4x4 toWorld;
    private Matrix4x4 toLocal;
    private Bounds bounds;

    /// <summary>The shape. If none is set, it is the mesh that the renderer on the same object showed when the collider first needed it.</summary>
    public SolidMesh? Mesh
    {
        get => mesh;
        set
        {
            mesh = value;
            surface = null;
            // No affine matrix equals the zero matrix, so the next Refresh recomputes the bounds
            // even if the object hasn't moved.
            toWorld = default;
            MarkReshaped();
        }
    }

    public override Bounds Bounds
    {
        get
        {
            Refresh();
            return bounds;
        }
    }

    private MeshSurface Surface
    {
        get
        {
            if (surface is null)
            {
                SolidMesh? shape = mesh != null ? mesh : TryGet(out MeshRenderer? renderer) ? renderer.Mesh : null;
                // Colliders with the same mesh share one surface and its tree. Without a mesh, an
                // empty one stands in, and queries find no triangles.
                surface = Runtime.Current.Colliders.GetSurface(shape ?? new SolidMesh([], [], [], []));
            }
            return surface;
        }
    }

    public override bool Intersects(Ray ray, float farthest, out RayHit hit)
    {
        Refresh();
        // The local direction isn't normalised, so that distances along it are the same as in the world.
        bool isHit = Surface.Intersects(
            Vector3.Transform(ray.Origin, toLocal), Vector3.TransformNormal(ray.Direction, toLocal), farthest, out int triangle, out float distance);
        hit = default;
        if (isHit)
        {
            Vector3 normal = GetPiece(triangle).TriangleNormal;
            // Turns the normal against the ray: if both point up, the hit reports the normal
            // pointing down.
            hit = new RayHit(this, ray.At(distance), Vector3.Dot(normal, ray.Direction) > 0f ? -normal : normal, distance);
        }
        return isHit;
    }

    public override Vector3 ClosestPoint(Vector3 to)
    {
        Refresh();
        Vector3 closest = to;
        float nearest = float.PositiveInfinity;
        // Search around the point in growing areas.
        float reach = Math.Max(1e-3f, Vector3.Distance(bounds.ClosestPoint(to), to));
        // An area of half-size reach contains every point within that distance, so a triangle no
        // farther than reach is surely the nearest. If one is found 3 away at reach 2, a nearer
        // one may be missing, so the search repeats at 4 and ends. An empty mesh returns the point
        // itself.
        while (nearest > reach && Surface.Tree.Count > 0)
        {
            reach *= 2f;
            BoundsTree.AreaWalk walk = Surface.Tree.WalkWithin(ToLocal(new Bounds(to - new Vector3(reach), to + new Vector3(reach))));
            while (walk.TryGetNext(out int triangle))
            {
                Vector3 point = GetPiece(triangle).ClosestPoint(to);
                float distance = Vector3.Distance(point, to);
                (closest, nearest) = distance < nearest ? (point, distance) : (closest, nearest);
            }
        }
        return closest;
    }

    internal override bool SweepBall(Vector3 from, Vector3 direction, float farthest, float radius, out RayHit hit)
    {
        hit = default;
        Refresh();
        // The ball may become an ellipsoid in local space, so its largest half-extent serves as
        // the margin. With a scale of 0.5 along one axis, radius 1 needs margin 2.
        Vector3 reach = ToLocal(new Bounds(new Vector3(-radius), new Vector3(radius))).Size / 2f;
        BoundsTree.RayWalk walk = Surface.Tree.WalkAlong(
            Vector3.Transform(from, toLocal), Vector3.TransformNormal(direction, toLocal), Math.Max(reach.X, Math.Max(reach.Y, reach.Z)));
        while (walk.TryGetNext(farthest, out int triangle))
        {
            if (GetPiece(triangle).SweepBall(from, direction, farthest, radius, out float distance, out Vector3 normal))
            {
                farthest = distance;
                // Steps from the ball's centre back to the surface: radius 0.5 falling from height
                // 3 onto a floor at 0 moves 2.5 and touches at 0.
                hit = new RayHit(this, from + (direction * distance) - (normal * radius), normal, distance);
            }
        }
        return hit.Collider is not null;
    }

    internal override void AddPieces(in Bounds area, List<Obstacle> pieces)
    {
        Refresh();
        BoundsTree.AreaWalk walk = Surface.Tree.WalkWithin(ToLocal(area));
        while (walk.TryGetNext(out int triangle))
        {
            Piece piece = GetPiece(triangle);
            // The local box can cover more than the area if the object is rotated, so candidates
            // are checked again in world space.
            if (piece.Bounds.Overlaps(area))
            {
                pieces.Add(new Obstacle(this, piece));
            }
        }
    }

    internal override bool Touches(in Piece piece)
    {
        Refresh();
        BoundsTree.AreaWalk walk = Surface.Tree.WalkWithin(ToLocal(piece.Bounds));
        while (walk.TryGetNext(out int triangle))
        {
            if (GetPiece(triangle).Touches(piece, 0f, out _))
            {
                return true;
            }
        }
        return false;
    }

    private protected override bool OverlapsExactly(Collider other)
    {
        if (other is not MeshCollider)
        {
            return Touches(other.Shape);
        }
        Refresh();
        BoundsTree.AreaWalk walk = Surface.Tree.WalkWithin(ToLocal(other.Bounds));
        while (walk.TryGetNext(out int triangle))
        {
            // The other mesh searches its own tree for each of these triangles.
            if (other.Touches(GetPiece(triangle)))
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>
    /// Needs current matrices, so Refresh must come first. The index follows the tree's order, as
    /// the corners do: triangle 2 has corners 6 to 8.
    /// </summary>
    private Piece GetPiece(int triangle)
    {
        ReadOnlySpan<Vector3> corners = Surface.Corners.Slice(triangle * 3, 3);
        return Piece.Triangle(Vector3.Transform(corners[0], toWorld), Vector3.Transform(corners[1], toWorld), Vector3.Transform(corners[2], toWorld));
    }

    private Bounds ToLocal(in Bounds area) => area.Transform(toLocal);

    private void Refresh()
    {
        // The centre is applied first, so it scales and turns with the object: an offset of 1 at
        // scale 2 lies 2 away.
        Matrix4x4 newToWorld = Matrix4x4.CreateTranslation(Center) * Transform.ToWorld;
        if (newToWorld == toWorld)
        {
            return;
        }
        toWorld = newToWorld;
        Matrix4x4.Invert(toWorld, out toLocal);
        // Remains the result for an empty mesh; otherwise the first corner replaces it.
        bounds = new Bounds(toWorld.Translation, toWorld.Translation);
        for (int i = 0; i < Surface.Corners.Length; i++)
        {
            var corner = Vector3.Transform(Surface.Corners[i], toWorld);
            bounds = i == 0 ? new Bounds(corner, corner) : new Bounds(Vector3.Min(bounds.Min, corner), Vector3.Max(bounds.Max, corner));
        }
    }
}
