/*
 * Loads the accessories listed in a pet's record, puts them on its model, and remembers what they
 * replace so that it can be restored. UpdateAccessories creates a SanctuaryPetAccData for each
 * accepted entry; when a loader ends, OnAccReady passes its object and texture to SetAccessory,
 * which selects the method for that kind. Other code can call SetAccessory directly. What is worn
 * stays in mAccObjects, and the looks from before in the mOriginal fields. Originals must be saved
 * before a part is changed, and a loader must be in mAccLoaders before it starts.
 */
namespace Veltrix.Pet;

// What the pet wears, according to its record or to a shop where the player tries things on.
public partial class SanctuaryPet
{
    private const string SADDLE = "Saddle", LOD = "LOD";

    /// <summary>
    /// Holds objects for hats, saddles and materials but textures for Texture and BumpMap, so the
    /// getters cast and return null for the other sort.
    /// </summary>
    private readonly Dictionary<RaisedPetAccType, EngineObject> mAccObjects = [];
    /// <summary>
    /// Loaders of the latest UpdateAccessories call. Being in this list is what makes a finished
    /// load count.
    /// </summary>
    private readonly List<SanctuaryPetAccData> mAccLoaders = [];

    /// <summary>Original materials and meshes of the parts that a skin has changed.</summary>
    private readonly List<(SkinRenderer Part, List<Material> Materials, SolidMesh? Mesh)> mOriginalParts = [];

    /// <summary>
    /// Set by the first texture put on and kept from then on, so that wearing A, then B, then null
    /// leads back to the look before A.
    /// </summary>
    private Texture? mOriginalTexture;
    private Texture? mOriginalBumpMapTexture;
    private string mSkinApplied = "";

    /// <summary>Whether everything that it wears has been loaded, or has failed to load.</summary>
    public bool pIsDressed => mAccLoaders.TrueForAll(static loader => loader.pIsEnded);

    public void UpdateAccessories(bool noHat)
    {
        if (pData is not null)
        {
            UpdateAccessories(pData, noHat);
        }
    }

