/*
 * Changes how scene objects look and move: shaders and textures of their materials, visibility,
 * animation clips, and removal of components. Materials are read through Materials but changed
 * through OwnMaterial. The texture methods check renderer and index with HasMaterial and do
 * nothing, or return null, where the material is missing. The two shader methods by index check
 * only the renderer, so their index must exist.
 */
namespace Veltrix.Util;

// These methods search an object and its active descendants, depth first. SetObjectSelfLit and HideObject change all renderers that
// they find, the others only one.
public static partial class Utilities
{
    private const string SELF_LIT = "Self-Illumin/Diffuse";
    private const string LIT = "Diffuse";

    /// <summary>
    /// Switching off sets the plain lit shader on every material slot; the shader used before is
    /// not remembered.
    /// </summary>
    public static void SetObjectSelfLit(SceneObject obj, bool t)
    {
        foreach (MeshRenderer renderer in obj.GetAllBelow<MeshRenderer>())
        {
            for (int i = 0; i < renderer.Materials.Count; i++)
            {
                renderer.OwnMaterial(i).Shader = t ? SELF_LIT : LIT;
            }
        }
    }

    /// <summary>
    /// Returns the first material whose name contains the text, in exact case. The result is -1 if
    /// there is no renderer or no match, so check it before passing it on as an index.
    /// </summary>
    public static int FindMaterialIdx(SceneObject obj, string matName)
    {
        MeshRenderer? renderer = obj.GetBelow<MeshRenderer>();
        return renderer == null ? -1 : renderer.Materials.FindIndex(material => material.Name.Contains(matName, StringComparison.Ordinal));
    }

    public static string? GetMaterialShader(SceneObject obj, int idx)
    {
        MeshRenderer? renderer = obj.GetBelow<MeshRenderer>();
        if (renderer != null)
        {
            return renderer.Materials[idx].Shader;
        }
        // Reached when no mesh renderer was found, not when a material lacks a shader.
        EngineLog.Error("Missing Shader on material " + idx);
        return null;
    }

    public static void SetMaterialShader(SceneObject obj, int idx, string shaderName)
    {
        MeshRenderer? renderer = obj.GetBelow<MeshRenderer>();
        if (renderer != null)
        {
            renderer.OwnMaterial(idx).Shader = shaderName;
        }
    }

    /// <summary>
    /// Null can mean no renderer, an index past the last material, or a material without a texture.
    /// </summary>
    public static Texture? GetObjectTexture(SceneObject obj, int idx) => GetTexture(obj.GetBelow<MeshRenderer>(), idx);

    public static void SetObjectTexture(SceneObject obj, int idx, Texture? t) => SetTexture(obj.GetBelow<MeshRenderer>(), idx, t);

    /// <summary>
    /// The position of the string selects the overload: after the index it names a shader property,
    /// before the index it names a part.
    /// </summary>
    public static void SetObjectTexture(SceneObject obj, int idx, string propertyName, Texture? t)
    {
        MeshRenderer? renderer = obj.GetBelow<MeshRenderer>();
        // The order matters: HasMaterial must confirm the renderer and index before the material
        // is asked whether it supports the property.
        if (propertyName.Length > 0 && HasMaterial(renderer, idx) && renderer.Materials[idx].Supports(propertyName))
        {
            renderer.OwnMaterial(idx).GetOrAddValue(propertyName).Texture = t;
        }
    }

    /// <summary>Changes the texture of a named part. Returns the previous one, so that it can be restored.</summary>
    public static Texture? SetObjectTexture(SceneObject obj, string partName, int idx, Texture? t)
    {
        // Takes the first renderer with exactly this name, which need not be the one that the
        // other overloads use.
        MeshRenderer? part = Array.Find(obj.GetAllBelow<MeshRenderer>(), renderer => renderer.Name == partName);
        if (part == null)
        {
            EngineLog.Error($"{partName} not found in object {obj.Name} for setting texture {(t == null ? "" : t.Name)}");
            return null;
        }
        // Read before the write, or the texture to restore would be lost. Null is also returned if
        // the part had no texture.
        Texture? previous = GetTexture(part, idx);
        SetTexture(part, idx, t);
        return previous;
    }

