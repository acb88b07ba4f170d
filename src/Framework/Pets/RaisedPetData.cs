using System.Xml.Serialization;
using Veltrix.Graphics;

namespace Veltrix.Pet;

/// <summary>A pet that a player raises from an egg, as stored on the server. Null values are not sent, and stay unchanged there.</summary>
[XmlRoot("RPD")]
public partial class RaisedPetData
{
    /// <summary>Key of a skill with which a pet is equipped.</summary>
    public const string EQUPPED_SKILL = "ES";

    public static readonly KeyValuePair<int, string?> INVALID_ACTIVE_SKILL = new(-1, null);

    private const int INVALID_PRIORITY = -999;

    public RaisedPetData()
    {
    }

    /// <summary>Copies the record of a pet; both share the same lists.</summary>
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

    /// <summary>0 or less for a pet that the server doesn't know.</summary>
    [XmlElement("id")]
    public int RaisedPetID;

    /// <summary>ID under which the pet collects points, as a user does.</summary>
    [XmlElement("eid")]
    public Guid? EntityID;

    /// <summary>The owner.</summary>
    [XmlElement("uid")]
    public Guid UserID;

    [XmlElement("n")]
    public string? Name;

    [XmlElement("ptid")]
    public int PetTypeID;

    /// <summary>The stage as stored on the server; the game uses <see cref="pStage"/>.</summary>
    [XmlElement("gs")]
    public RaisedPetGrowthState? GrowthState;

    /// <summary>Number under which the pet's portrait is stored.</summary>
    [XmlElement("ip")]
    public int? ImagePosition;

    /// <summary>Path of the model.</summary>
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

    /// <summary>Whether this is the pet that its owner has selected.</summary>
    [XmlElement("is")]
    public bool IsSelected;

    [XmlElement("ir")]
    public bool IsReleased;

    [XmlElement("cdt")]
    public DateTime CreateDate;

    [XmlElement("updt")]
    public DateTime UpdateDate;

    /// <summary>The texture that was generated for the pet or that it wears; cleared when the pet hatches.</summary>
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

    /// <summary>Whether saving the pet is disabled.</summary>
    [XmlIgnore]
    public bool pNoSave { get; set; }

    /// <summary>Whether the pet is with the player, and not released.</summary>
    [XmlIgnore]
    public bool pIsActive { get; set; }

    /// <summary>The pet's object in the scene.</summary>
    [XmlIgnore]
    public SceneObject? pObject { get; set; }

    [XmlIgnore]
    public bool pIsNameCustomized { get; set; }

    /// <summary>Of several pets, the one with the highest priority is the current one.</summary>
    [XmlIgnore]
    public int pPriority { get; set; }

    /// <summary>End times of food effects, by the number of the meter that doesn't fall until then.</summary>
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

    /// <summary>Destroys the pet's object, or cancels its creation if it is still being loaded.</summary>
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
