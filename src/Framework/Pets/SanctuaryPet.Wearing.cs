namespace Veltrix.Pet;

// What it wears. The record tells it, or a shop that tries something on it.
public partial class SanctuaryPet
{
    private const string SADDLE = "Saddle", LOD = "LOD";

    private readonly Dictionary<RaisedPetAccType, EngineObject> mAccObjects = [];
    private readonly List<SanctuaryPetAccData> mAccLoaders = [];

    /// <summary>What a skin has changed, as it was.</summary>
    private readonly List<(SkinRenderer Part, List<Material> Materials, SolidMesh? Mesh)> mUnskinned = [];

    private Texture? mOriginalTexture;
    private Texture? mOriginalBumpMapTexture;
    private string mSkinApplied = "";

    /// <summary>All that it wears has arrived, or won't come.</summary>
    public bool pIsDressed => mAccLoaders.TrueForAll(static loader => loader.pIsEnded);

    public void UpdateAccessories(bool noHat)
    {
        if (pData is not null)
        {
            UpdateAccessories(pData, noHat);
        }
    }

    /// <summary>Loads what a record says that it wears.</summary>
    public void UpdateAccessories(RaisedPetData data, bool noHat)
    {
        SanctuaryPetAccData[] old = [.. mAccLoaders];
        mAccLoaders.Clear();
        foreach (SanctuaryPetAccData loader in old)
        {
            if (loader.mObj != null)
            {
                Destroy(loader.mObj);
            }
        }
        foreach (RaisedPetAccessory accessory in data.Accessories ?? [])
        {
            if (!noHat || accessory.Type != nameof(RaisedPetAccType.Hat))
            {
                mAccLoaders.Add(new SanctuaryPetAccData(accessory, OnAccReady));
            }
        }
        // Those without anything to load are ready at once.
        foreach (SanctuaryPetAccData loader in mAccLoaders.ToArray())
        {
            loader.LoadResource();
        }
        if (data.GetAccessory(RaisedPetAccType.Materials) is null)
        {
            UpdateMaterials(null);
        }
        if (data.GetAccessory(RaisedPetAccType.Saddle) is null)
        {
            SetAccessory(RaisedPetAccType.Saddle, null, null);
        }
    }

    /// <summary>Puts something on it, or takes it off. Patterns are not shown on phones.</summary>
    public virtual void SetAccessory(RaisedPetAccType type, SceneObject? obj, Texture? newTexture)
    {
        switch (type)
        {
            case RaisedPetAccType.Hat:
                WearHat(obj);
                break;
            case RaisedPetAccType.Texture:
                WearTexture(newTexture);
                break;
            case RaisedPetAccType.BumpMap:
                WearBumpMap(newTexture);
                break;
            case RaisedPetAccType.Saddle:
                WearSaddle(obj, newTexture);
                break;
            case RaisedPetAccType.Materials:
                Replace(type, obj);
                UpdateMaterials(obj);
                break;
        }
    }

    public SceneObject? GetAccessoryObject(RaisedPetAccType type) => mAccObjects.GetValueOrDefault(type) as SceneObject is var worn && worn != null ? worn : null;

    public Texture? GetAccessoryTexture(RaisedPetAccType type) => mAccObjects.GetValueOrDefault(type) as Texture;

    public bool HasAccessory(RaisedPetAccType type) => pTypeInfo?.HasAccessory(type) ?? false;

    public int FindAccCatID(RaisedPetAccType type) => pTypeInfo is { } kind && pData is { } data ? kind.FindAccCatID(data, type) : 0;

    /// <summary>Gives it the looks of a skin, or takes them away.</summary>
    public void UpdateMaterials(SceneObject? materialsObject)
    {
        PetSkin? skin = materialsObject == null ? null : materialsObject.Get<PetSkin>();
        string name = skin == null ? "" : skin.Name;
        if (name == mSkinApplied || (materialsObject != null && skin == null))
        {
            return;
        }
        ResetSkinData();
        if (skin != null)
        {
            SetSkinData(skin);
        }
        UpdateShaders();
    }

    private void SetSkinData(PetSkin skin)
    {
        RaisedPetStage stage = pData?.pStage ?? RaisedPetStage.NONE;
        (Material[] near, Material[] far) = stage switch
        {
            RaisedPetStage.TITAN => (skin._TitanMaterials, skin._TitanLODMaterials),
            RaisedPetStage.BABY => (skin._BabyMaterials, skin._BabyMaterials),
            _ => (skin._Materials, skin._LODMaterials),
        };
        SolidMesh? mesh = stage == RaisedPetStage.BABY ? skin._BabyMesh : skin._Mesh;
        foreach (SkinRenderer part in mRenderers)
        {
            if (!skin.IsRendererAllowedToChange(part.Name))
            {
                continue;
            }
            mUnskinned.Add((part, part.Materials, part.Mesh));
            if (near.Length > 0)
            {
                part.Materials = [.. part.Name.Contains(LOD, StringComparison.Ordinal) && far.Length > 0 ? far : near];
            }
            if (mesh != null)
            {
                part.Mesh = mesh;
            }
        }
        mSkinApplied = skin.Name;
    }

