namespace Veltrix.Accounts;

/// <summary>The user's pair data for this game: progress, missions, timers and switches.</summary>
public sealed class GamePairData : UserPairs<GamePairData>, IUserPairs
{
    public const string Key = "GameData";

    static string IUserPairs.GroupName => Key;
}
