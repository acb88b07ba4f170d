namespace Veltrix.Pet;

/// <summary>A small pet that follows the player's avatar, and does a trick when it is tapped. It has no meters.</summary>
public partial class PsPet : PetBase
{
    private const string IDLE_ANIM = "NavStand";

    public string _Type = "";

    // Paths of the model and the texture: folder, bundle and asset.
    public string _PfName = "";
    public string _TexName = "";

    public Texture? _SkinTexture;

    private const string BODY_NAME = "MainRoot";
    private const float BODY_HEIGHT = 0.6f;

    private PetDataPet? mData;
    private Transform? mBody;

    public void SetData(PetDataPet? petData) => mData = petData;

    public string GetPetType() => _Type;

    /// <summary>Saves it as the pet that follows the user, also in later sessions.</summary>
    public void SaveAsCurrent()
    {
        mData ??= new PetDataPet();
        (mData.Geometry, mData.Texture, mData.Type, mData.Name) = (_PfName, _TexName, _Type, _Name);
        PetData.SaveCurrent(mData);
    }

    /// <summary>Saves that no pet follows the user any more.</summary>
    public void SetNoCurrentPet()
    {
        mData = null;
        PetData.SaveCurrent(null);
    }

    /// <summary>Stores the texture of the model as the skin texture, if none is set.</summary>
    public void LoadData()
    {
        if (_SkinTexture == null)
        {
            _SkinTexture = Utilities.GetObjectTexture(gameObject, 0);
        }
    }

    public override void ChangeTexture(Texture texture) => Utilities.SetObjectTexture(gameObject, 0, texture);

    protected override void OnStarted()
    {
        base.OnStarted();
        if (_IdleAnimName.Length == 0)
        {
            _IdleAnimName = IDLE_ANIM;
        }
        mBody = transform.Find(BODY_NAME);
        Initialize(Camera.Main, 0);
        if (_WalkSpeed == 1f)
        {
            (_WalkSpeed, _RunSpeed) = (5f, 10f);
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        SinkIntoWater(mBody, BODY_HEIGHT);
    }
}