    private void ResetSkinData()
    {
        foreach ((SkinRenderer part, List<Material> materials, SolidMesh? mesh) in mUnskinned)
        {
            (part.Materials, part.Mesh) = (materials, mesh);
        }
        mUnskinned.Clear();
        mSkinApplied = "";
    }

    private void OnAccReady(SanctuaryPetAccData loader)
    {
        if (this != null && mAccLoaders.Contains(loader))
        {
            SetAccessory(RaisedPetData.GetAccessoryType(loader.mAccData.Type), loader.mObj, loader.mTex);
            if (pIsCurrent && pUiPetMeter is UiPetMeter corner && corner != null)
            {
                // Its portrait shows it as it is, and is taken when nothing more is to come.
                corner.RefreshAll();
            }
        }
        else if (loader.mObj != null)
        {
            Destroy(loader.mObj);
        }
    }

    private void Replace(RaisedPetAccType type, SceneObject? obj)
    {
        SceneObject? old = GetAccessoryObject(type);
        if (old != null && old != obj)
        {
            Destroy(old);
        }
        if (obj == null)
        {
            mAccObjects.Remove(type);
        }
        else
        {
            mAccObjects[type] = obj;
        }
    }

    private void WearHat(SceneObject? hat)
    {
        SceneObject? old = GetAccessoryObject(RaisedPetAccType.Hat);
        if (old != null && old != hat)
        {
            // Who has made it may put it on again.
            old.Transform.SetParent(null);
            old.IsActive = false;
        }
        mAccObjects.Remove(RaisedPetAccType.Hat);
        Transform? head = FindBoneTransform(GetHeadBoneName());
        if (hat != null && head != null)
        {
            mAccObjects[RaisedPetAccType.Hat] = hat;
            AttachObject(head, hat.Transform, Vector3.Zero, Vector3.One);
            hat.IsActive = true;
        }
    }

    private void WearTexture(Texture? texture)
    {
        MeshRenderer? part = GetBelow<MeshRenderer>();
        if (pData is not { } data || part == null || (texture == null && !mAccObjects.ContainsKey(RaisedPetAccType.Texture)))
        {
            return;
        }
        if (texture != null)
        {
            if (mOriginalTexture == null)
            {
                mOriginalTexture = data.pTexture == null ? TextureOf(part, pTypeInfo?.FindMaterialIndex(data) ?? 0) : data.pTexture;
            }
            mAccObjects[RaisedPetAccType.Texture] = texture;
            (data.pTexture, data.pTextureBMP) = (texture, null);
            SetSkinTexture(part, texture);
            return;
        }
        mAccObjects.Remove(RaisedPetAccType.Texture);
        (data.pTexture, data.pTextureBMP) = (null, null);
        InitTextureFromData();
        if (mOriginalTexture != null)
        {
            SetSkinTexture(part, mOriginalTexture);
        }
    }

    private static Texture? TextureOf(MeshRenderer part, int index)
    {
        Material? material = index >= 0 && index < part.Materials.Count ? part.Materials[index] : null;
        return material == null ? null : material.Has(SKIN) ? material.Value(SKIN).Texture : material.Texture;
    }

    private void WearBumpMap(Texture? texture)
    {
        MeshRenderer? part = GetBelow<MeshRenderer>();
        Texture? shown = texture == null ? mOriginalBumpMapTexture : texture;
        if (texture == null)
        {
            mAccObjects.Remove(RaisedPetAccType.BumpMap);
        }
        else
        {
            mAccObjects[RaisedPetAccType.BumpMap] = texture;
        }
        for (int i = 0; shown != null && part != null && i < part.Materials.Count; i++)
        {
            if (part.Materials[i].Has(BUMP_MAP))
            {
                MaterialValue map = part.OwnMaterial(i).Value(BUMP_MAP);
                mOriginalBumpMapTexture = mOriginalBumpMapTexture == null ? map.Texture : mOriginalBumpMapTexture;
                map.Texture = shown;
            }
        }
    }

    /// <summary>The saddle's mesh goes to the pet's own part for it, as that bends with the bones.</summary>
    private void WearSaddle(SceneObject? saddle, Texture? texture)
    {
        Transform? bone = FindBoneTransform(SADDLE);
        SkinRenderer? shown = bone == null ? null : bone.Owner.GetBelow<SkinRenderer>();
        SkinRenderer? model = saddle == null ? null : saddle.GetBelow<SkinRenderer>();
        if (shown != null && (saddle == null || (model != null && model.Mesh != null)))
        {
            shown.Mesh = model == null ? null : model.Mesh;
        }
        if (bone != null && texture != null)
        {
            Utilities.SetObjectTexture(bone.Owner, 0, texture);
        }
        Replace(RaisedPetAccType.Saddle, saddle);
        if (saddle != null)
        {
            // Its mesh stays loaded as long as it is there.
            saddle.Transform.SetParent(transform);
            saddle.IsActive = false;
        }
    }
}
