namespace Brindlemoor.Events;

/// <summary>The tokens that fights against titans cost.</summary>
public partial class SoloTitanTokenManager : Singleton<SoloTitanTokenManager>
{
    /// <summary>The tokens held, and how many refill by themselves.</summary>
    public event Action<int, int>? OnSoloTitanTokenUpdate;

    /// <summary>The seconds to the next token.</summary>
    public event Action<double>? OnSoloTitanTokenRefillCountdown;

    public int pSoloTitanTokens { get; private set; }

    public int pMaxSoloTitanTokens { get; private set; }

    /// <summary>Tells listeners how it stands.</summary>
    public void OnTokenDataUpdate()
    {
        OnSoloTitanTokenUpdate?.Invoke(pSoloTitanTokens, pMaxSoloTitanTokens);
        OnSoloTitanTokenRefillCountdown?.Invoke(0);
    }

    public void AddToken(int inCount, bool inClamp, bool inSave)
    {
    }
}
