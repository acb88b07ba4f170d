namespace Veltrix.Pet;

/// <summary>An alternative look for a pet: materials, meshes and effects for each group of ages, near and far away (LOD).</summary>
public class PetSkin : Component
{
    public Material[] _Materials = [];
    public Material[] _LODMaterials = [];
    public Material[] _BabyMaterials = [];
    public Material[] _TitanMaterials = [];
    public Material[] _TitanLODMaterials = [];
    public ParticleData[] _Particles = [];
    public ParticleData[] _LODParticles = [];
    public ParticleData[] _BabyParticles = [];
    public ParticleData[] _TitanParticles = [];
    public ParticleData[] _TitanLODParticles = [];
    public SolidMesh? _Mesh;
    public SolidMesh? _BabyMesh;

    /// <summary>A renderer is changed if its name contains one of these texts.</summary>
    public string[] _RenderersToChange = [];
    public WeaponData _Weapon = new("");

    public bool IsRendererAllowedToChange(string inName) => Array.Exists(_RenderersToChange, part => inName.Contains(part, StringComparison.Ordinal));

    /// <summary>A particle effect on a bone.</summary>
    public class ParticleData
    {
        public SceneObject? _ParticleObject;
        public string _BoneName = "";
        public Vector3 _PositionOffset;

        /// <summary>In degrees.</summary>
        public Vector3 _RotationOffset;
    }

    public class WeaponData
    {
        public string name;

        public WeaponData()
            : this("")
        {
        }

        public WeaponData(string name) => this.name = name;
    }
}

/// <summary>Effects and materials of something that a pet wears.</summary>
public class SanctuaryPetAccessoryFX : Component
{
    public FXTransform[] _SpecialFX = [];
    public Material[] _Materials = [];
}