    /// <summary>Loads the accessories in a record.</summary>
    public void UpdateAccessories(RaisedPetData data, bool noHat)
    {
        SanctuaryPetAccData[] old = [.. mAccLoaders];
        // Emptied before anything new starts: an old load that ends later is then no longer found
        // by OnAccReady, which destroys its object instead of putting it on.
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
            // The record stores the kind as text, so it is compared with the enum member's name.
            // With noHat, an entry of type "Hat" gets no loader at all.
            if (!noHat || accessory.Type != nameof(RaisedPetAccType.Hat))
            {
                mAccLoaders.Add(new SanctuaryPetAccData(accessory, OnAccReady));
            }
        }
        // Loaders without anything to load call OnAccReady at once, which needs the complete list.
        foreach (SanctuaryPetAccData loader in mAccLoaders.ToArray())
        {
            // Runs over a copy, because a callback that led to another UpdateAccessories would
            // change the list during the enumeration, which throws.
            loader.LoadResource();
        }
        // Without an entry no loader will report this kind, so the skin is taken off here. With an
        // entry, OnAccReady makes the change.
        if (data.GetAccessory(RaisedPetAccType.Materials) is null)
        {
            UpdateMaterials(null);
        }
        if (data.GetAccessory(RaisedPetAccType.Saddle) is null)
        {
            SetAccessory(RaisedPetAccType.Saddle, null, null);
        }
    }

    /// <summary>Puts something on the pet, or takes it off if it is null. Pattern textures are not shown.</summary>
    public virtual void SetAccessory(RaisedPetAccType type, SceneObject? obj, Texture? newTexture)
    {
        // Hat and Materials use only the object, Texture and BumpMap only the texture, and Saddle
        // both. A kind without a case is ignored.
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
                if (obj == null)
                {
                    VlxDebug.Log("Accessory materials is null", LOG_MASK);
                }
                ReplaceObject(type, obj);
                UpdateMaterials(obj);
                break;
        }
    }

    public SceneObject? GetAccessoryObject(RaisedPetAccType type) =>
        mAccObjects.GetValueOrDefault(type) as SceneObject is var worn && worn != null ? worn : null;

    public Texture? GetAccessoryTexture(RaisedPetAccType type) => mAccObjects.GetValueOrDefault(type) as Texture;

    /// <summary>
    /// Tells whether the pet's type can wear this kind, not whether something is worn now; false
    /// without a type.
    /// </summary>
    public bool HasAccessory(RaisedPetAccType type) => pTypeInfo?.HasAccessory(type) ?? false;

    /// <summary>
    /// Returns 0 without a type or a record. For Texture without a positive category, the type
    /// falls back to the colour kit of the pet's model.
    /// </summary>
    public int FindAccCatID(RaisedPetAccType type) => pTypeInfo is { } typeInfo && pData is { } data ? typeInfo.FindAccCatID(data, type) : 0;

    /// <summary>Applies the materials and meshes of a skin; null restores the original ones.</summary>
    public void UpdateMaterials(SceneObject? materialsObject)
    {
        PetSkin? skin = materialsObject == null ? null : materialsObject.Get<PetSkin>();
        string name = skin == null ? "" : skin.Name;
        // Skins are told apart by name, so one that is already applied is not applied again. An
        // object without a PetSkin leaves the current skin in place.
        if (name == mSkinApplied || (materialsObject != null && skin == null))
        {
            return;
        }
        // Must precede SetSkinData, which would otherwise save the previous skin's materials and
        // meshes as the originals.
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
        (Material[] nearMaterials, Material[] farMaterials) = stage switch
        {
            RaisedPetStage.TITAN => (skin._TitanMaterials, skin._TitanLODMaterials),
            RaisedPetStage.BABY => (skin._BabyMaterials, skin._BabyMaterials),
            _ => (skin._Materials, skin._LODMaterials),
        };
        // Only babies have a mesh of their own; a titan has its own materials but shares _Mesh
        // with the other stages.
        SolidMesh? mesh = stage == RaisedPetStage.BABY ? skin._BabyMesh : skin._Mesh;
        foreach (SkinRenderer part in mRenderers)
        {
            if (!skin.IsRendererAllowedToChange(part.Name))
            {
                continue;
            }
            mOriginalParts.Add((part, part.Materials, part.Mesh));
            if (nearMaterials.Length > 0)
            {
                // A part named "BodyLOD1" gets the far materials if there are some, otherwise the
                // near ones. The name test is case-sensitive, and the new list keeps the skin's
                // array separate from the part.
                part.Materials = [.. part.Name.Contains(LOD, StringComparison.Ordinal) && farMaterials.Length > 0 ? farMaterials : nearMaterials];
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
        foreach ((SkinRenderer part, List<Material> materials, SolidMesh? mesh) in mOriginalParts)
        {
            (part.Materials, part.Mesh) = (materials, mesh);
        }
        mOriginalParts.Clear();
        mSkinApplied = "";
    }

    private void OnAccReady(SanctuaryPetAccData loader)
    {
        // A load can end after the pet has gone or its loader has been replaced. Nothing else
        // would then own the object, so the other branch destroys it.
        if (this != null && mAccLoaders.Contains(loader))
        {
            SetAccessory(RaisedPetData.GetAccessoryType(loader.mAccData.Type), loader.mObj, loader.mTex);
            if (pIsCurrent && pUiPetMeter is UiPetMeter meterDisplay && meterDisplay != null)
            {
                // The pet's portrait shows what it wears, and is taken when everything has been loaded.
                meterDisplay.RefreshAll();
            }
        }
        else if (loader.mObj != null)
        {
            Destroy(loader.mObj);
        }
    }

    /// <summary>
    /// Makes obj the worn object of this kind and destroys the one before, unless both are the
    /// same. WearHat doesn't use it, because an old hat must survive.
    /// </summary>
    private void ReplaceObject(RaisedPetAccType type, SceneObject? obj)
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
            // The code that has created the hat may put it on again.
            old.Transform.SetParent(null);
            old.IsActive = false;
        }
        // The old hat is off even if the head bone isn't found; the new one is then neither
        // attached nor recorded as worn.
        mAccObjects.Remove(RaisedPetAccType.Hat);
        Transform? head = FindBoneTransform(GetHeadBoneName());
        VlxDebug.Log(hat == null ? "Applying hat = null" : "Applying hat " + hat.Name, LOG_MASK);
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
        // Taking off a texture when none is worn stops here, so that the textures in the record
        // are not cleared.
        if (pData is not { } data || part == null || (texture == null && !mAccObjects.ContainsKey(RaisedPetAccType.Texture)))
        {
            return;
        }
        if (texture != null)
        {
            if (mOriginalTexture == null)
            {
                // Prefers the record's texture; otherwise reads the material at the index for the
                // pet's model, or at 0 if there is no type.
                mOriginalTexture = data.pTexture == null ? GetTexture(part, pTypeInfo?.FindMaterialIndex(data) ?? 0) : data.pTexture;
            }
            VlxDebug.Log("Applying texture " + texture.Name, LOG_MASK);
            mAccObjects[RaisedPetAccType.Texture] = texture;
            (data.pTexture, data.pTextureBMP) = (texture, null);
            SetSkinTexture(part, texture);
            return;
        }
        VlxDebug.Log("Removing texture", LOG_MASK);
        mAccObjects.Remove(RaisedPetAccType.Texture);
        (data.pTexture, data.pTextureBMP) = (null, null);
        InitTextureFromData();
        if (mOriginalTexture != null)
        {
            SetSkinTexture(part, mOriginalTexture);
        }
    }

    /// <summary>
    /// Returns null for an index outside the part's materials. A material with a SKIN value keeps
    /// its texture there rather than in its main texture.
    /// </summary>
    private static Texture? GetTexture(MeshRenderer part, int index)
    {
        Material? material = index >= 0 && index < part.Materials.Count ? part.Materials[index] : null;
        return material == null ? null : material.Has(SKIN) ? material.GetOrAddValue(SKIN).Texture : material.Texture;
    }

    private void WearBumpMap(Texture? texture)
    {
        MeshRenderer? part = GetBelow<MeshRenderer>();
        // Taking off shows the saved original. If none has been saved, shown is null and the loop
        // below doesn't run.
        Texture? shown = texture == null ? mOriginalBumpMapTexture : texture;
        if (texture == null)
        {
            mAccObjects.Remove(RaisedPetAccType.BumpMap);
        }
        else
        {
            VlxDebug.Log("Applying Bump Map texture " + texture.Name, LOG_MASK);
            mAccObjects[RaisedPetAccType.BumpMap] = texture;
        }
        for (int i = 0; shown != null && part != null && i < part.Materials.Count; i++)
        {
            if (part.Materials[i].Has(BUMP_MAP))
            {
                MaterialValue map = part.OwnMaterial(i).GetOrAddValue(BUMP_MAP);
                // Read before the next line overwrites it. Once a texture has been saved, later
                // bump maps don't replace it.
                mOriginalBumpMapTexture = mOriginalBumpMapTexture == null ? map.Texture : mOriginalBumpMapTexture;
                map.Texture = shown;
            }
        }
    }

    /// <summary>Shows the saddle's mesh on the pet's own saddle part, because that moves with the bones.</summary>
    private void WearSaddle(SceneObject? saddle, Texture? texture)
    {
        Transform? bone = FindBoneTransform(SADDLE);
        SkinRenderer? shown = bone == null ? null : bone.Owner.GetBelow<SkinRenderer>();
        SkinRenderer? model = saddle == null ? null : saddle.GetBelow<SkinRenderer>();
        // Null clears the mesh, which hides the saddle; an object without a usable mesh leaves the
        // present one.
        if (shown != null && (saddle == null || (model != null && model.Mesh != null)))
        {
            shown.Mesh = model == null ? null : model.Mesh;
        }
        if (bone != null && texture != null)
        {
            Utilities.SetObjectTexture(bone.Owner, 0, texture);
        }
        VlxDebug.Log(saddle == null ? "Applying Saddle = null" : "Applying Saddle " + saddle.Name, LOG_MASK);
        ReplaceObject(RaisedPetAccType.Saddle, saddle);
        if (saddle != null)
        {
            // Keeps the object, so that its mesh stays loaded.
            saddle.Transform.SetParent(transform);
            saddle.IsActive = false;
        }
    }
}
