namespace Brindlemoor.SceneObjects;

/// <summary>Tells whether the work with which an object begins is done.</summary>
public class ObjectStatus : VlxBehaviour
{
    public bool pIsReady { get; set; }
}
