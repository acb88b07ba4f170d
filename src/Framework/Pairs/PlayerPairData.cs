namespace Veltrix.Accounts;

/// <summary>The user's pair data that other players may read: creatures, parties, and how long friends have to rest.</summary>
public sealed class PlayerPairData : UserPairs<PlayerPairData>, IUserPairs
{
    public const string Key = "SharedGameData";

    static string IUserPairs.GroupName => Key;
}
