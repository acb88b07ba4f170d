using System.Globalization;
using System.Text.Json;
using System.Xml.Serialization;

namespace Brindlemoor.Events;

/// <summary>An item that is offered for a limited time. All spans are in hours.</summary>
public partial class PromoPackage
{
    public float DiscountValue;
    public int ItemID;
    public int StoreID;
    public bool Repeat;
    public int RepeatTriggerBuyer;
    public int RepeatTriggerNonBuyer;

    /// <summary>-1 for as often as one likes.</summary>
    public int RepeatCountBuyer;
    public int RepeatCountNonBuyer;

    [XmlElement("TriggerData")]
    public List<PromoPackageTrigger> TriggerData = [];

    /// <summary>Without it the offer never runs.</summary>
    public int? Duration;
    public LocaleString Title = new();
    public LocaleString Description = new();

    [XmlElement("Gender")]
    public Gender? GenderType;

    /// <summary>The account is at most so many days old.</summary>
    public int? DaysOlder;

    /// <summary>An offer neither runs nor pauses longer, whatever the file says.</summary>
    private const double MOST_HOURS = 100 * 366 * 24;

    private static readonly JsonSerializerOptions Format = new() { IncludeFields = true, RespectNullableAnnotations = true };

    internal string pKey => DailyBonusAndPromo.PROMO_PACKAGE_KEY + ItemID.ToString(CultureInfo.InvariantCulture);

    /// <summary>Tells this offer of the package from earlier and later ones.</summary>
    internal string pOccasion => GetOfferDetails()?.mOfferStartTime ?? "";

    /// <summary>How the offer stands for the player; none when it never began or can't be read.</summary>
    public PromoPackageDetails? GetOfferDetails() => SavedRecord.Read<PromoPackageDetails>(UserState.pPairData, pKey, Format);

    public bool IsNewPackage() => GetOfferDetails() is null;

    public DateTime GetOfferEndTime() =>
        GetOfferDetails() is { } details && GetEnd(details) is { } end ? end : ServerTime.pCurrentTime;

    /// <summary>Begins the offer for the player. Whoever asks for it saves afterwards.</summary>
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

    /// <summary>When the offer ends, or a pause after that; none when it doesn't run for a time.</summary>
    internal DateTime? GetEnd(PromoPackageDetails details, int pause = 0) =>
        details.pStart is { } start && Duration is { } hours ? start.AddHours(Math.Clamp((double)hours + pause, 0, MOST_HOURS)) : null;

    /// <summary>The player has seen the offer and closed it.</summary>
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

/// <summary>How an offer stands for the player, as it is stored.</summary>
public class PromoPackageDetails
{
    public string mOfferStartTime = "";
    public bool mOfferPurchased;
    public bool mOfferShowed;
    public int mBuyersCount;
    public int mNonBuyersCount;

    /// <summary>Who has bought the package once is a buyer for good.</summary>
    internal bool pIsBuyer => mOfferPurchased || mBuyersCount >= 1;

    /// <summary>None when it can't be read, or lies so far ahead that the clock must have been set back since.</summary>
    internal DateTime? pStart =>
        mOfferStartTime.Length > 0 && Utilities.ParseDateTime(mOfferStartTime) is var time && time > DateTime.MinValue && time < ServerTime.pCurrentTime.AddDays(1) ? time : null;
}

/// <summary>A condition under which an offer begins.</summary>
public class PromoPackageTrigger
{
    public PromoPackageTriggerType Type;
    public string Value = "";
    public EvaluationType Evaluation = EvaluationType.Equals;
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

/// <summary>What can begin an offer.</summary>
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
