using System.Xml.Serialization;
using Veltrix.Graphics;

namespace Veltrix.Pet;

/// <summary>
/// A pet that a player raises from an egg, as the services keep it. What has no value is not sent, and stays there as it was.
/// </summary>
[XmlRoot("RPD")]
public partial class RaisedPetData
{
    /// <summary>Names a skill with which a pet is equipped.</summary>
    public const string EQUPPED_SKILL = "ES";

    public static readonly KeyValuePair<int, string?> INVALID_ACTIVE_SKILL = new(-1, null);

    private const int INVALID_PRIORITY = -999;

    public RaisedPetData()
    {
    }

    /// <summary>A record of the same pet, which shares the lists.</summary>
    public RaisedPetData(RaisedPetData inData)
    {
        RaisedPetID = inData.RaisedPetID;
        EntityID = inData.EntityID;
        UserID = inData.UserID;
        Name = inData.Name;
        PetTypeID = inData.PetTypeID;
        ImagePosition = inData.ImagePosition;
        Geometry = inData.Geometry;
        Texture = inData.Texture;
        Gender = inData.Gender;
        IsSelected = inData.IsSelected;
        IsReleased = inData.IsReleased;
        CreateDate = inData.CreateDate;
        UpdateDate = inData.UpdateDate;
        pStage = inData.pStage;
        GrowthState = inData.GrowthState;
        Accessories = inData.Accessories;
        Attributes = inData.Attributes;
        Colors = inData.Colors;
        Skills = inData.Skills;
        States = inData.States;
    }

    /// <summary>0 or less for a pet that the services don't know.</summary>
    [XmlElement("id")]
    public int RaisedPetID;

    /// <summary>Under it the pet gathers points, as a user does.</summary>
    [XmlElement("eid")]
    public Guid? EntityID;

    /// <summary>The owner.</summary>
    [XmlElement("uid")]
    public Guid UserID;

    [XmlElement("n")]
    public string? Name;

    /// <summary>The kind of pet.</summary>
    [XmlElement("ptid")]
    public int PetTypeID;

    /// <summary>The stage as the services know it; the game goes by <see cref="pStage"/>.</summary>
    [XmlElement("gs")]
    public RaisedPetGrowthState? GrowthState;

    /// <summary>Where the pet's portrait is kept.</summary>
    [XmlElement("ip")]
    public int? ImagePosition;

    /// <summary>The path of its model.</summary>
    [XmlElement("g")]
    public string? Geometry;

    [XmlElement("t")]
    public string? Texture;

    [XmlElement("gd")]
    public Gender Gender;

    [XmlElement("ac")]
    public RaisedPetAccessory[]? Accessories;

    [XmlElement("at")]
    public RaisedPetAttribute[]? Attributes;

    [XmlElement("c")]
    public RaisedPetColor[]? Colors;

    [XmlElement("sk")]
    public RaisedPetSkill[]? Skills;

    [XmlElement("st")]
    public RaisedPetState[]? States;

    /// <summary>It is the one that its owner has chosen.</summary>
    [XmlElement("is")]
    public bool IsSelected;

    [XmlElement("ir")]
    public bool IsReleased;

    [XmlElement("cdt")]
    public DateTime CreateDate;

    [XmlElement("updt")]
    public DateTime UpdateDate;

    /// <summary>The loaded texture and its picture, until the pet hatches.</summary>
    [XmlIgnore]
    public Texture? pTexture { get; set; }

    [XmlIgnore]
    public Bitmap? pTextureBMP { get; set; }

    [XmlIgnore]
    public DateTime pHatchEndTime { get; set; }

    [XmlIgnore]
    public bool pIsSleeping { get; set; }

    [XmlIgnore]
    public bool pTextureUpdated { get; set; }

    /// <summary>The pet is never saved.</summary>
    [XmlIgnore]
    public bool pNoSave { get; set; }

    /// <summary>It is one of the player's present pets, not of those that were released.</summary>
    [XmlIgnore]
    public bool pIsActive { get; set; }

    /// <summary>The pet in the scene.</summary>
    [XmlIgnore]
    public SceneObject? pObject { get; set; }

    [XmlIgnore]
    public bool pIsNameCustomized { get; set; }

    /// <summary>Of several pets the one with the highest counts as the present one.</summary>
    [XmlIgnore]
    public int pPriority { get; set; }

    /// <summary>When the effect of each food ends.</summary>
    [XmlIgnore]
    public Dictionary<int, DateTime> pFoodEffect { get; } = [];

    [XmlIgnore]
    public int pRank { get; set; } = 1;

    [XmlIgnore]
    public int pIncubatorID { get; set; } = -1;

    [XmlIgnore]
    public bool pAbortCreation { get; set; }

    /// <summary>In minutes.</summary>
    [XmlIgnore]
    public float pHatchDuration { get; set; } = 720f;

    /// <summary>Nobody wants to see the pet any more, which may still be on its way.</summary>
    public void AbortCreation()
    {
        pAbortCreation = true;
        Destroy(pObject);
    }

    public void Invalidate(bool save)
    {
        pPriority = INVALID_PRIORITY;
        if (save)
        {
            SaveData();
        }
    }

    public bool IsValid() => pPriority != INVALID_PRIORITY;
}
