namespace Engine;

/// <summary>The triangles of a mesh in local coordinates, sorted into a tree so that rays and shapes find them quickly.</summary>
internal sealed class MeshSurface
{
    /// <summary>Tolerance at the edges, so that rounding errors let no ray pass between two adjacent triangles.</summary>
    private const float EdgeTolerance = 1e-5f;

    private readonly Vector3[] corners;

    public MeshSurface(SolidMesh mesh)
    {
        int count = mesh.Triangles.Length / 3;
        var boxes = new Bounds[count];
        for (int i = 0; i < count; i++)
        {
            Vector3 a = Corner(i, 0);
            Vector3 b = Corner(i, 1);
            Vector3 c = Corner(i, 2);
            boxes[i] = new Bounds(Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
        }
        Tree.Build(boxes);
        corners = new Vector3[count * 3];
        for (int i = 0; i < corners.Length; i++)
        {
            corners[i] = Corner(Tree.Order[i / 3], i % 3);
        }

        Vector3 Corner(int triangle, int corner) => mesh.Positions[mesh.Triangles[(triangle * 3) + corner]];
    }

    public BoundsTree Tree { get; } = new();

    /// <summary>The corners of all triangles, sorted like the boxes of the tree.</summary>
    public ReadOnlySpan<Vector3> Corners => corners;

    /// <summary>Finds the nearest triangle that a ray hits. Distances are multiples of the direction's length.</summary>
    public bool Intersects(Vector3 origin, Vector3 direction, float farthest, out int triangle, out float distance)
    {
        triangle = -1;
        distance = farthest;
        BoundsTree.RayWalk walk = Tree.WalkAlong(origin, direction);
        while (walk.TryGetNext(distance, out int index))
        {
            // The Möller-Trumbore test: alongB and alongC are the fractions of the two sides from corner a to the point that is hit.
            Vector3 a = corners[index * 3];
            Vector3 toB = corners[(index * 3) + 1] - a;
            Vector3 toC = corners[(index * 3) + 2] - a;
            Vector3 across = Vector3.Cross(direction, toC);
            float slant = Vector3.Dot(toB, across);
            Vector3 fromCorner = origin - a;
            float alongB = Vector3.Dot(fromCorner, across) / slant;
            Vector3 side = Vector3.Cross(fromCorner, toB);
            float alongC = Vector3.Dot(direction, side) / slant;
            float hitDistance = Vector3.Dot(toC, side) / slant;
            // If the triangle is parallel to the ray, the values are NaN or infinite, and the comparison fails as well.
            if (alongB >= -EdgeTolerance && alongC >= -EdgeTolerance && alongB + alongC <= 1f + EdgeTolerance && hitDistance >= 0f && hitDistance <= distance)
            {
                distance = hitDistance;
                triangle = index;
            }
        }
        return triangle >= 0;
    }
}
