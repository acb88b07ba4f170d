namespace Engine.Tests.Physics;

/// <summary>A running game in which shapes are put up.</summary>
internal sealed class World : IDisposable
{
    public World() => EngineLog.Written += entry => Log.Add(entry.Text);

    public Runtime Game { get; } = new(new RuntimeOptions());

    public List<string> Log { get; } = [];

    public void Dispose() => Game.Dispose();

    public static T Place<T>(string name, Vector3 at = default, Vector3 turn = default) where T : Component
    {
        T made = new SceneObject(name).Add<T>();
        made.Transform.Position = at;
        made.Transform.EulerAngles = turn;
        return made;
    }

    public static BoxCollider Box(string name, Vector3 at, Vector3 size, Vector3 turn = default)
    {
        BoxCollider box = Place<BoxCollider>(name, at, turn);
        box.Size = size;
        return box;
    }

    /// <summary>Triangles from three corners each.</summary>
    public static MeshCollider Triangles(string name, params Vector3[] corners)
    {
        MeshCollider collider = Place<MeshCollider>(name);
        collider.Mesh = new SolidMesh(corners, new Vector3[corners.Length], new Vector2[corners.Length], [.. Enumerable.Range(0, corners.Length)]);
        return collider;
    }
}
