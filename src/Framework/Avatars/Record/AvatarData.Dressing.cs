namespace Veltrix.Avatars;

// How single parts come on figures, and off.
public partial class AvatarData
{
    private static readonly List<RestoreRsAssetLoader> mBundleLoaderList = [];

    /// <summary>Takes a part off a figure; the record keeps it.</summary>
    public static void RemoveCurrentPart(InstanceInfo instanceInfo, string pname, int idx = 0) => Remove(instanceInfo.FindPartObject(pname, idx));

    public static void RestoreCurrentPart(string inType)
    {
        if (IsInitialized())
        {
            RestoreCurrentPart(pInstanceInfo, inType);
        }
    }

    /// <summary>Puts on a part as the record has it, else as everybody begins.</summary>
    public static void RestoreCurrentPart(InstanceInfo instanceInfo, string inType)
    {
        if (HasFigure(instanceInfo) && (instanceInfo.FindPart(inType) ?? Array.Find(pDefault.Part!, part => part.IsType(inType))) is { } part)
        {
            instanceInfo.UpdateAvatarPart(part, SkinOf(instanceInfo.mAvatar!));
        }
    }

    public static void RestoreCurrentPartCheckBundle(string inType)
    {
        if (IsInitialized())
        {
            RestoreCurrentPartCheckBundle(pInstanceInfo, inType);
        }
    }

    /// <summary>Puts on a part as the record has it, once what it needs is there.</summary>
    public static void RestoreCurrentPartCheckBundle(InstanceInfo instanceInfo, string inType)
    {
        if (!HasFigure(instanceInfo) || instanceInfo.FindPart(inType) is not { } part)
        {
            return;
        }
        List<string> names = [];
        part.AddBundles(names);
        if (names.Count == 0)
        {
            RestoreCurrentPart(instanceInfo, inType);
            return;
        }
        var loader = new RestoreRsAssetLoader(instanceInfo, inType);
        mBundleLoaderList.Add(loader);
        loader.Load([.. names], DATA_LOCATION, RestoreBundleLoadEventHandler, dontDestroy: true);
    }

    public static void UseTail(bool t) => UseTail(pInstanceInfo, t);

    /// <summary>Puts a tail, if the record has one, in the place of the legs, or the legs back.</summary>
    public static void UseTail(InstanceInfo instanceInfo, bool t)
    {
        if (PartHasGeo(instanceInfo, pPartSettings.AVATAR_PART_TAIL) && instanceInfo._CurrentTail != t)
        {
            RestoreCurrentPart(instanceInfo, t ? pPartSettings.AVATAR_PART_TAIL : pPartSettings.AVATAR_PART_LEGS);
        }
    }

    /// <summary>Takes what the record has for the right hand into it, or puts it away.</summary>
    public static void UseHandPropRight(InstanceInfo instanceInfo, bool restore)
    {
        string hand = pPartSettings.AVATAR_PART_HAND_PROP_RIGHT;
        if (!PartHasGeo(instanceInfo, hand))
        {
            return;
        }
        if (restore)
        {
            RestoreCurrentPart(instanceInfo, hand);
        }
        else
        {
            RemoveCurrentPart(instanceInfo, hand);
        }
    }

    public static void RemovePartScale() => RemovePartScale(pInstanceInfo);

    /// <summary>Gives all parts their own size again.</summary>
    public static void RemovePartScale(InstanceInfo instanceInfo)
    {
        if (!HasFigure(instanceInfo))
        {
            return;
        }
        foreach (AvatarDataPart part in instanceInfo.mInstance!.Part ?? [])
        {
            for (int i = 0; i < part.Geometries?.Length; i++)
            {
                SceneObject? worn = instanceInfo.FindPartObject(part.PartType ?? "", i);
                if (worn != null)
                {
                    worn.Transform.LocalScale = Vector3.One;
                }
            }
        }
    }

    private static void RestoreBundleLoadEventHandler(AssetLoader? inLoader, ResourceLoadEvent inEvent, float inProgress, object? userData)
    {
        if (!inEvent.IsFinal() || inLoader is not RestoreRsAssetLoader loader || !mBundleLoaderList.Remove(loader))
        {
            return;
        }
        if (loader.mInstanceInfo.mAvatar == null)
        {
            loader.Unload(DATA_LOCATION);
            return;
        }
        loader.mInstanceInfo.Keep(loader);
        RestoreCurrentPart(loader.mInstanceInfo, loader.mInType);
        if (CustomAvatarState.mCurrentInstance is { } look)
        {
            look.mIsDirty = true;
        }
        if (loader.mInstanceInfo == pInstanceInfo)
        {
            SetDontDestroyOnBundles(true);
        }
    }

    private static bool IsInitialized()
    {
        if (!pInitialized)
        {
            VlxDebug.LogError("ERROR: Avatar data not initialized, can not restore current avatar part!!");
        }
        return pInitialized;
    }

    private static bool HasFigure(InstanceInfo instance)
    {
        if (instance.mInstance is null)
        {
            VlxDebug.LogError("ERROR: Avatar data instance is null, can not restore current avatar part!!");
        }
        else if (instance.mAvatar == null)
        {
            VlxDebug.LogError("ERROR: Avatar object instance is null, can not restore current avatar part!!");
        }
        return instance.mInstance is not null && instance.mAvatar != null;
    }

    /// <summary>The skin that all parts of a figure have in common; none without one.</summary>
    private static Texture? SkinOf(SceneObject figure) => figure.TryGet(out AvatarProperties? properties) && properties._DefaultSkin != null ? properties._DefaultSkin : null;

    /// <summary>Nothing finds the part from now on, though it only goes at the frame's end.</summary>
    private static void Remove(SceneObject? part)
    {
        if (part != null)
        {
            part.Transform.SetParent(null);
            Destroy(part);
        }
    }

    /// <summary>Fetches what one part needs.</summary>
    private sealed class RestoreRsAssetLoader(InstanceInfo instance, string type) : AssetLoader
    {
        public InstanceInfo mInstanceInfo { get; } = instance;

        public string mInType { get; } = type;
    }

    public partial class InstanceInfo
    {
        /// <summary>Takes off what the record doesn't have or has no model for, of all that can be taken off.</summary>
        public void RemovePart()
        {
            AvatarSettings.AvatarPartSettings types = pPartSettings;
            foreach (string type in (ReadOnlySpan<string>)[
                types.AVATAR_PART_HAT, types.AVATAR_PART_SHOULDERPAD, types.AVATAR_PART_FACEMASK, types.AVATAR_PART_HAND_PROP_RIGHT, types.AVATAR_PART_BACK])
            {
                if (!PartHasGeo(this, type))
                {
                    RemoveSides(type);
                }
            }
        }

        internal SceneObject? FindPartObject(string type, int index) => mAvatar == null ? null : GetPartObject(mAvatar.Transform, type, index);

        private void RemoveSides(string type)
        {
            RemoveCurrentPart(this, type, 0);
            RemoveCurrentPart(this, type, 1);
        }
    }
}
