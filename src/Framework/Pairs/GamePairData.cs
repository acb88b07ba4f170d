namespace Veltrix.Accounts;

/// <summary>The game's own group of the user: progress, missions, timers and switches.</summary>
public sealed class GamePairData : UserPairs<GamePairData>, IUserPairs
{
    public const string Key = "GameData";

    static string IUserPairs.GroupName => Key;
}
