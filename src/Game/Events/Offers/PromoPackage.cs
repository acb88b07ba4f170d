using System.Globalization;
using System.Text.Json;
using System.Xml.Serialization;

namespace Brindlemoor.Events;

/// <summary>An item that is offered for a limited time. All durations are in hours.</summary>
public partial class PromoPackage
{
    public float DiscountValue;
    public int ItemID;
    public int StoreID;
    public bool Repeat;
    public int RepeatTriggerBuyer;
    public int RepeatTriggerNonBuyer;

    /// <summary>Maximum number of repeats; -1 means no limit.</summary>
    public int RepeatCountBuyer;
    public int RepeatCountNonBuyer;

    [XmlElement("TriggerData")]
    public List<PromoPackageTrigger> TriggerData = [];

    /// <summary>If this is null, the offer never runs.</summary>
    public int? Duration;
    public LocaleString Title = new();
    public LocaleString Description = new();

    [XmlElement("Gender")]
    public Gender? GenderType;

    /// <summary>Maximum age of the account in days.</summary>
    public int? DaysOlder;

    /// <summary>Limits the duration of an offer and its pause, whatever the file says.</summary>
    private const double MAX_HOURS = 100 * 366 * 24;

    private static readonly JsonSerializerOptions Format = new() { IncludeFields = true, RespectNullableAnnotations = true };

    internal string pKey => DailyBonusAndPromo.PROMO_PACKAGE_KEY + ItemID.ToString(CultureInfo.InvariantCulture);

    /// <summary>Distinguishes the current run of this offer from earlier and later ones.</summary>
    internal string pRunID => GetOfferDetails()?.mOfferStartTime ?? "";

    /// <summary>Returns the stored state of the offer for this player; null if it never began or can't be read.</summary>
    public PromoPackageDetails? GetOfferDetails() => SavedRecord.Read<PromoPackageDetails>(UserState.pPairData, pKey, Format);

    public bool IsNewPackage() => GetOfferDetails() is null;

    public DateTime GetOfferEndTime() =>
        GetOfferDetails() is { } details && GetEnd(details) is { } end ? end : ServerTime.pCurrentTime;

    /// <summary>Starts the offer for the player, unless its last run or the pause after it isn't over. The caller has to save the data.</summary>
    public void StartPackage()
    {
        PromoPackageDetails details = GetOfferDetails() ?? new PromoPackageDetails();
        int pause = details.pIsBuyer ? RepeatTriggerBuyer : RepeatTriggerNonBuyer;
        if (ServerTime.pCurrentTime < GetEnd(details, pause))
        {
            return;
        }
        if (details.pIsBuyer)
        {
            details.mBuyersCount++;
        }
        else
        {
            details.mNonBuyersCount++;
        }
        details.mOfferPurchased = false;
        details.mOfferStartTime = ServerTime.pCurrentTime.ToString(Utilities.pEnglish);
        Write(details);
    }

    /// <summary>Returns the end of the offer, or of a pause after it; null if the offer has no valid start or no duration.</summary>
    internal DateTime? GetEnd(PromoPackageDetails details, int pause = 0) =>
        details.pStart is { } start && Duration is { } hours ? start.AddHours(Math.Clamp((double)hours + pause, 0, MAX_HOURS)) : null;

    /// <summary>Records that the player has seen the offer.</summary>
    public void OfferShowedToUser()
    {
        if (GetOfferDetails() is { mOfferShowed: false } details)
        {
            details.mOfferShowed = true;
            Write(details);
            UserState.Save();
        }
    }

    public void UserPurchasedOffer()
    {
        if (GetOfferDetails() is { } details)
        {
            details.mOfferPurchased = true;
            Write(details);
            UserState.Save();
        }
    }

    private void Write(PromoPackageDetails details) => UserState.pPairData?.SetValue(pKey, JsonSerializer.Serialize(details, Format));
}

/// <summary>State of an offer for one player, as it is stored.</summary>
public class PromoPackageDetails
{
    public string mOfferStartTime = "";
    public bool mOfferPurchased;
    public bool mOfferShowed;
    public int mBuyersCount;
    public int mNonBuyersCount;

    /// <summary>Whether the player has ever bought the package.</summary>
    internal bool pIsBuyer => mOfferPurchased || mBuyersCount >= 1;

    /// <summary>Start of the offer. Null if it can't be read, or if it is so far in the future that the clock must have been set back since.</summary>
    internal DateTime? pStart =>
        mOfferStartTime.Length > 0
            && Utilities.ParseDateTime(mOfferStartTime) is var time
            && time > DateTime.MinValue
            && time < ServerTime.pCurrentTime.AddDays(1)
            ? time
            : null;
}

/// <summary>A condition under which an offer begins.</summary>
public class PromoPackageTrigger
{
    public PromoPackageTriggerType Type;
    public string Value = "";
    public EvaluationType Evaluation = EvaluationType.Equals;
    /// <summary>For a trigger with an item: whether the player must own the item (true) or must not own it.</summary>
    public bool? Owns;
}

public enum EvaluationType
{
    [XmlEnum("G")]
    Greater = 1,

    [XmlEnum("E")]
    Equals = 2,

    [XmlEnum("L")]
    Lesser = 3,
}

/// <summary>The kinds of events that can start an offer.</summary>
public enum PromoPackageTriggerType
{
    [XmlEnum("0")]
    Session,

    [XmlEnum("1")]
    Scene,

    [XmlEnum("2")]
    Mission,

    [XmlEnum("3")]
    Task,

    [XmlEnum("4")]
    StoreEnter,

    [XmlEnum("5")]
    StorePurchase,

    [XmlEnum("6")]
    Land,

    [XmlEnum("7")]
    Difficulty,

    [XmlEnum("8")]
    Level,

    [XmlEnum("9")]
    MoneySpent,
}
