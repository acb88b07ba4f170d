/*
 * Builds a square, a cube and a sphere of size 1, centred on the origin, as new meshes. The square
 * and the cube come from MakeSides, which adds four corners and two triangles per direction; the
 * sphere is a grid of rings and columns wrapped round the vertical axis.
 */
namespace Engine;

public sealed partial class SolidMesh
{
    private static readonly Vector3[] Sides = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ];

    /// <summary>Creates an upright square of size 1 that faces a camera which looks forward.</summary>
    public static SolidMesh MakeSquare() => MakeSides([-Vector3.UnitZ], 0f);

    /// <summary>Creates a cube of size 1.</summary>
    public static SolidMesh MakeBox() => MakeSides(Sides, 0.5f);

    /// <summary>Creates a sphere of diameter 1.</summary>
    public static SolidMesh MakeSphere(int rings = 16)
    {
        int columns = rings * 2;
        List<Vector3> normals = [];
        List<Vector2> uvs = [];
        List<int> triangles = [];
        for (int ring = 0; ring <= rings; ring++)
        {
            (float radius, float height) = MathF.SinCos(MathF.PI * ring / rings);
            // The last column repeats the positions of the first, but with u = 1 instead of 0;
            // with shared vertices the last strip would run backwards through the texture.
            for (int column = 0; column <= columns; column++)
            {
                (float x, float z) = MathF.SinCos(MathF.Tau * column / columns);
                normals.Add(new Vector3(x * radius, height, z * radius));
                uvs.Add(new Vector2((float)column / columns, (float)ring / rings));
                if (ring < rings && column < columns)
                {
                    // A ring has columns + 1 vertices, so first + columns + 1 lies one ring below
                    // first. With 16 rings, the first cell gives the triangles 0, 1, 33 and 1, 34,
                    // 33.
                    int first = (ring * (columns + 1)) + column;
                    triangles.AddRange([first, first + 1, first + columns + 1, first + 1, first + columns + 2, first + columns + 1]);
                }
            }
        }
        return new SolidMesh([.. normals.ConvertAll(static n => n / 2f)], [.. normals], [.. uvs], [.. triangles]);
    }

    private static SolidMesh MakeSides(ReadOnlySpan<Vector3> directions, float distance)
    {
        List<Vector3> corners = [];
        List<Vector3> normals = [];
        List<Vector2> uvs = [];
        List<int> triangles = [];
        foreach (Vector3 direction in directions)
        {
            // The up axis must not be parallel to the direction, or the cross product would be
            // zero.
            Vector3 up = direction.Y == 0f ? Vector3.UnitY : Vector3.UnitZ;
            Vector3 right = Vector3.Cross(direction, up);
            int first = corners.Count;
            for (int i = 0; i < 4; i++)
            {
                var fraction = new Vector2(i is 0 or 1 ? 0f : 1f, i is 0 or 3 ? 0f : 1f);
                corners.Add((direction * distance) + (right * (fraction.X - 0.5f)) + (up * (fraction.Y - 0.5f)));
                normals.Add(direction);
                uvs.Add(new Vector2(fraction.X, 1f - fraction.Y));
            }
            // The corners run clockwise from the lower left, so the indices take them in reverse
            // to make the triangles counter-clockwise.
            triangles.AddRange([first, first + 2, first + 1, first, first + 3, first + 2]);
        }
        return new SolidMesh([.. corners], [.. normals], [.. uvs], [.. triangles]);
    }
}
