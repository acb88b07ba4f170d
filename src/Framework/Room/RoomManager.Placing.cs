using System.Linq;

namespace Veltrix.Room;

public partial class RoomManager
{
    /// <summary>Textures that are not on their surfaces yet.</summary>
    private readonly List<(Texture Texture, RoomObject RoomObject)> mTextureDataList = [];

    /// <summary>Makes what an asset is: a thing of a template, or the paper of a surface of a texture.</summary>
    /// <param name="createDefaultObject">It is new in the room and is to be saved.</param>
    public virtual SceneObject? CreateObject(EngineObject? asset, UserItemPosition placement, bool createDefaultObject, SceneObject? parentObject)
    {
        if (asset == null)
        {
            return null;
        }
        if (asset is Texture texture)
        {
            return CreateTextureObject(texture, placement, createDefaultObject, parentObject);
        }
        if (asset is not SceneObject template)
        {
            VlxDebug.LogError($"Object creation of type {asset.GetType().Name} is not done.");
            return null;
        }
        SceneObject made = Instantiate(template);
        made.Name = template.Name;
        if (parentObject != null)
        {
            made.Transform.SetParent(parentObject.Transform);
        }
        made.Transform.LocalPosition = ToVector(placement.PositionX, placement.PositionY, placement.PositionZ);
        made.Transform.LocalEulerAngles = ToVector(placement.RotationX, placement.RotationY, placement.RotationZ);
        if (placement.Item?.Texture is [{ TextureName: var name }, ..])
        {
            ResourceManager.LoadAssetFromBundle(name, TextureLoadEventHandler, typeof(Texture), inUserData: made);
        }
        UserItemData entry = FindEntry(placement);
        if (made.TryGet(out RoomObject? roomObject))
        {
            roomObject.pUserItemData = entry;
        }
        Register(made, placement, entry, createDefaultObject, parentObject);
        if (createDefaultObject)
        {
            // Only here: for the server, what stands in a room is still the player's.
            CommonInventoryData.pInstance.RemoveItem(entry, 1);
        }
        return made;
    }

    public SceneObject CreateTextureObject(Texture texture, UserItemPosition placement, bool createDefaultObject, SceneObject? parentObject)
    {
        var made = new SceneObject(texture.Name, parentObject == null ? null : parentObject.Transform);
        RoomObject roomObject = made.Add<RoomObject>();
        roomObject.pUserItemData = FindEntry(placement);
        mTextureDataList.Add((texture, roomObject));
        Register(made, placement, roomObject.pUserItemData, createDefaultObject, parentObject);
        return made;
    }

    /// <summary>Papers surfaces: all their materials whose name has a part, which is written in small letters.</summary>
    public static void SetObjectTexture(Texture? texture, List<MeshRenderer>? renderers, string materialSubString)
    {
        if (texture == null)
        {
            return;
        }
        texture.Repeats = true;
        foreach (MeshRenderer renderer in renderers ?? [])
        {
            for (int i = 0; i < renderer.Materials.Count; i++)
            {
                if (renderer.Materials[i].Name.Contains(materialSubString, StringComparison.OrdinalIgnoreCase))
                {
                    renderer.OwnMaterial(i).Texture = texture;
                }
            }
        }
    }

    /// <summary>An entry for something that the inventory doesn't list.</summary>
    public static UserItemData CreateUserItemData(UserItemPosition? placement) => placement?.Item is not { } item ? new UserItemData()
        : new UserItemData { Item = item, UserInventoryID = placement.UserInventoryCommonID ?? CommonInventoryData.NO_ID, Quantity = 1, Uses = item.Uses };

    private static Vector3 ToVector(double? x, double? y, double? z) => new((float)(x ?? 0), (float)(y ?? 0), (float)(z ?? 0));

    private static UserItemData FindEntry(UserItemPosition placement)
    {
        CommonInventoryData? inventory = CommonInventoryData.pIsReady ? CommonInventoryData.pInstance : null;
        return (placement.UserInventoryCommonID is { } id ? inventory?.FindItemByUserInventoryID(id) : inventory?.FindItem(placement.Item!.ItemID)) ?? CreateUserItemData(placement);
    }

    private void Register(SceneObject made, UserItemPosition placement, UserItemData entry, bool isNew, SceneObject? parentObject)
    {
        placement.pObject = made;
        mObjects.Add(made);
        if (isNew)
        {
            UserItemPositionList.CreateObject(_Id, made, entry, parentObject);
        }
    }

    /// <summary>Puts textures onto the surfaces of the room in which they lie; what was there before goes out of the room.</summary>
    private void ApplyObjectsTexture()
    {
        foreach ((Texture texture, RoomObject paper) in mTextureDataList)
        {
            if (paper == null || !paper.Transform.Root.Owner.TryGet(out RoomObject? room))
            {
                continue;
            }
            foreach (CustomizableTextureObject surface in room._CustomizableTextureObjects.DistinctBy(static surface => surface._Category))
            {
                if (!paper.pUserItemData!.Item.HasCategory(surface._Category))
                {
                    continue;
                }
                SetObjectTexture(texture, surface._Renderers, surface._MaterialName);
                RoomObject? old = surface.pTextureRoomObject;
                surface.pTextureRoomObject = paper;
                if (old != null)
                {
                    RemoveRoomObject(old.Owner, destroy: true);
                }
            }
        }
        mTextureDataList.Clear();
    }
}
