/*
 * Holds the pet configuration tables and answers static lookups on them. OnCreated publishes the
 * object as the shared instance, and the lookups that go through GetTable search its arrays in
 * order and return the first match. Without an instance they search an empty array, so a null
 * result means either that no entry matches or that nothing is loaded. The ticket lookup instead
 * reads the static pet type array, which Reset leaves in place.
 */
using System.Linq;

namespace Veltrix.Pet;

/// <summary>The pet types and the rules for their meters. Once a sanctuary has loaded it, the object stays for the whole session.</summary>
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

    /// <summary>Stays available when the object has been destroyed.</summary>
    public static SanctuaryPetTypeInfo[] pPetTypes { get; private set; } = [];

    /// <summary>
    /// The meter calculation relies on null here: for an unknown type it returns the rank part
    /// unchanged, which for HEALTH is 0.
    /// </summary>
    public static SanctuaryPetTypeInfo? FindSanctuaryPetTypeInfo(int typeID) =>
        Array.Find(GetTable(static data => data._PetTypes), type => type._TypeID == typeID);

    public static SanctuaryPetTypeInfo? FindSanctuaryPetTypeInfo(string petTypeName) =>
        Array.Find(GetTable(static data => data._PetTypes), type => type._Name == petTypeName);

    /// <summary>
    /// The name comes from a pet type's _Settings. On null, GetMaxMeterByPetData skips the modifier
    /// but still applies the accessories.
    /// </summary>
    public static SanctuaryPetTypeSettings? GetSanctuaryPetSettings(string inSettingsName) =>
        Array.Find(GetTable(static data => data._Settings), rules => rules._Name == inSettingsName);

    public static FerrunClassInfo? GetFerrunClassInfo(FerrunClass ferrunClass) =>
        Array.Find(GetTable(static data => data._FerrunClassInfo), info => info._Class == ferrunClass);

    /// <summary>
    /// Matches by membership: with groups [1, 2] and [2, 3], type 2 yields the first group.
    /// </summary>
    public static PrimaryTypeInfo? GetPrimaryType(int typeID) =>
        Array.Find(GetTable(static data => data._PrimaryTypeInfo), group => group._PetTypeIDs.Contains(typeID));

    public static SecondaryTypeInfo? GetSecondaryType(int typeID) =>
        Array.Find(GetTable(static data => data._SecondaryTypeInfo), group => group._PetTypeIDs.Contains(typeID));

    public static HeroPetData? GetHeroFerrunFromID(int inItemID) => Array.Find(GetTable(static data => data._HeroFerrunData), hero => hero._ItemID == inItemID);

    /// <summary>
    /// A null or empty name returns before the search, so it can't match an entry whose own name is
    /// empty.
    /// </summary>
    public static HeroPetData? GetHeroFerrunFromName(string? inName) =>
        string.IsNullOrEmpty(inName) ? null : Array.Find(GetTable(static data => data._HeroFerrunData), hero => hero._Name == inName);

    public static HeroPetData? GetHeroFerrunFromTypeID(int inTypeID) =>
        Array.Find(GetTable(static data => data._HeroFerrunData), hero => hero._TypeID == inTypeID);

    /// <summary>Returns the items of which the player must own one to see a pet of this type; null for most types.</summary>
    public static List<string>? GetUniquePetTicketItemsList(int petType) =>
        Array.Find(pPetTypes, type => type._TypeID == petType && type._IsUniquePet)?._TicketItemIDList;

    public static LocaleString? GetDisplayTextFromPetAge(RaisedPetStage stage) =>
        Array.Find(GetTable(static data => data._PetAgeDisplayTextMap), entry => entry._Age == stage)?._DisplayText;

    public static void Reset()
    {
        if (pInstance != null)
        {
            Destroy(pInstance.Owner);
        }
        // From here GetTable hands out empty arrays until another object is created.
        pInstance = null;
    }

    protected override void OnCreated()
    {
        pInstance = this;
        Runtime.Current.Scenes.KeepOnSceneChange(Owner);
        pPetTypes = _PetTypes;
        foreach (SanctuaryPetTypeInfo type in _PetTypes)
        {
            // Types without growth states are skipped, so no empty list is registered for them in
            // RaisedPetData.
            if (type._GrowthStates.Length > 0)
            {
                RaisedPetData.SetGrowthState(type._TypeID, type._GrowthStates);
            }
        }
    }

    /// <summary>
    /// The selector runs only when there is an instance, so callers need no null check of their
    /// own.
    /// </summary>
    private static T[] GetTable<T>(Func<SanctuaryData, T[]> getTable) => pInstance == null ? [] : getTable(pInstance);
}
