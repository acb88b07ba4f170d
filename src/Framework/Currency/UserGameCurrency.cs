using System.Xml.Serialization;

namespace Veltrix.Currency;

/// <summary>What a user has in the two currencies, as the server reports it.</summary>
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

    /// <summary>For the reader: an amount that was not sent has no value.</summary>
    private UserGameCurrency()
    {
    }
}
