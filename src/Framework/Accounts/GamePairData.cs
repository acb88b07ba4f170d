namespace Veltrix.Accounts;

/// <summary>The game's own group of the user: progress, missions, timers and switches.</summary>
public static class GamePairData
{
    public const string Key = "GameData";

    private static readonly PairGroup Group = new(Key);

    /// <summary>Told each time the group arrives.</summary>
    public static event Action? OnReady
    {
        add => Group.OnReady += value;
        remove => Group.OnReady -= value;
    }

    public static PairData? pPairData => Group.pData;

    public static bool pIsReady => pPairData is not null;

    /// <summary>The group did not arrive; <see cref="Init"/> loads it again.</summary>
    public static bool pHasFailed => Group.pHasFailed;

    public static void Init(bool forcePairDataLoad = false) => Group.Init(forcePairDataLoad);

    public static void PairDataEventHandler(PairData? pData, object? inUserData) => Group.Take(pData, inUserData);

    public static void Reset() => Group.Reset();

    public static void Save() => Group.Save();
}
