namespace Veltrix.Graphics;

/// <summary>Scrolls the texture of one of its object's materials, without affecting other objects with the same material.</summary>
public class ScrollUV : VlxBehaviour
{
    public Material? _Material;

    /// <summary>How many times per second the texture scrolls past horizontally.</summary>
    public float _USpeed;

    public float _VSpeed;

    private Material? mMaterial;

    /// <summary>The object's own copy of the material; null if the object doesn't use it.</summary>
    public Material? pMaterial => mMaterial;

    protected override void OnStarted()
    {
        if (_Material != null && renderer is MeshRenderer mesh)
        {
            // Other code may have given the object its own copy before.
            int index = mesh.Materials.FindIndex(material => material == _Material || material.Name == _Material.Name + "(Clone)");
            mMaterial = index < 0 ? null : mesh.OwnMaterial(index);
        }
    }

    protected override void OnFrame()
    {
        if (mMaterial != null)
        {
            Vector2 offset = mMaterial.Offset + (new Vector2(_USpeed, _VSpeed) * Runtime.Current.Time.Delta);
            mMaterial.Offset = new Vector2(Wrap(offset.X), Wrap(offset.Y));
        }
    }

    private static float Wrap(float share) => share is > 1f or < -1f ? share - MathF.Truncate(share) : share;
}
