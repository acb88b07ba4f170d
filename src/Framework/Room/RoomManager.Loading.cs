/*
 * Places the objects of a room, either from saved placements or from default objects. Each object
 * becomes a LoadRequest that travels as user data through the resource manager to
 * BundleLoadEventHandler, which creates the object and counts it in its Batch. Default objects are
 * first added to the inventory and saved, then loaded, and OnDefaultObjectsCreated repeats this
 * for the objects inside them, level by level. The steps run in callbacks, so the room may be gone
 * when one of them arrives.
 */
namespace Veltrix.Room;

// Objects are placed in batches: all saved objects are one batch. The room's default objects are another, followed by the default
// objects that these contain.
public partial class RoomManager
{
    protected virtual void LoadSavedObjects()
    {
        DeleteAllPreviousObjects();
        UserItemPosition[] saved = pSavedPlacements;
        // Parents are linked only after the whole batch, because a parent may finish loading later
        // than the object that stands on it.
        var batch = new Batch(saved.Length, _ =>
        {
            LinkParentForObjects();
            ApplyObjectsTexture();
            OnObjectsCreationDone();
        });
        // The parent is null here, since saved objects find theirs by ID in LinkParentForObjects.
        Array.ForEach(saved, placement => Load(new LoadRequest(batch, placement, IsDefault: false, null)));
    }

    /// <summary>Called when default objects have been placed. Next come the default objects that they contain, and finally the room is saved.</summary>
    protected virtual void OnDefaultObjectsCreated(List<SceneObject> created)
    {
        List<DefaultObjectData> next = [];
        foreach (SceneObject container in created)
        {
            if (container.TryGet(out RoomObject? roomObject))
            {
                // The container is remembered in the data, from where LoadDefaultObjects passes it
                // on as the parent for CreateObject.
                roomObject._DefaultObjectsData.ForEach(childData => childData.pParentObject = container);
                next.AddRange(roomObject._DefaultObjectsData);
            }
        }
        // A table with a lamp on it takes two rounds: the table's batch leads to a batch with the
        // lamp, and the lamp's batch finds nothing further and saves the room. The nesting must
        // therefore end somewhere.
        if (next.Count > 0)
        {
            AddDefaultObjects(next);
        }
        else if (!UserItemPositionList.Save(_Id, OnUserItemPositionEventHandler))
        {
            // Save has returned false, so the end is reported directly and not left to the handler
            // passed to it.
            OnObjectsCreationDone();
        }
    }

