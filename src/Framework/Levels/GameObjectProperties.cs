namespace Veltrix.LevelEditor;

/// <summary>An object of a level: its template and where it stands.</summary>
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

    /// <summary>Takes the placement of an object of the scene.</summary>
    public GameObjectProperties(SceneObject placed)
    {
        Name = placed.Name;
        Position = placed.Transform.Position;
        Scale = placed.Transform.LocalScale;
        Rotation = placed.Transform.Rotation;
    }
}
