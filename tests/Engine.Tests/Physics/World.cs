/*
 * Wraps a Runtime, collects the text of log entries and offers static helpers that build an object
 * with one component; they take no World, so a test creates its World before it calls them.
 */
namespace Engine.Tests.Physics;

/// <summary>A running game in which tests place shapes.</summary>
internal sealed class World : IDisposable
{
    /// <summary>
    /// Property initializers run before this body, so Log exists when the first entry arrives, and
    /// entries written while the Runtime is built aren't collected.
    /// </summary>
    public World() => EngineLog.EntryWritten += entry => Log.Add(entry.Text);

    public Runtime Game { get; } = new(new RuntimeOptions());

    public List<string> Log { get; } = [];

    public void Dispose() => Game.Dispose();

    public static T Add<T>(string name, Vector3 position = default, Vector3 eulerAngles = default) where T : Component
    {
        T component = new SceneObject(name).Add<T>();
        component.Transform.Position = position;
        component.Transform.EulerAngles = eulerAngles;
        return component;
    }

    public static BoxCollider AddBox(string name, Vector3 position, Vector3 size, Vector3 eulerAngles = default)
    {
        BoxCollider box = Add<BoxCollider>(name, position, eulerAngles);
        box.Size = size;
        return box;
    }

    /// <summary>Makes a mesh collider; every three corners are a triangle.</summary>
    public static MeshCollider AddTriangles(string name, params Vector3[] corners)
    {
        MeshCollider collider = Add<MeshCollider>(name);
        // Corners aren't shared: the indices simply count up, 0 to 5 for two triangles. The
        // zero-filled arrays only have to match the corners in length.
        collider.Mesh = new SolidMesh(corners, new Vector3[corners.Length], new Vector2[corners.Length], [.. Enumerable.Range(0, corners.Length)]);
        return collider;
    }
}
