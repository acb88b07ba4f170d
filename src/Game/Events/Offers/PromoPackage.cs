namespace Brindlemoor.Events;

/// <summary>An item that is offered for a limited time.</summary>
public partial class PromoPackage
{
    public int ItemID;
    public LocaleString Title = new();

    /// <summary>Begins the offer for the player. Whoever asks for it saves afterwards.</summary>
    public void StartPackage()
    {
    }
}

/// <summary>What can begin an offer.</summary>
public enum PromoPackageTriggerType
{
    Session,
    Scene,
    Mission,
    Task,
    StoreEnter,
    StorePurchase,
    Land,
    Difficulty,
    Level,
    MoneySpent,
}
