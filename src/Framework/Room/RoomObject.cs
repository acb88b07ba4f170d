using Veltrix.Scenery;

namespace Veltrix.Room;

/// <summary>An object that can stand in a room, or the model of the room itself.</summary>
public class RoomObject : VlxBehaviour
{
    /// <summary>Objects that are placed together with this one on the first visit to a room.</summary>
    public List<DefaultObjectData> _DefaultObjectsData = [];

    /// <summary>Walls, floors and other surfaces whose textures can be changed.</summary>
    public List<CustomizableTextureObject> _CustomizableTextureObjects = [];

    /// <summary>The object's entry in the inventory.</summary>
    public UserItemData? pUserItemData { get; set; }

    protected override void OnStarted()
    {
        base.OnStarted();
        foreach (CustomizableTextureObject surface in _CustomizableTextureObjects)
        {
            surface._Renderers.ForEach(renderer => surface.pObjectClickables.Add(renderer.Get<ObjectClickable>()));
        }
    }
}

/// <summary>A surface that accepts the textures of one category.</summary>
public class CustomizableTextureObject
{
    public int _Category;

    public List<MeshRenderer> _Renderers = [];

    /// <summary>The clickable component of each renderer, or null.</summary>
    public List<ObjectClickable?> pObjectClickables { get; } = [];

    /// <summary>Part of the names of the materials that get the texture, ignoring case.</summary>
    public string _MaterialName = "";

    /// <summary>The object that stands for the current texture.</summary>
    public RoomObject? pTextureRoomObject { get; set; }
}

/// <summary>An object that is in a room from the beginning.</summary>
public class DefaultObjectData
{
    public int _ItemID;

    /// <summary>Marks the position of the object within the model that contains it.</summary>
    public Transform? _Marker;

    /// <summary>Position relative to its parent; used if there is no marker.</summary>
    [Authored(Name = "_Position")]
    public Vector3 pPosition { get; set; }

    /// <summary>In degrees.</summary>
    [Authored(Name = "_Rotation")]
    public Vector3 pRotation { get; set; }

    /// <summary>The object on which it stands.</summary>
    public SceneObject? pParentObject { get; set; }
}
