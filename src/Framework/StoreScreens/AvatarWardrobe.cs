using System.Linq;

namespace Veltrix.Store;

/// <summary>Dresses a copy of the avatar. Items that are tried on change only the copy's data; bought items change the player's.</summary>
public class AvatarWardrobe : Component, IAvatarWardrobe
{
    private readonly List<ItemData> mTriedItems = [];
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
        AvAvatar.MakeDisplayOnly(figure);
        mCopy?.Release();
        mCopy = new AvatarData.InstanceInfo { mAvatar = figure, mInstance = Copy(AvatarData.pInstance!), mBundlesReady = true };
        mTriedItems.Clear();
        if (AvatarData.pIsReady)
        {
            // The player's own clothes are loaded already, so the copy is never shown without them.
            mCopy.UpdateAvatar();
        }
        Dress();
        return figure;
    }

    public void PutOn(SceneObject figure, ItemData item)
    {
        if (CanWear(item))
        {
            mTriedItems.Add(item);
            mIsChanged = true;
        }
    }

    public void TakeOff(SceneObject figure)
    {
        mIsChanged |= mTriedItems.Count > 0;
        mTriedItems.Clear();
    }

    public void AddBoughtItem(ItemData item)
    {
        if (AvatarData.pInstance is not { } avatarData)
        {
            return;
        }
        ApplyItem(avatarData, item);
        // The outfit was tried on before, so the definitions of its parts are cached and the callbacks are called at once.
        item.GetGroupItems()?.ForEach(member => ItemData.Load(member, (_, part, _) =>
        {
            if (part is not null)
            {
                ApplyItem(avatarData, part);
            }
        }));
        mIsChanged = true;
    }

    public void Save()
    {
        AvatarData.InstanceInfo own = AvatarData.pInstanceInfo;
        if (own is { mInstance: { } avatarData } && own.mAvatar != null)
        {
            own.RemovePart();
            AvatarData.Load(own, avatarData);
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

    /// <summary>Changes avatar data so that an item is worn.</summary>
    private static void ApplyItem(AvatarData avatarData, ItemData item)
    {
        if (!AvatarData.CanWear(item))
        {
            return;
        }
        string type = AvatarData.GetItemPartType(item);
        var editor = new AvatarData.InstanceInfo { mInstance = avatarData, mBundlesReady = true };
        // Otherwise the part that was saved when an outfit was put on would later replace this one.
        editor.RemovePartData(AvatarDataPart.SAVED_DEFAULT_PREFIX + type);
        var part = new AvatarPartChanger { _PrtTypeName = type };
        part.ApplyGeometry(editor, item.AssetName, item);
        var avatarState = new CustomAvatarState();
        avatarState.FromAvatarData(avatarData, bVersionCheck: true);
        avatarState.ApplyItem(item, type);
        avatarState.ToAvatarData(editor);
        part.ApplyAttributes(editor, item);
    }

    private static AvatarData Copy(AvatarData avatarData) => new()
    {
        GenderType = avatarData.GenderType,
        Part = [.. (avatarData.Part ?? []).Select(static part => new AvatarDataPart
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
        AvatarData avatarData = Copy(own);
        mTriedItems.ForEach(item => ApplyItem(avatarData, item));
        mCopy.mInstance = avatarData;
        mCopy.RemovePart();
        AvatarData.Load(mCopy, avatarData);
    }
}