    protected virtual void BundleLoadEventHandler(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal() || this == null)
        {
            return;
        }
        (Batch batch, UserItemPosition placement, bool isDefault, SceneObject? parentObject) = (LoadRequest)inUserData!;
        // After a failed load the asset is null; the request still goes on to the count below.
        SceneObject? created = CreateObject(inObject as EngineObject, placement, isDefault, parentObject);
        if (created != null)
        {
            // Ties the bundle to the object that uses it. If the bundle was loaded but no object
            // came of it, nothing would hold it, so it is unloaded instead.
            BundleReference.Add(created, inURL);
        }
        else if (inEvent == ResourceLoadEvent.COMPLETE)
        {
            ResourceManager.Unload(inURL);
        }
        // Failures count too, otherwise the batch would never end. This comes last because it may
        // run the completion of the whole batch.
        batch.CountLoadedObject(created);
    }

    protected virtual void TextureLoadEventHandler(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ResourceLoadEvent.ERROR)
        {
            VlxDebug.LogError("Texture " + inURL + " failed to load.");
        }
        else if (inEvent == ResourceLoadEvent.COMPLETE && inUserData is SceneObject created && created != null)
        {
            BundleReference.Add(created, inURL);
            Utilities.SetObjectTexture(created, 0, inObject as Texture);
        }
    }

    private void AddDefaultObjects(List<DefaultObjectData> objects) => WhenInventoryIsReady(inventory =>
    {
        // The items must be in the saved inventory before anything is placed, because
        // LoadDefaultObjects looks each of them up there. If saving fails, nothing is placed.
        objects.ForEach(added => inventory.AddItem(added._ItemID));
        inventory.Save((success, _, _) =>
        {
            VlxDebug.Log("InventorySave:" + success);
            if (this == null)
            {
                return;
            }
            if (success)
            {
                LoadDefaultObjects(objects);
            }
            else
            {
                OnInventorySaveFailed?.Invoke();
            }
        });
    });

    private void LoadDefaultObjects(List<DefaultObjectData> objects) => WhenInventoryIsReady(inventory =>
    {
        var batch = new Batch(objects.Count, created =>
        {
            // This comes before saving, so that the server is also informed of the textures that were replaced.
            ApplyObjectsTexture();
            OnDefaultObjectsCreated(created);
        });
        foreach (DefaultObjectData objectData in objects)
        {
            // A marker overrides the stored position and rotation.
            if (objectData._Marker != null)
            {
                (objectData.pPosition, objectData.pRotation) = (objectData._Marker.LocalPosition, objectData._Marker.LocalEulerAngles);
            }
            Load(new LoadRequest(
                batch,
                new UserItemPosition(inventory.FindItem(objectData._ItemID)?.Item, objectData.pPosition, objectData.pRotation),
                IsDefault: true,
                objectData.pParentObject));
        }
    });

    private void Load(LoadRequest request)
    {
        if (request.Placement.Item is { } item)
        {
            ResourceManager.LoadAssetFromBundle(item.AssetName, BundleLoadEventHandler, null, inUserData: request);
        }
        else
        {
            // An item that wasn't found is counted at once. The batch knows its full size from the
            // start, so this can't end it early: of three objects with one missing, the count goes
            // from 3 to 2 and the other two finish it.
            request.Batch.CountLoadedObject(null);
        }
    }

    /// <summary>Waits for the inventory, which is loaded again after each time the room was saved.</summary>
    private void WhenInventoryIsReady(Action<CommonInventoryData> action)
    {
        // The action runs before this method returns if the inventory is ready, and in a later
        // frame otherwise, so callers put everything that depends on it inside the action.
        if (CommonInventoryData.pIsReady)
        {
            action(CommonInventoryData.pInstance);
            return;
        }
        CommonInventoryData.Init();
        StartRoutine(WaitForInventory());

        IEnumerator WaitForInventory()
        {
            yield return Wait.Until(static () => CommonInventoryData.pIsReady);
            action(CommonInventoryData.pInstance);
        }
    }

    private void LinkParentForObjects()
    {
        UserItemPosition[] saved = pSavedPlacements;
        foreach (UserItemPosition placement in saved)
        {
            // A placement with parent ID 7 goes under the object of the placement whose own ID is
            // 7. If that one is missing or has no object, the placement keeps its current parent.
            SceneObject? parent = placement.ParentID is null ? null : Array.Find(saved, other => other.UserItemPositionID == placement.ParentID)?.pObject;
            if (placement.pObject != null && parent != null)
            {
                placement.pObject.Transform.SetParent(parent.Transform);
            }
        }
    }

    /// <summary>An object to place, and the object on which it will stand.</summary>
    private sealed record LoadRequest(Batch Batch, UserItemPosition Placement, bool IsDefault, SceneObject? Parent);

    /// <summary>Objects that are loaded together. The batch ends when each of them has been placed or has failed to load.</summary>
    private sealed class Batch(int remainingCount, Action<List<SceneObject>> onCompleted)
    {
        private readonly List<SceneObject> created = [];

        /// <summary>
        /// Must be called exactly once for each object of the batch. Null stands for a failure,
        /// which lowers the count but is left out of the list given to the completion.
        /// </summary>
        public void CountLoadedObject(SceneObject? placed)
        {
            if (placed != null)
            {
                created.Add(placed);
            }
            if (--remainingCount == 0)
            {
                onCompleted(created);
            }
        }
    }
}
