using System.Linq;

namespace Veltrix.Pet;

/// <summary>The kinds of pets, and the rules for their meters. There is one for the whole run, once a sanctuary has loaded it.</summary>
public partial class SanctuaryData : VlxBehaviour
{
    public PetAgeLevel[] _PetLevels = [];
    public SanctuaryPetTypeInfo[] _PetTypes = [];
    public SanctuaryPetTypeSettings[] _Settings = [];
    public SanctuaryPetStatsText _StatsText = new();
    public FerrunClassInfo[] _FerrunClassInfo = [];
    public PrimaryTypeInfo[] _PrimaryTypeInfo = [];
    public SecondaryTypeInfo[] _SecondaryTypeInfo = [];
    public HeroPetData[] _HeroFerrunData = [];
    public PetActionAchievement[] _PetActionAchievement = [];
    public PetAgeDisplayText[] _PetAgeDisplayTextMap = [];

    public static SanctuaryData? pInstance { get; private set; }

    /// <summary>They stay when the object has gone.</summary>
    public static SanctuaryPetTypeInfo[] pPetTypes { get; private set; } = [];

    public static SanctuaryPetTypeInfo? FindSanctuaryPetTypeInfo(int typeID) => Array.Find(Of(static data => data._PetTypes), type => type._TypeID == typeID);

    public static SanctuaryPetTypeInfo? FindSanctuaryPetTypeInfo(string petTypeName) => Array.Find(Of(static data => data._PetTypes), type => type._Name == petTypeName);

    public static SanctuaryPetTypeSettings? GetSanctuaryPetSettings(string inSettingsName) => Array.Find(Of(static data => data._Settings), rules => rules._Name == inSettingsName);

    public static FerrunClassInfo? GetFerrunClassInfo(FerrunClass ferrunClass) => Array.Find(Of(static data => data._FerrunClassInfo), info => info._Class == ferrunClass);

    public static PrimaryTypeInfo? GetPrimaryType(int typeID) => Array.Find(Of(static data => data._PrimaryTypeInfo), group => group._PetTypeIDs.Contains(typeID));

    public static SecondaryTypeInfo? GetSecondaryType(int typeID) => Array.Find(Of(static data => data._SecondaryTypeInfo), group => group._PetTypeIDs.Contains(typeID));

    public static HeroPetData? GetHeroFerrunFromID(int inItemID) => Array.Find(Of(static data => data._HeroFerrunData), hero => hero._ItemID == inItemID);

    public static HeroPetData? GetHeroFerrunFromName(string? inName) =>
        string.IsNullOrEmpty(inName) ? null : Array.Find(Of(static data => data._HeroFerrunData), hero => hero._Name == inName);

    public static HeroPetData? GetHeroFerrunFromTypeID(int inTypeID) => Array.Find(Of(static data => data._HeroFerrunData), hero => hero._TypeID == inTypeID);

    /// <summary>The items of which one must be owned for a kind of pet to be seen; none for most kinds.</summary>
    public static List<string>? GetUniquePetTicketItemsList(int petType) => Array.Find(pPetTypes, type => type._TypeID == petType && type._IsUniquePet)?._TicketItemIDList;

    public static LocaleString? GetDisplayTextFromPetAge(RaisedPetStage stage) => Array.Find(Of(static data => data._PetAgeDisplayTextMap), entry => entry._Age == stage)?._DisplayText;

    public static void Reset()
    {
        if (pInstance != null)
        {
            Destroy(pInstance.Owner);
        }
        pInstance = null;
    }

    protected override void OnCreated()
    {
        pInstance = this;
        Runtime.Current.Scenes.Keep(Owner);
        pPetTypes = _PetTypes;
        foreach (SanctuaryPetTypeInfo type in _PetTypes)
        {
            if (type._GrowthStates.Length > 0)
            {
                RaisedPetData.SetGrowthState(type._TypeID, type._GrowthStates);
            }
        }
    }

    private static T[] Of<T>(Func<SanctuaryData, T[]> getTable) => pInstance == null ? [] : getTable(pInstance);
}
