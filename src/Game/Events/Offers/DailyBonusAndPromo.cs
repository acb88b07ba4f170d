using System.Xml.Serialization;

namespace Brindlemoor.Events;

/// <summary>The login bonus and the offers, as described in a downloaded file.</summary>
[XmlRoot("DailyBonusAndPromo")]
public partial class DailyBonusAndPromo
{
    /// <summary>Number of days after which the bonus calendar starts again.</summary>
    [XmlElement("DailyBonusCycleDays")]
    public int MaxDayCount = 5;

    [XmlElement("DailyBonus")]
    public List<DailyBonus> BonusData = [];

    [XmlElement("PromoData")]
    public List<Promo> PromoData = [];

    [XmlElement("PromoPackage")]
    public List<PromoPackage> PromoPackages = [];

    private const int MAX_DAYS = 366;

    private static bool mIsReady;

    private PairData? mPairData;
    private bool mIsFileProcessed;
    private bool mIsFileReadable;

    /// <summary>Raised when the file is loaded, if the player's data was loaded before it.</summary>
    public static event Action? OnDailyBonusReady;

    public static DailyBonusAndPromo? pInstance { get; private set; }

    public static bool pIsReady => mIsReady;

    /// <summary>Whether the player's data failed to load; <see cref="Init"/> then tries again.</summary>
    public static bool pHasFailed { get; private set; }

    [XmlIgnore]
    public int pGameplayPairDataID { get; set; }

    public static void Init(int gameplayPairDataID)
    {
        if (pInstance is not null && !pHasFailed)
        {
            return;
        }
        pHasFailed = false;
        var instance = new DailyBonusAndPromo { pGameplayPairDataID = gameplayPairDataID };
        pInstance = instance;
        PairData.Load(gameplayPairDataID, instance.OnGamePlayDataReady);
        ResourceManager.Load(GameConfig.GetKeyData("DailyBonusAndPromoFile"), instance.XMLDownloaded);
    }

    public static void Reset()
    {
        mIsReady = false;
        pHasFailed = false;
        pInstance = null;
    }

    public void OnGamePlayDataReady(PairData? inData, object? inUserData)
    {
        if (pInstance != this)
        {
            return;
        }
        if (inData is null)
        {
            pHasFailed = !mIsReady;
            return;
        }
        mPairData = inData;
        mIsReady = mIsFileProcessed;
        GetDayCount();
    }

    /// <summary>Reads the downloaded file. If that fails, there are no bonus and no offers, but the game goes on.</summary>
    public void XMLDownloaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inFile, object? inUserData)
    {
        if (!inEvent.IsFinal() || pInstance != this)
        {
            return;
        }
        if (inFile is string { Length: > 0 } text && Utilities.DeserializeFromXml<DailyBonusAndPromo>(text) is { } file)
        {
            MaxDayCount = Math.Clamp(file.MaxDayCount, 1, MAX_DAYS);
            BonusData = file.BonusData;
            PromoData = file.PromoData;
            PromoPackages = file.PromoPackages;
            mIsFileReadable = true;
        }
        else
        {
            VlxDebug.LogError("The daily bonus and the offers could not be loaded: " + inURL);
        }
        mIsFileProcessed = true;
        if (mPairData is not null)
        {
            OnDailyBonusReady?.Invoke();
            mIsReady = true;
        }
        GetDayCount();
    }
}
