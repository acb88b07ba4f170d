namespace Brindlemoor.Events;

/// <summary>The tokens for fights against titans. Until there are such fights, none is counted.</summary>
public class SoloTitanTokenManager : Singleton<SoloTitanTokenManager>
{
    public void AddToken(int inCount, bool inClamp, bool inSave)
    {
    }
}
