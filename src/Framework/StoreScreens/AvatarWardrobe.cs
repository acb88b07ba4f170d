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
        SceneObject? figure = AvatarData.pInstance is null ? null : AvAvatar.MakeFigure("Model");
        if (figure == null)
        {
            return null;
        }
        figure.IsActive = true;
        AvAvatar.HoldStill(figure);
        mCopy?.Release();
        mCopy = new AvatarData.InstanceInfo { mAvatar = figure, mInstance = Copy(AvatarData.pInstance!), mBundlesReady = true };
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
        var part = new AvatarPartChanger { _PrtTypeName = type };
        part.ApplyGeometry(editor, item.AssetName, item);
        var look = new CustomAvatarState();
        look.FromAvatarData(record, bVersionCheck: true);
        look.ApplyItem(item, type);
        look.ToAvatarData(editor);
        part.ApplyAttributes(editor, item);
    }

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
