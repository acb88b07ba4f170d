/*
 * Turns loaded assets into objects of the room. CreateObject copies a template and positions it,
 * or hands a texture to CreateTextureObject, which makes an object that only stands for it. Both
 * end in Register, which links the object to its placement and records a new one in
 * UserItemPositionList for the next save. Textures wait in mTextureDataList until
 * ApplyObjectsTexture runs; by then they must hang below the room's model, because the room is
 * found through the root of their hierarchy.
 */
using System.Linq;

namespace Veltrix.Room;

public partial class RoomManager
{
    /// <summary>Textures that have not been applied to their surfaces yet.</summary>
    private readonly List<(Texture Texture, RoomObject RoomObject)> mTextureDataList = [];

    /// <summary>Creates the object for a loaded asset: an object from a template, or one that stands for the texture of a surface.</summary>
    /// <param name="createDefaultObject">Whether the object is new in the room and has to be saved.</param>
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
        SceneObject newObject = Instantiate(template);
        newObject.Name = template.Name;
        if (parentObject != null)
        {
            newObject.Transform.SetParent(parentObject.Transform);
        }
        // Local values, counted from the parent that was set above; without a parent they are
        // positions in the scene.
        newObject.Transform.LocalPosition = ToVector(placement.PositionX, placement.PositionY, placement.PositionZ);
        newObject.Transform.LocalEulerAngles = ToVector(placement.RotationX, placement.RotationY, placement.RotationZ);
        // Matches only if the item has at least one texture, and takes the first. The new object
        // travels along as user data, so that the handler can tell which object the texture is
        // for.
        if (placement.Item?.Texture is [{ TextureName: var name }, ..])
        {
            ResourceManager.LoadAssetFromBundle(name, TextureLoadEventHandler, typeof(Texture), inUserData: newObject);
        }
        UserItemData entry = FindEntry(placement);
        // The component is optional: an object without it is still registered with the same entry.
        if (newObject.TryGet(out RoomObject? roomObject))
        {
            roomObject.pUserItemData = entry;
        }
        Register(newObject, placement, entry, createDefaultObject, parentObject);
        if (createDefaultObject)
        {
            // Only removed locally: on the server, the items in a room stay in the player's inventory.
            CommonInventoryData.pInstance.RemoveItem(entry, 1);
        }
        return newObject;
    }

    /// <summary>
    /// The object gets no position. Its inventory entry matters, because the categories of that
    /// item decide later which surfaces get the texture.
    /// </summary>
    public SceneObject CreateTextureObject(Texture texture, UserItemPosition placement, bool createDefaultObject, SceneObject? parentObject)
    {
        var newObject = new SceneObject(texture.Name, parentObject == null ? null : parentObject.Transform);
        RoomObject roomObject = newObject.Add<RoomObject>();
        roomObject.pUserItemData = FindEntry(placement);
        mTextureDataList.Add((texture, roomObject));
        Register(newObject, placement, roomObject.pUserItemData, createDefaultObject, parentObject);
        return newObject;
    }

    /// <summary>Applies a texture to all materials whose names contain a text, ignoring case.</summary>
    public static void SetObjectTexture(Texture? texture, List<MeshRenderer>? renderers, string materialSubString)
    {
        if (texture == null)
        {
            return;
        }
        // Set on the texture itself, so it holds wherever this texture is used.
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

    /// <summary>Creates an entry for an item that isn't in the inventory.</summary>
    public static UserItemData CreateUserItemData(UserItemPosition? placement) => placement?.Item is not { } item ? new UserItemData()
        : new UserItemData { Item = item, UserInventoryID = placement.UserInventoryCommonID ?? CommonInventoryData.NO_ID, Quantity = 1, Uses = item.Uses };

    /// <summary>
    /// A missing coordinate counts as 0: (1.5, null, -2) becomes (1.5, 0, -2).
    /// </summary>
    private static Vector3 ToVector(double? x, double? y, double? z) => new((float)(x ?? 0), (float)(y ?? 0), (float)(z ?? 0));

    /// <summary>
    /// Never returns null: if the inventory isn't ready or has no match, a new entry is built from
    /// the placement. Without an inventory ID the search goes by item, so the placement must then
    /// have its Item.
    /// </summary>
    private static UserItemData FindEntry(UserItemPosition placement)
    {
        CommonInventoryData? inventory = CommonInventoryData.pIsReady ? CommonInventoryData.pInstance : null;
        return (placement.UserInventoryCommonID is { } id ? inventory?.FindItemByUserInventoryID(id) : inventory?.FindItem(placement.Item!.ItemID))
            ?? CreateUserItemData(placement);
    }

    private void Register(SceneObject newObject, UserItemPosition placement, UserItemData entry, bool isNew, SceneObject? parentObject)
    {
        // GetList returns a new array with the same elements, so for a placement from there this
        // marks the stored item itself. Finding a stored item by its scene object depends on this
        // link.
        placement.pObject = newObject;
        mObjects.Add(newObject);
        // Saved placements are already on the server; recording them here would create them a
        // second time.
        if (isNew)
        {
            UserItemPositionList.CreateObject(_Id, newObject, entry, parentObject);
        }
    }

    /// <summary>Applies textures to the surfaces of their room, and removes the previous ones from the room.</summary>
    private void ApplyObjectsTexture()
    {
        foreach ((Texture texture, RoomObject textureObject) in mTextureDataList)
        {
            // Skips objects that have been destroyed in the meantime. A texture object without a
            // parent is its own root and has no surfaces, so nothing happens for it either.
            if (textureObject == null || !textureObject.Transform.Root.Owner.TryGet(out RoomObject? room))
            {
                continue;
            }
            // One surface per category, the first in the list: of surfaces with the categories 3,
            // 3 and 5, the second is passed over.
            foreach (CustomizableTextureObject surface in room._CustomizableTextureObjects.DistinctBy(static surface => surface._Category))
            {
                if (!textureObject.pUserItemData!.Item.HasCategory(surface._Category))
                {
                    continue;
                }
                SetObjectTexture(texture, surface._Renderers, surface._MaterialName);
                // Read before it is overwritten. If two queued textures fit the same surface, the
                // later one wins, and the object of the earlier one is removed here.
                RoomObject? old = surface.pTextureRoomObject;
                surface.pTextureRoomObject = textureObject;
                if (old != null)
                {
                    RemoveRoomObject(old.Owner, destroy: true);
                }
            }
        }
        // Skipped textures are dropped too, and not tried again.
        mTextureDataList.Clear();
    }
}
