/*
 * Finds the renderer and material of a part, and reads or changes its skin texture and colours.
 * The skin and rank methods ask GetMaterialIndex for an index, do nothing on -1, and otherwise
 * reach the material through property names from pShaderSettings. ApplyColorToObject needs no
 * index, because it visits each material below the object. Writers ask Supports first and call
 * OwnMaterial only when there is a value to set.
 */
namespace Veltrix.Avatars;

/// <summary>What a material of a part is for.</summary>
public enum AvatarMatType
{
    EYES = 0,
    MOUTH = 1,
    SKIN = 2,
    /// <summary>
    /// RANK and MAIN are found only among several materials; for a single one GetMaterialIndex
    /// returns -1.
    /// </summary>
    RANK = 3,
    MAIN = 4,
}

// Materials and colours of parts.
public partial class AvatarData
{
    /// <summary>Returns the renderer of a part: the one on its object, or the nearest one below it.</summary>
    public static MeshRenderer? FindRenderer(Transform? inRoot)
    {
        if (inRoot == null)
        {
            VlxDebug.LogError("Input object is null");
            return null;
        }
        MeshRenderer? ownRenderer = GetRenderer(inRoot);
        return ownRenderer != null ? ownRenderer : FindRendererInChildren(inRoot);
    }

    /// <summary>
    /// Returns the index of the material for a purpose, or -1, and the name of its texture property. If a part has several materials,
    /// their names tell what they are for.
    /// </summary>
    public static int GetMaterialIndex(MeshRenderer? meshRenderer, AvatarMatType t, out string texName)
    {
        AvatarSettings.ShaderSettings names = pShaderSettings;
        // Callers get this name with -1 and for renderers with several materials; only eyes, mouth
        // and skin on a single material replace it.
        texName = names.SHADER_PROP_PART;
        if (meshRenderer == null)
        {
            return -1;
        }
        // A single material is accepted whatever its name: SKIN gives index 0 and
        // SHADER_PROP_NON_GLOBAL_SKIN. RANK gives -1, so such a part takes no rank colour.
        if (meshRenderer.Materials.Count == 1)
        {
            (int index, texName) = t switch
            {
                AvatarMatType.EYES => (0, names.SHADER_PROP_EYES),
                AvatarMatType.MOUTH => (0, names.SHADER_PROP_MOUTH),
                AvatarMatType.SKIN => (0, names.SHADER_PROP_NON_GLOBAL_SKIN),
                _ => (-1, texName),
            };
            return index;
        }
        if (t == AvatarMatType.MOUTH)
        {
            EngineLog.Error("mouth????");
        }
        // EYES and MOUTH share the skin material here. Case matters, and the first name that
        // contains the text wins; if none does, the result is -1.
        string materialName = t switch
        {
            AvatarMatType.RANK => "ranktex",
            AvatarMatType.MAIN => "maintex",
            _ => "skintex",
        };
        return meshRenderer.Materials.FindIndex(material => material.Name.Contains(materialName, StringComparison.Ordinal));
    }

    /// <summary>Sets the rank colour on everything that a figure wears, where there is a material for it.</summary>
    public static void ApplyAvatarRankStyle(SceneObject inAvatar, Color rColor) =>
        Array.ForEach(inAvatar.GetAllBelow<MeshRenderer>(includeInactive: true), renderer => SetRankColor(renderer, rColor));

    /// <summary>Sets the colour of all materials of an object.</summary>
    public static void ApplyColorToObject(SceneObject inInstance, Color color)
    {
        string name = pShaderSettings.SHADER_PROP_COLOR;
        foreach (MeshRenderer renderer in inInstance.GetAllBelow<MeshRenderer>(includeInactive: true))
        {
            for (int i = 0; i < renderer.Materials.Count; i++)
            {
                if (renderer.Materials[i].Supports(name))
                {
                    renderer.OwnMaterial(i).GetOrAddValue(name).Color = color;
                }
            }
        }
    }

    /// <summary>
    /// Checks the direct children first, then searches the whole subtree of one child after
    /// another. A renderer three levels down under the first child therefore wins over one two
    /// levels down under the second.
    /// </summary>
    private static MeshRenderer? FindRendererInChildren(Transform root)
    {
        foreach (Transform child in root)
        {
            MeshRenderer? childRenderer = GetRenderer(child);
            if (childRenderer != null)
            {
                return childRenderer;
            }
        }
        foreach (Transform child in root)
        {
            MeshRenderer? descendantRenderer = FindRendererInChildren(child);
            if (descendantRenderer != null)
            {
                return descendantRenderer;
            }
        }
        return null;
    }

    /// <summary>
    /// A SkinRenderer is preferred when the object has both kinds.
    /// </summary>
    private static MeshRenderer? GetRenderer(Transform part)
    {
        SkinRenderer? skin = part.Owner.Get<SkinRenderer>();
        return skin != null ? skin : part.Owner.Get<MeshRenderer>();
    }

    /// <summary>
    /// A null renderer yields index -1, so the index check must come before the renderer is used. A
    /// null skin leaves the material as it is.
    /// </summary>
    private static void SetSkin(MeshRenderer? renderer, Texture? skin)
    {
        int index = GetMaterialIndex(renderer, AvatarMatType.SKIN, out string name);
        if (skin != null && index >= 0 && renderer!.Materials[index].Supports(name))
        {
            renderer.OwnMaterial(index).GetOrAddValue(name).Texture = skin;
        }
    }

    /// <summary>
    /// Returns null if there is no rank material or it lacks the property. Has is asked first, so
    /// that reading does not add a value.
    /// </summary>
    private static Color? GetRankColor(MeshRenderer? renderer)
    {
        int index = GetMaterialIndex(renderer, AvatarMatType.RANK, out _);
        return index >= 0 && renderer!.Materials[index] is var material && material.Has(pShaderSettings.SHADER_PROP_RANK_COLOR)
            ? material.GetOrAddValue(pShaderSettings.SHADER_PROP_RANK_COLOR).Color
            : null;
    }

    /// <summary>
    /// A null colour changes nothing, so the result of GetRankColor can be passed on unchecked.
    /// </summary>
    private static void SetRankColor(MeshRenderer? renderer, Color? color)
    {
        int index = GetMaterialIndex(renderer, AvatarMatType.RANK, out _);
        if (color is { } rank && index >= 0 && renderer!.Materials[index].Supports(pShaderSettings.SHADER_PROP_RANK_COLOR))
        {
            renderer.OwnMaterial(index).GetOrAddValue(pShaderSettings.SHADER_PROP_RANK_COLOR).Color = rank;
        }
    }
}
