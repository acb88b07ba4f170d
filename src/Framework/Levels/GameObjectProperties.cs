namespace Veltrix.LevelEditor;

/// <summary>An object in a level layout: its prefab and its transform.</summary>
public class GameObjectProperties
{
    public string Name = "";
    public Vector3 Position;
    public Vector3 Scale;
    public Quaternion Rotation;
    public string BundleLocation = "";

    public GameObjectProperties()
    {
    }

    /// <summary>Copies the name and transform of an object in the scene.</summary>
    public GameObjectProperties(SceneObject placed)
    {
        Name = placed.Name;
        Position = placed.Transform.Position;
        Scale = placed.Transform.LocalScale;
        Rotation = placed.Transform.Rotation;
    }
}
