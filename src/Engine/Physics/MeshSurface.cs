namespace Engine;

/// <summary>The triangles of a mesh, in the mesh's own coordinates, as rays and shapes find them.</summary>
internal sealed class MeshSurface
{
    /// <summary>Lets rays meet the common side of two triangles in spite of rounding.</summary>
    private const float Slack = 1e-5f;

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

        Vector3 Corner(int triangle, int corner) => mesh.Corners[mesh.Triangles[(triangle * 3) + corner]];
    }

    public BoundsTree Tree { get; } = new();

    /// <summary>The corners of all triangles, in the order of the tree's places.</summary>
    public ReadOnlySpan<Vector3> Corners => corners;

    /// <summary>Finds the nearest triangle on a ray. Distances are lengths of its direction.</summary>
    public bool Meets(Vector3 origin, Vector3 direction, float farthest, out int triangle, out float distance)
    {
        triangle = -1;
        distance = farthest;
        BoundsTree.RayWalk walk = Tree.Along(origin, direction);
        while (walk.Next(distance, out int place))
        {
            Vector3 a = corners[place * 3];
            Vector3 toB = corners[(place * 3) + 1] - a;
            Vector3 toC = corners[(place * 3) + 2] - a;
            Vector3 across = Vector3.Cross(direction, toC);
            float slant = Vector3.Dot(toB, across);
            Vector3 way = origin - a;
            float alongB = Vector3.Dot(way, across) / slant;
            Vector3 side = Vector3.Cross(way, toB);
            float alongC = Vector3.Dot(direction, side) / slant;
            float at = Vector3.Dot(toC, side) / slant;
            // A triangle along the ray gives numbers that are none, and fails here too.
            if (alongB >= -Slack && alongC >= -Slack && alongB + alongC <= 1f + Slack && at >= 0f && at <= distance)
            {
                distance = at;
                triangle = place;
            }
        }
        return triangle >= 0;
    }
}
