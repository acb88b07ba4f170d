/*
 * Puts a splash on the player's figure by swapping the shaders of its body parts for ones that can
 * show the splash texture. OnFrame applies it once a player object exists and pUpdateEffect is
 * false; UpdateAvatarWithEffect then goes through the parts and sets that flag, so nothing more
 * happens until SetEffect clears it. UpdateSplash changes one part, using the pair of shaders that
 * GetShaderSwapInfo looks up or remembers. Calling UpdateAvatarWithEffect with false puts the
 * remembered shaders back.
 */
namespace Veltrix.Avatars;

/// <summary>Shows a splash on the player's figure. The component is kept across scenes; a new one replaces the previous one.</summary>
public class AvatarSplashEffect : Component
{
    /// <summary>Texture of the splash.</summary>
    public Texture? _SplashEffect;

    public List<ShaderSwapForEffect> _ShadersSwapList = [];

    /// <summary>
    /// Keyed by part name. It keeps the shader that a part had before the swap, which the swapped
    /// material can no longer tell.
    /// </summary>
    private readonly Dictionary<string, ShaderSwapInfo> mPartShaderSwapInfo = [];

    public static AvatarSplashEffect? pInstance { get; private set; }

    /// <summary>Whether the figure already shows the splash.</summary>
    public bool pUpdateEffect { get; set; }

    /// <summary>Shows the splash again, for example on new clothes.</summary>
    public void SetEffect() => pUpdateEffect = false;

    public void UpdateAvatarWithEffect(bool inAddEffect, Transform inAvatarTransform)
    {
        if (AvAvatar.pObject == null)
        {
            return;
        }
        AvatarSettings.AvatarPartSettings types = AvatarData.pPartSettings;
        foreach (string part in (ReadOnlySpan<string>)[
            types.AVATAR_PART_HAIR, types.AVATAR_PART_HEAD, types.AVATAR_PART_TOP, types.AVATAR_PART_LEGS, types.AVATAR_PART_FOOT_LEFT,
            types.AVATAR_PART_FOOT_RIGHT, types.AVATAR_PART_HAND_LEFT, types.AVATAR_PART_HAND_RIGHT, types.AVATAR_PART_SHOULDERPAD_LEFT,
            types.AVATAR_PART_SHOULDERPAD_RIGHT, types.AVATAR_PART_WRISTBAND_LEFT, types.AVATAR_PART_WRISTBAND_RIGHT, types.AVATAR_PART_HAT,
            types.AVATAR_PART_FACEMASK, types.AVATAR_PART_BACK])
        {
            SceneObject? partObject = AvatarData.GetPartObject(inAvatarTransform, part, 0);
            if (partObject != null)
            {
                UpdateSplash(partObject.Transform, inAddEffect, part, part == types.AVATAR_PART_BACK);
            }
        }
        // Set after a removal too, or OnFrame would put the splash back in the next frame.
        pUpdateEffect = true;
    }

    protected override void OnCreated()
    {
        if (pInstance != null)
        {
            Destroy(pInstance.Owner);
        }
        pInstance = this;
        Transform.SetParent(null);
        Runtime.Current.Scenes.KeepOnSceneChange(Owner);
    }

    protected override void OnFrame()
    {
        if (!pUpdateEffect && AvAvatar.pObject != null)
        {
            UpdateAvatarWithEffect(true, AvAvatar.pObject.Transform);
        }
    }

    protected override void OnDestroyed()
    {
        // If a new instance has replaced this one, pInstance already refers to the new one and
        // must stay.
        if (ReferenceEquals(pInstance, this))
        {
            pInstance = null;
        }
    }

    private void UpdateSplash(Transform go, bool addeffect, string partInfo, bool isDecal2)
    {
        MeshRenderer? renderer = AvatarData.FindRenderer(go);
        if (renderer == null || renderer.Materials.Count == 0 || GetShaderSwapInfo(renderer.Materials[0], partInfo) is not { } swap)
        {
            return;
        }
        Material material = renderer.OwnMaterial(0);
        material.Shader = addeffect ? swap.mSwapped : swap.mNormal;
        if (addeffect)
        {
            material.GetOrAddValue(isDecal2 ? "_DecalTex2" : "_DecalTex").Texture = _SplashEffect;
        }
    }

    /// <summary>Returns a part's shaders without and with the splash, or null if the part can't show it.</summary>
    private ShaderSwapInfo? GetShaderSwapInfo(Material mat, string partInfo)
    {
        // This word marks a material that is already swapped. A part that went from "Cloth" to
        // "ClothSplash", for example, gets its stored pair here and can return to "Cloth".
        if (mat.Shader.Contains("Splash", StringComparison.Ordinal))
        {
            return mPartShaderSwapInfo.GetValueOrDefault(partInfo);
        }
        return _ShadersSwapList.Find(swap => swap._Normal.Contains(mat.Shader)) is { } found
            ? mPartShaderSwapInfo[partInfo] = new ShaderSwapInfo(mat.Shader, found._SplashEffect)
            : null;
    }

    private sealed record ShaderSwapInfo(string mNormal, string mSwapped);
}

/// <summary>A shader with the splash, and the shaders that it replaces.</summary>
public class ShaderSwapForEffect
{
    public List<string> _Normal = [];
    /// <summary>
    /// Must contain "Splash", by which GetShaderSwapInfo recognizes a swapped material.
    /// </summary>
    public string _SplashEffect = "";
}
