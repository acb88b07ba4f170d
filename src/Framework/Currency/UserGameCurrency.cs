using System.Xml.Serialization;

namespace Veltrix.Currency;

/// <summary>A user's amounts of the two currencies, as the server reports them.</summary>
public class UserGameCurrency
{
    [XmlElement("id")]
    public int? UserGameCurrencyID;

    [XmlElement("uid")]
    public Guid? UserID;

    /// <summary>Coins.</summary>
    [XmlElement("gc")]
    public int? GameCurrency;

    /// <summary>Gems.</summary>
    [XmlElement("cc")]
    public int? CashCurrency;

    public UserGameCurrency(int? gameCurrency = 0, int? cashCurrency = 0)
    {
        GameCurrency = gameCurrency;
        CashCurrency = cashCurrency;
    }

    /// <summary>For deserialisation: an amount that was not sent stays null.</summary>
    private UserGameCurrency()
    {
    }
}
