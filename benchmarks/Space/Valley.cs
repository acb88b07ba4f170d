/*
 * Builds one large mesh collider from a height formula, inside a runtime that it owns and
 * disposes. The constructor samples HeightAt on a regular grid, so callers can use the same
 * function to put objects on the ground.
 */
namespace Benchmarks.Space;

/// <summary>Ground of 50,000 triangles on 100 x 100 m, with hills that figures can walk over and others that are too steep.</summary>
internal sealed class Valley : IDisposable
{
    public const float Side = 100f;

    private const int Squares = 158;

    public Valley()
    {
        Vector3[] corners = new Vector3[(Squares + 1) * (Squares + 1)];
        List<int> triangles = [];
        for (int i = 0; i < corners.Length; i++)
        {
            float x = (i % (Squares + 1) * Side / Squares) - (Side / 2f);
            float z = (i / (Squares + 1) * Side / Squares) - (Side / 2f);
            corners[i] = new Vector3(x, HeightAt(x, z), z);
            // The last corner of each row and the whole last row start no square; 158 x 158
            // squares of two triangles give 49,928 triangles.
            if (i % (Squares + 1) < Squares && i / (Squares + 1) < Squares)
            {
                triangles.AddRange([i, i + Squares + 1, i + 1, i + 1, i + Squares + 1, i + Squares + 2]);
            }
        }
        new SceneObject("Valley").Add<MeshCollider>().Mesh = new SolidMesh(corners, new Vector3[corners.Length], new Vector2[corners.Length], [.. triangles]);
    }

    /// <summary>
    /// This initializer runs before the constructor's body, which needs the runtime for its scene
    /// object.
    /// </summary>
    public Runtime Game { get; } = new(new RuntimeOptions { Seed = 1 });

    public static float HeightAt(float x, float z) => (3f * MathF.Sin(x / 9f) * MathF.Cos(z / 7f)) + (0.5f * x);

    public void Dispose() => Game.Dispose();
}
