namespace Veltrix.Pet;

/// <summary>Other looks for a pet.</summary>
public class PetSkin : Component
{
    public Material[] _Materials = [];
    public Material[] _LODMaterials = [];
    public Material[] _BabyMaterials = [];
    public Material[] _TitanMaterials = [];
    public Material[] _TitanLODMaterials = [];
    public SolidMesh? _Mesh;
    public SolidMesh? _BabyMesh;
    public string[] _RenderersToChange = [];

    public bool IsRendererAllowedToChange(string inName) => Array.Exists(_RenderersToChange, part => inName.Contains(part, StringComparison.Ordinal));
}

/// <summary>Loads something that a pet wears.</summary>
public class SanctuaryPetAccData(RaisedPetAccessory adata, Action<SanctuaryPetAccData>? action)
{
    public RaisedPetAccessory mAccData { get; } = adata;

    public SceneObject? mObj { get; }

    public Texture? mTex { get; }

    public void LoadResource() => action?.Invoke(this);
}
