namespace Veltrix.Avatars;

// Puts single parts on figures, and takes them off.
public partial class AvatarData
{
    private static readonly List<RestoreRsAssetLoader> mBundleLoaderList = [];

    /// <summary>Takes a part off a figure; the avatar data keeps it.</summary>
    public static void RemoveCurrentPart(InstanceInfo instanceInfo, string pname, int idx = 0) => Remove(instanceInfo.FindPartObject(pname, idx));

    public static void RestoreCurrentPart(string inType)
    {
        if (IsInitialized())
        {
            RestoreCurrentPart(pInstanceInfo, inType);
        }
    }

    /// <summary>Puts on a part from the avatar data, or the default one if it is missing there.</summary>
    public static void RestoreCurrentPart(InstanceInfo instanceInfo, string inType)
    {
        if (HasFigure(instanceInfo) && (instanceInfo.FindPart(inType) ?? Array.Find(pDefault.Part!, part => part.IsType(inType))) is { } part)
        {
            instanceInfo.UpdateAvatarPart(part, GetSkin(instanceInfo.mAvatar!));
        }
    }

    public static void RestoreCurrentPartCheckBundle(string inType)
    {
        if (IsInitialized())
        {
            RestoreCurrentPartCheckBundle(pInstanceInfo, inType);
        }
    }

    /// <summary>Puts on a part from the avatar data, after loading the assets that it needs.</summary>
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

    /// <summary>Replaces the legs by the tail, if the avatar data has one, or puts the legs back.</summary>
    public static void UseTail(InstanceInfo instanceInfo, bool t)
    {
        if (PartHasGeo(instanceInfo, pPartSettings.AVATAR_PART_TAIL) && instanceInfo._CurrentTail != t)
        {
            RestoreCurrentPart(instanceInfo, t ? pPartSettings.AVATAR_PART_TAIL : pPartSettings.AVATAR_PART_LEGS);
        }
    }

    /// <summary>Shows or hides the object in the figure's right hand, if the avatar data has one.</summary>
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

    /// <summary>Resets the scale of all parts.</summary>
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
                SceneObject? partObject = instanceInfo.FindPartObject(part.PartType ?? "", i);
                if (partObject != null)
                {
                    partObject.Transform.LocalScale = Vector3.One;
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
        loader.mInstanceInfo.KeepLoaded(loader);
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

    /// <summary>Returns the skin that all parts of a figure share, or null if there is none.</summary>
    private static Texture? GetSkin(SceneObject figure) =>
        figure.TryGet(out AvatarProperties? properties) && properties._DefaultSkin != null ? properties._DefaultSkin : null;

    /// <summary>Detaches and destroys a part. If it stayed attached, it would still be found until the end of the frame.</summary>
    private static void Remove(SceneObject? part)
    {
        if (part != null)
        {
            part.Transform.SetParent(null);
            Destroy(part);
        }
    }

    /// <summary>Loads the assets of one part.</summary>
    private sealed class RestoreRsAssetLoader(InstanceInfo instance, string type) : AssetLoader
    {
        public InstanceInfo mInstanceInfo { get; } = instance;

        public string mInType { get; } = type;
    }

    public partial class InstanceInfo
    {
        /// <summary>Takes off accessories that are missing in the avatar data, or have no model there.</summary>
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
