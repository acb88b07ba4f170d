namespace Engine;

/// <summary>Shows a mesh that bends with bones. The mesh names its bones; the renderer finds them below an object.</summary>
public sealed class SkinRenderer : MeshRenderer
{
    /// <summary>The object below which the bones lie; none: the renderer's own parent.</summary>
    [Authored]
    public Transform? Bones { get; set; }
}
