using Veltrix.Scenery;

namespace Veltrix.Room;

/// <summary>Sits on a thing that can stand in a room, and on the model of the room itself.</summary>
public class RoomObject : VlxBehaviour
{
    /// <summary>What comes along when the thing is part of a room's first furnishing.</summary>
    public List<DefaultObjectData> _DefaultObjectsData = [];

    /// <summary>Its walls, floors and whatever else can be papered.</summary>
    public List<CustomizableTextureObject> _CustomizableTextureObjects = [];

    /// <summary>The entry of the inventory that the thing is.</summary>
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

/// <summary>A surface that takes the textures of a category.</summary>
public class CustomizableTextureObject
{
    public int _Category;

    public List<MeshRenderer> _Renderers = [];

    /// <summary>What can be clicked of each renderer, or none.</summary>
    public List<ObjectClickable?> pObjectClickables { get; } = [];

    /// <summary>A part of the names of the materials that take the texture, whatever their case.</summary>
    public string _MaterialName = "";

    /// <summary>What the surface is papered with.</summary>
    public RoomObject? pTextureRoomObject { get; set; }
}

/// <summary>A thing that a room has from the beginning.</summary>
public class DefaultObjectData
{
    public int _ItemID;

    /// <summary>Shows where the thing stands within the model that brings it.</summary>
    public Transform? _Marker;

    /// <summary>Where it stands when there is no marker, within its parent.</summary>
    [Authored(Name = "_Position")]
    public Vector3 pPosition { get; set; }

    /// <summary>In degrees.</summary>
    [Authored(Name = "_Rotation")]
    public Vector3 pRotation { get; set; }

    /// <summary>What it stands on.</summary>
    public SceneObject? pParentObject { get; set; }
}
