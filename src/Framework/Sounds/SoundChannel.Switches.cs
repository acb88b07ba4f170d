namespace Veltrix.Sounds;

public partial class SoundChannel
{
    private const string MUSIC_KEY = "TOPM_";
    private const string SOUND_KEY = "TOPS_";

    private static List<PoolInfo> mTurnedOffPools = [];
    private static bool? mTurnOffMusicGroup;
    private static bool? mTurnOffSoundGroup;

    /// <summary>Whether the player has turned music off; saved on this device for each account.</summary>
    public static bool pTurnOffMusicGroup
    {
        get => ReadSwitch(ref mTurnOffMusicGroup, MUSIC_KEY);
        set => WriteSwitch(ref mTurnOffMusicGroup, MUSIC_KEY, value, PoolGroup.MUSIC);
    }

    /// <summary>Whether the player has turned sound effects off.</summary>
    public static bool pTurnOffSoundGroup
    {
        get => ReadSwitch(ref mTurnOffSoundGroup, SOUND_KEY);
        set => WriteSwitch(ref mTurnOffSoundGroup, SOUND_KEY, value, PoolGroup.SOUND);
    }

    public static List<PoolInfo> pTurnedOffPools => mTurnedOffPools;

    /// <summary>Replaces the list of pools that the player can turn off.</summary>
    public static void AddToTurnOffPools(List<PoolInfo>? pools)
    {
        mTurnedOffPools = pools?.FindAll(info => info._Name.Length > 0) ?? [];
        if (mTurnedOffPools.Count > 0)
        {
            TurnOffPools(pTurnOffMusicGroup, PoolGroup.MUSIC);
            TurnOffPools(pTurnOffSoundGroup, PoolGroup.SOUND);
        }
    }

    public static void TurnOffPools(bool off, PoolGroup group)
    {
        if (mTurnedOffPools.Count == 0)
        {
            VlxDebug.Log("############################## NO POOLS TO TURN OFF ", LOG_MASK);
        }
        mTurnedOffPools.FindAll(info => info._Group == group).ForEach(info => MutePool(info._Name, off));
    }

    private static bool IsTurnedOff(Pool pool) =>
        mTurnedOffPools.Exists(info => info._Name == pool.pName && (info._Group == PoolGroup.MUSIC ? pTurnOffMusicGroup : pTurnOffSoundGroup));

    /// <summary>
    /// Reads a setting once in a run, even if another account logs in later. Before the first login, the last choice on this
    /// device is used.
    /// </summary>
    private static bool ReadSwitch(ref bool? turnedOff, string key)
    {
        if (!UserInfo.pIsReady)
        {
            return turnedOff ?? IsOff(key, 1);
        }
        turnedOff ??= IsOff(key + UserInfo.pParentUserID, Runtime.Current.Store.GetInt(key, 1));
        return turnedOff.Value;
    }

    private static bool IsOff(string key, int defaultValue) => Runtime.Current.Store.GetInt(key, defaultValue) == 0;

    private static void WriteSwitch(ref bool? turnedOff, string key, bool value, PoolGroup group)
    {
        Runtime.Current.Store.SetInt(key + UserInfo.pParentUserID, value ? 0 : 1);
        Runtime.Current.Store.SetInt(key, value ? 0 : 1);
        turnedOff = value;
        TurnOffPools(value, group);
    }
}
