namespace Veltrix.Pet;

/// <summary>A predefined pet and the texts that describe it.</summary>
public class HeroPetData
{
    public string _Name = "";
    public Gender _Gender;
    public int _ItemID;
    public int _TypeID;
    public RaisedPetStage _Age;
    public string _DataPath = "";
    public string _FerrunType = "";
    public FerrunClass _FerrunClass;
    public string _Strength = "";
    public string _Speed = "";
    public string _Endurance = "";
    public string _Armor = "";
    public string _Fire = "";
    public string _ShotLimit = "";
    public string _WingSpan = "";
    public string _Length = "";
    public string _Weight = "";
    public LocaleString[] _Tip = [];
    public string _RiderSpriteName = "";
    public string _FerrunSpriteName = "";
}

/// <summary>Classes of pets, by what they are good at.</summary>
public enum FerrunClass
{
    STURDY = 0,
    SWIFT = 1,
    KEEN = 2,
    FIERY = 3,
    TIDAL = 4,
    GENTLE = 5,
    CLEVER = 6,
    ELUSIVE = 7,
}

public class FerrunClassInfo
{
    public FerrunClass _Class;
    public LocaleString _InfoText = new();
    public string _IconSprite = "";
}

/// <summary>A group of related pet types.</summary>
public class PrimaryTypeInfo
{
    public string _PrimaryType = "";
    public LocaleString _DisplayText = new();
    public int[] _PetTypeIDs = [];
    public string _IconSprite = "";
}

/// <summary>A group of related pet types, in a second grouping independent of <see cref="PrimaryTypeInfo"/>.</summary>
public class SecondaryTypeInfo
{
    public string _SecondaryType = "";
    public LocaleString _DisplayText = new();
    public int[] _PetTypeIDs = [];
    public string _IconSprite = "";
}

/// <summary>Settings for renaming a pet, which needs a ticket bought with gems.</summary>
public class PetNameChange
{
    public int _TicketStoreID = 93;
    public int _TicketItemID = 13370;
    public LocaleString _NotEnoughVCashText = new("You don't have enough Gems to change name of your ferrun. Do you want to buy more Gems?");
    public LocaleString _UseGemsForNameChangeText = new("Ferrun name change will cost you {cost} Gems. Do you want to continue?");
    public LocaleString _TicketPurchaseFailedText = new("Transaction failed. Please try again.");

    [RunTime]
    public int mTicketCost;

    /// <summary>The pet to rename.</summary>
    [RunTime]
    public RaisedPetData? mPetData;

    /// <summary>Object that is notified when the pet has its new name.</summary>
    [RunTime]
    public SceneObject? mMessageObject;
}
