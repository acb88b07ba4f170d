/*
 * Paints the colours and textures of the look onto a figure's materials. UpdateShaders finds the
 * material of each part and hands it to Paint, which sets the colour at once and each texture
 * either at once, if its bundle is loaded, or later in OnTextureLoaded. Paths loaded that way are
 * collected in mLoadedTextures, which serves both to unload them in RemoveAllTextureProperty and
 * to tell late callbacks whether they are still wanted. UpdateShaders leaves mIsDirty as it is.
 */
namespace Veltrix.Avatars;

// Applies the look to a figure.
public partial class CustomAvatarState
{
    /// <summary>Paths of the textures that were loaded for this look.</summary>
    private readonly List<string> mLoadedTextures = [];

    /// <summary>Applies colours and textures to the parts of a figure.</summary>
    public void UpdateShaders(SceneObject avatar)
    {
        AvatarSettings.AvatarPartSettings types = AvatarData.pPartSettings;
        AvatarSettings.CustomAvatarSettings settings = pCustomAvatarSettings;
        Color skin = mColors[settings.SKINCOLOR_INDEX];

        Material? hair = FindMaterial(avatar, types.AVATAR_PART_HAIR);
        // Missing hair is only logged: Paint returns on a null material, and the other parts are
        // still painted.
        if (hair == null)
        {
            VlxDebug.LogError("*** UpdateShaders Fail ***");
        }
        Paint(hair, types.AVATAR_PART_HAIR, mColors[settings.HAIRCOLOR_INDEX], [settings.DETAIL, settings.MASK, settings.HIGHLIGHT]);

        Material? head = FindMaterial(avatar, types.AVATAR_PART_HEAD);
        if (head != null)
        {
            head.GetOrAddValue(settings.EYE_COLOR).Color = mColors[settings.EYECOLOR_INDEX];
            head.GetOrAddValue(settings.WAR_COLOR).Color = mColors[settings.WARPAINTCOLOR_INDEX];
            Paint(head, types.AVATAR_PART_HEAD, skin, [settings.DETAIL, settings.DETAILEYES, settings.EYEMASK, settings.DECAL1, settings.DECAL2]);
            // Both planes are tried, and PaintEyelid does nothing for one that the figure lacks.
            PaintEyelid(avatar, AvatarData.pGeneralSettings.BLINK_PLANE_MALE, skin);
            PaintEyelid(avatar, AvatarData.pGeneralSettings.BLINK_PLANE_FEMALE, skin);
        }

        foreach (string part in (ReadOnlySpan<string>)[
            types.AVATAR_PART_TOP, types.AVATAR_PART_LEGS, types.AVATAR_PART_FOOT_LEFT, types.AVATAR_PART_FOOT_RIGHT, types.AVATAR_PART_HAND_LEFT,
            types.AVATAR_PART_HAND_RIGHT, types.AVATAR_PART_SHOULDERPAD_LEFT, types.AVATAR_PART_SHOULDERPAD_RIGHT, types.AVATAR_PART_WRISTBAND_LEFT,
            types.AVATAR_PART_WRISTBAND_RIGHT, types.AVATAR_PART_HAT, types.AVATAR_PART_FACEMASK])
        {
            Paint(FindMaterial(avatar, part), part, skin, [settings.DETAIL]);
        }
    }

    /// <summary>Unloads the textures that were loaded for this look only.</summary>
    public void RemoveAllTextureProperty()
    {
        // A path is listed once for each load that was started, so duplicates are unloaded as
        // often as they were loaded.
        mLoadedTextures.ForEach(static path => ResourceManager.Unload(path));
        // Clearing the list also makes OnTextureLoaded ignore loads that are still running.
        mLoadedTextures.Clear();
    }

    /// <summary>Returns an asset of a bundle that is already loaded, or null. It is valid only while another user keeps the bundle loaded.</summary>
    internal static EngineObject? FindLoadedAsset(string path, Type type)
    {
        if (ResourceManager.GetCurrentLoadEvent(ResourceManager.BundleOf(path)) != ResourceLoadEvent.COMPLETE)
        {
            return null;
        }
        EngineObject? asset = ResourceManager.LoadAssetFromBundle(path, type);
        // Gives back the load made just above, so the caller has nothing to unload and adds
        // nothing to mLoadedTextures.
        ResourceManager.Unload(path);
        return asset;
    }