    /// <summary>
    /// The sprite covers the whole texture: one of 64 by 32 pixels gets the rectangle 0, 0, 64, 32.
    /// </summary>
    public static Sprite? ToSprite(Texture? texture, Vector2 pivot)
    {
        if (texture != null)
        {
            return new Sprite(texture, new Rect(0f, 0f, texture.Width, texture.Height), texture.Name) { Pivot = pivot };
        }
        VlxDebug.LogError("Cannot convert Texture to sprite: ");
        return null;
    }

    /// <summary>
    /// Here true hides, whereas in SetObjectVisibility true shows. Passing false enables every
    /// renderer found, including those that were disabled before hiding.
    /// </summary>
    public static void HideObject(SceneObject obj, bool t) => Array.ForEach(obj.GetAllBelow<WorldRenderer>(), renderer => renderer.Enabled = !t);

    public static void SetObjectVisibility(SceneObject obj, bool t)
    {
        WorldRenderer? renderer = obj.GetBelow<WorldRenderer>();
        if (renderer != null)
        {
            renderer.Enabled = t;
        }
    }

    public static void AddAnimationClipsFromBundle(SceneObject? inGO, AssetBundle? inAnimBundle)
    {
        if (inGO == null || inAnimBundle == null)
        {
            EngineLog.Error("!!!!!!!!  Utilities::AddAnimation ==> No valid params are passed  ");
            return;
        }
        // The player must be on the object itself; children are not searched.
        ClipPlayer? player = inGO.Get<ClipPlayer>();
        if (player == null)
        {
            EngineLog.Info("  Utilities::AddAnimation ==> no animation Component attached to : " + inGO.Name);
            return;
        }
        foreach (string name in inAnimBundle.AssetNames)
        {
            MotionClip? clip = inAnimBundle.Load<MotionClip>(name);
            if (clip != null)
            {
                // The clip is registered under its asset name in the bundle, so it must be
                // addressed by that name. Assets that do not load as a clip are skipped.
                player.Add(clip, name);
            }
        }
    }

    public static void RemoveAllAnimationClips(ClipPlayer? inAnim)
    {
        if (inAnim != null)
        {
            // Loops over a copy, because removing clips while enumerating the player's own states
            // would disturb the loop.
            new List<PlayedClip>(inAnim.States).ForEach(state => inAnim.Remove(state.Name));
        }
    }

    /// <summary>Destroys all components of a type on an object and below it, and optionally the object itself.</summary>
    public static void DestroyObjectOfType(SceneObject inGameObj, Type inType, bool inDestroyObjToo)
    {
        VlxDebug.Log(" @@@@@@@@@ Try cleanup of type : " + inType.FullName);
        // Inactive objects are included here. All components are fetched and then filtered, since
        // the type is known only at run time; derived types match too.
        foreach (Component component in inGameObj.GetAllBelow<Component>(includeInactive: true))
        {
            if (inType.IsInstanceOfType(component))
            {
                VlxDebug.Log(" ======== removing : " + component.Name);
                Destroy(component);
            }
        }
        if (inDestroyObjToo)
        {
            Destroy(inGameObj);
        }
    }

    /// <summary>
    /// Tests only the upper bound, so idx must be 0 or more. The attribute tells the compiler that
    /// the renderer is not null after a true result.
    /// </summary>
    private static bool HasMaterial([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] MeshRenderer? renderer, int idx) =>
        renderer != null && idx < renderer.Materials.Count;

    private static Texture? GetTexture(MeshRenderer? renderer, int idx) => HasMaterial(renderer, idx) ? renderer.Materials[idx].Texture : null;

    private static void SetTexture(MeshRenderer? renderer, int idx, Texture? texture)
    {
        if (HasMaterial(renderer, idx))
        {
            renderer.OwnMaterial(idx).Texture = texture;
        }
    }
}
