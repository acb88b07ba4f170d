/*
 * Dresses a figure made from the avatar prefab in items that are only tried on, and writes kept
 * items into the player's own record. PutOn and TakeOff only change the list of tried items and
 * raise a flag; the next OnFrame then rebuilds the figure once through Dress, however many changes
 * were made. Keep changes the player's record in memory, and Save afterwards reloads the player's
 * avatar from it and asks for it to be saved.
 */
using System.Linq;

namespace Veltrix.Store;

/// <summary>Dresses a copy of the player's figure. What is tried on is only in the copy's record; the player's own changes by what is kept.</summary>
public class AvatarWardrobe : Component, IAvatarWardrobe
{
    private readonly List<ItemData> mTried = [];
    private AvatarData.InstanceInfo? mCopy;
    private bool mIsChanged;

    public bool CanWear(ItemData item) => AvatarData.CanWear(item);

    public SceneObject? MakeFigure()
    {
        if (AvatarData.pInstance is not { } own || ResourceManager.LoadAssetFromResources(AvAvatar.GetAvatarPrefabName(), typeof(SceneObject)) is not SceneObject template)
        {
            return null;
        }
        SceneObject figure = Instantiate(template);
        figure.IsActive = true;
        foreach (Component? part in (ReadOnlySpan<Component?>)[figure.Get<AvatarController>(), figure.Get<AvatarProperties>(), figure.Get<AvatarSpellCast>()])
        {
            if (part != null)
            {
                part.Enabled = false;
            }
        }
        // Only the newest figure is dressed: a second call releases the earlier copy and forgets
        // what was tried on it.
        mCopy?.Release();
        mCopy = new AvatarData.InstanceInfo { mAvatar = figure, mInstance = Copy(own), mBundlesReady = true };
        mTried.Clear();
        if (AvatarData.pIsReady)
        {
            // What the player wears is there, so the copy is never seen without it.
            mCopy.UpdateAvatar();
        }
        Dress();
        return figure;
    }

    public void PutOn(SceneObject figure, ItemData item)
    {
        if (CanWear(item))
        {
            // Order matters, because Dress writes the items in turn, a later one over an earlier
            // one of the same part type.
            mTried.Add(item);
            mIsChanged = true;
        }
    }

    public void TakeOff(SceneObject figure)
    {
        mIsChanged |= mTried.Count > 0;
        mTried.Clear();
    }

    public void Keep(ItemData item)
    {
        if (AvatarData.pInstance is not { } record)
        {
            return;
        }
        Wear(record, item);
        // An outfit has been tried on, so all of it is there.
        item.GetGroupItems()?.ForEach(member => ItemData.Load(member, (_, part, _) =>
        {
            if (part is not null)
            {
                Wear(record, part);
            }
        }));
        // Dress starts from the player's record, so the rebuilt figure shows the kept item even
        // after TakeOff.
        mIsChanged = true;
    }

    public void Save()
    {
        AvatarData.InstanceInfo own = AvatarData.pInstanceInfo;
        if (own is { mInstance: { } record } && own.mAvatar != null)
        {
            own.RemovePart();
            AvatarData.Load(own, record);
        }
        AvatarData.SaveWhenReady();
    }

    protected override void OnFrame()
    {
        if (mIsChanged)
        {
            mIsChanged = false;
            Dress();
        }
    }

    protected override void OnDestroyed() => mCopy?.Release();

    /// <summary>Writes into a record that a figure wears an item.</summary>
    private static void Wear(AvatarData record, ItemData item)
    {
        if (!AvatarData.CanWear(item))
        {
            return;
        }
        string type = AvatarData.GetItemPartType(item);
        var editor = new AvatarData.InstanceInfo { mInstance = record, mBundlesReady = true };
        // What was worn below an outfit would come back in its place.
        editor.RemovePartData(AvatarDataPart.SAVED_DEFAULT_PREFIX + type);
        foreach ((int side, string model) in ((string[])[item.AssetName, item.Geometry2 ?? ""]).Index())
        {
            bool isRemoved = model.Equals(AvatarDataPart.REMOVED, StringComparison.OrdinalIgnoreCase);
            if (isRemoved || model.Split('/').Length == 3)
            {
                // A path of three segments loses its first, so "a/b/c" is stored as "b/c"; other
                // text, except the removed marker in any letter case, leaves that side as it was.
                // Side 0 comes from AssetName, side 1 from Geometry2.
                AvatarData.SetGeometry(editor, type, isRemoved ? AvatarDataPart.REMOVED : model[(model.IndexOf('/', StringComparison.Ordinal) + 1)..], side);
            }
        }
        var look = new CustomAvatarState();
        look.FromAvatarData(record, bVersionCheck: true);
        look.ApplyItem(item, type);
        look.ToAvatarData(editor);
        AvatarData.SetAttributes(editor, type, item.Attribute);
    }

    /// <summary>
    /// The part list and its geometry and texture lists are new, so that models and textures
    /// written to the copy do not reach the player's record. Offsets and Attributes are assigned as
    /// they are.
    /// </summary>
    private static AvatarData Copy(AvatarData record) => new()
    {
        GenderType = record.GenderType,
        Part = [.. (record.Part ?? []).Select(static part => new AvatarDataPart
        {
            PartType = part.PartType,
            Offsets = part.Offsets,
            Geometries = [.. part.Geometries ?? []],
            Textures = [.. part.Textures ?? []],
            Attributes = part.Attributes,
        })],
    };

    /// <summary>
    /// Rebuilds from a fresh copy of the player's record each time, so an item that was taken off
    /// needs no undoing.
    /// </summary>
    private void Dress()
    {
        if (mCopy is null || mCopy.mAvatar == null || AvatarData.pInstance is not { } own)
        {
            return;
        }
        AvatarData record = Copy(own);
        mTried.ForEach(item => Wear(record, item));
        mCopy.mInstance = record;
        mCopy.RemovePart();
        AvatarData.Load(mCopy, record);
    }
}