    private static Material? FindMaterial(SceneObject avatar, string partName)
    {
        SceneObject? part = AvatarData.GetPartObject(avatar.Transform, partName, 0);
        MeshRenderer? renderer = part == null ? null : AvatarData.FindRenderer(part.Transform);
        return renderer != null && renderer.Materials.Count > 0 ? renderer.OwnMaterial(0) : null;
    }

    private static void PaintEyelid(SceneObject avatar, string name, Color skin)
    {
        Transform? eyelid = Utilities.FindChildTransform(avatar, name, inactive: true);
        MeshRenderer? renderer = eyelid == null ? null : eyelid.Owner.Get<MeshRenderer>();
        // Prefers SKIN_COLOR and falls back to SHADER_PROP_COLOR. The result is null if there is
        // no renderer or material, so a property that was found also proves that the renderer
        // exists.
        string? property = renderer == null || renderer.Materials.Count == 0
            ? null
            : Array.Find([pCustomAvatarSettings.SKIN_COLOR, AvatarData.pShaderSettings.SHADER_PROP_COLOR], renderer.Materials[0].Supports);
        if (property is not null)
        {
            renderer!.OwnMaterial(0).GetOrAddValue(property).Color = skin;
        }
    }

    /// <summary>Sets the colour and textures of a part. Textures that have to be loaded follow later.</summary>
    private void Paint(Material? material, string part, Color color, ReadOnlySpan<string> properties)
    {
        if (material == null)
        {
            return;
        }
        material.GetOrAddValue(pCustomAvatarSettings.SKIN_COLOR).Color = color;
        foreach (string property in properties)
        {
            string path = GetData(part, property);
            // A path needs at least three segments: "Data/Hats/Red" gives "Hats/Red", while
            // "Hats/Red" or a missing entry gives null and counts as no texture.
            if (ToAssetName(path) is not { } name || !AvatarDataPart.IsResourceValid(name))
            {
                // Only a key that is present without a valid texture clears the slot; a key that
                // the look doesn't have leaves the material's texture alone.
                if (mTextures.ContainsKey(part + property) && !IsFaceTexture(part, property))
                {
                    SetTexture(material, property, null);
                }
            }
            else if (FindLoadedAsset(path, typeof(Texture)) is Texture texture)
            {
                SetTexture(material, property, texture);
            }
            else
            {
                // Must precede the load, because OnTextureLoaded drops a path that is not in the
                // list.
                mLoadedTextures.Add(path);
                ResourceManager.LoadAssetFromBundle(path, OnTextureLoaded, typeof(Texture));
            }

            // Captures the path and property of this turn of the loop, so each load is compared
            // with the choice it was started for.
            void OnTextureLoaded(string url, ResourceLoadEvent loadEvent, float progress, object? loaded, object? userData)
            {
                // The texture is ignored if another one was chosen meanwhile, or if another look has replaced this one.
                if (loadEvent == ResourceLoadEvent.COMPLETE && material != null && GetData(part, property) == path && mLoadedTextures.Contains(path))
                {
                    SetTexture(material, property, (Texture)loaded!);
                }
            }
        }
    }

    /// <summary>Whether a texture is part of the face. It is never removed, because the figure would have no face.</summary>
    private static bool IsFaceTexture(string part, string property) =>
        part == AvatarData.pPartSettings.AVATAR_PART_HEAD && property != pCustomAvatarSettings.DECAL1 && property != pCustomAvatarSettings.DECAL2;

    private static void SetTexture(Material material, string property, Texture? texture)
    {
        // Null is allowed here and empties the slot.
        if (texture != null)
        {
            texture.Repeats = false;
        }
        // Takes the property itself if the material supports it, otherwise SHADER_PROP_PART; with
        // neither, the material stays unchanged.
        string? propertyName = Array.Find([property, AvatarData.pShaderSettings.SHADER_PROP_PART], material.Supports);
        if (propertyName is not null)
        {
            material.GetOrAddValue(propertyName).Texture = texture;
        }
    }
}
