namespace Veltrix.Room;

// Things are placed in batches: all that is saved is one, and the room's own things are another, followed by what these bring along.
public partial class RoomManager
{
    protected virtual void LoadSavedObjects()
    {
        DeleteAllPreviousObjects();
        UserItemPosition[] saved = Saved;
        var batch = new Batch(saved.Length, _ =>
        {
            LinkParentForObjects();
            ApplyObjectsTexture();
            OnObjectsCreationDone();
        });
        Array.ForEach(saved, placement => Load(new Order(batch, placement, IsDefault: false, null)));
    }

    /// <summary>The room's own things stand; what they bring along comes next, and at last all is saved.</summary>
    protected virtual void OnDefaultObjectsCreated(List<SceneObject> made)
    {
        List<DefaultObjectData> next = [];
        foreach (SceneObject bringer in made)
        {
            if (bringer.TryGet(out RoomObject? roomObject))
            {
                roomObject._DefaultObjectsData.ForEach(brought => brought.pParentObject = bringer);
                next.AddRange(roomObject._DefaultObjectsData);
            }
        }
        if (next.Count > 0)
        {
            AddDefaultObjects(next);
        }
        else if (!UserItemPositionList.Save(_Id, OnUserItemPositionEventHandler))
        {
            OnObjectsCreationDone();
        }
    }

    protected virtual void BundleLoadEventHandler(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal() || this == null)
        {
            return;
        }
        (Batch batch, UserItemPosition placement, bool isDefault, SceneObject? parentObject) = (Order)inUserData!;
        SceneObject? made = CreateObject(inObject as EngineObject, placement, isDefault, parentObject);
        if (made != null)
        {
            BundleUser.Add(made, inURL);
        }
        else if (inEvent == ResourceLoadEvent.COMPLETE)
        {
            ResourceManager.Unload(inURL);
        }
        batch.End(made);
    }

    protected virtual void TextureLoadEventHandler(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ResourceLoadEvent.ERROR)
        {
            VlxDebug.LogError("Texture " + inURL + " failed to load.");
        }
        else if (inEvent == ResourceLoadEvent.COMPLETE && inUserData is SceneObject made && made != null)
        {
            BundleUser.Add(made, inURL);
            Utilities.SetObjectTexture(made, 0, inObject as Texture);
        }
    }

    private void AddDefaultObjects(List<DefaultObjectData> objects) => WhenInventoryIsReady(inventory =>
    {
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
        var batch = new Batch(objects.Count, made =>
        {
            // Before the saving, which is to tell the server also what was papered over.
            ApplyObjectsTexture();
            OnDefaultObjectsCreated(made);
        });
        foreach (DefaultObjectData wanted in objects)
        {
            if (wanted._Marker != null)
            {
                (wanted.pPosition, wanted.pRotation) = (wanted._Marker.LocalPosition, wanted._Marker.LocalEulerAngles);
            }
            Load(new Order(batch, new UserItemPosition(inventory.FindItem(wanted._ItemID)?.Item, wanted.pPosition, wanted.pRotation), IsDefault: true, wanted.pParentObject));
        }
    });

    private void Load(Order order)
    {
        if (order.Placement.Item is { } item)
        {
            ResourceManager.LoadAssetFromBundle(item.AssetName, BundleLoadEventHandler, null, inUserData: order);
        }
        else
        {
            order.Batch.End(null);
        }
    }

    /// <summary>After each saving of the room, the inventory is loaded anew.</summary>
    private void WhenInventoryIsReady(Action<CommonInventoryData> then)
    {
        if (CommonInventoryData.pIsReady)
        {
            then(CommonInventoryData.pInstance);
            return;
        }
        CommonInventoryData.Init();
        StartRoutine(Await());

        IEnumerator Await()
        {
            yield return Wait.Until(static () => CommonInventoryData.pIsReady);
            then(CommonInventoryData.pInstance);
        }
    }

    private void LinkParentForObjects()
    {
        UserItemPosition[] saved = Saved;
        foreach (UserItemPosition placement in saved)
        {
            SceneObject? parent = placement.ParentID is null ? null : Array.Find(saved, other => other.UserItemPositionID == placement.ParentID)?.pObject;
            if (placement.pObject != null && parent != null)
            {
                placement.pObject.Transform.SetParent(parent.Transform);
            }
        }
    }

    /// <summary>Something that is to be placed, with what it will stand on.</summary>
    private sealed record Order(Batch Batch, UserItemPosition Placement, bool IsDefault, SceneObject? Parent);

    /// <summary>Things that are loaded together. The batch is done when each of them stands or has turned out not to be had.</summary>
    private sealed class Batch(int awaited, Action<List<SceneObject>> whenDone)
    {
        private readonly List<SceneObject> made = [];

        public void End(SceneObject? placed)
        {
            if (placed != null)
            {
                made.Add(placed);
            }
            if (--awaited == 0)
            {
                whenDone(made);
            }
        }
    }
}
