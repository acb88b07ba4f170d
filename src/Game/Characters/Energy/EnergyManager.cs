using System.Globalization;

namespace Brindlemoor.Characters;

/// <summary>
/// The energy that battles cost. It belongs to a leader and lies in the attributes of its entry; one leader is the current one.
/// </summary>
public partial class EnergyManager : Singleton<EnergyManager>
{
    public const string NEXT_REFILL_TIME = "NextRefillTime";

    /// <summary>Seconds between two reports of the countdown.</summary>
    public float _RefreshTime = 1f;

    private UserItemData? mCurrentLeader;
    private RefillClock? mEnergyData;
    private bool mIsEnergyCooldownOn;
    private float mRefreshTime;

    /// <summary>Told the units and the cap whenever they may have changed.</summary>
    public event Action<int, int>? OnEnergyUpdate;

    /// <summary>Told the seconds until the next unit.</summary>
    public event Action<double>? OnEnergyRefillCountdown;

    private static int pBaseEnergy => DataManager.pInstance._BaseEnergy;

    /// <summary>Makes a leader the current one. Without one the energy is that of a beginner.</summary>
    public void InitializeLeaderEnergyData(UserItemData? inItemData)
    {
        mCurrentLeader = inItemData;
        mEnergyData = Read(inItemData);
        mIsEnergyCooldownOn = mEnergyData.pIsPending;
        RecoverEnergy();
        UpdateUI();
    }

    /// <summary>How much energy a leader can have; every star that it has earned raises it.</summary>
    public static int GetMaxEnergy(UserItemData? inUserItem) => GetMaxEnergy(inUserItem is null ? StarLevel.STAR_1 : DataManager.GetStarLevel(inUserItem));

    public static int GetMaxEnergy(StarLevel star)
    {
        int cap = pBaseEnergy;
        for (; star > StarLevel.STAR_1; star--)
        {
            cap += DataManager.pInstance.GetStarLevelUpData(star - 1)?._BonusEnergyCap ?? 0;
        }
        return cap;
    }

    /// <summary>The units (x) and the cap (y) of any leader as they are now.</summary>
    public static Vector2 GetUpdatedEnergyUnits(UserItemData inItemData)
    {
        RefillClock energy = Read(inItemData);
        energy.Refill(ServerTime.pCurrentTime);
        return new Vector2(energy.pUnits, energy.pCap);
    }

    /// <summary>Adds energy, with a clamp no more than the leader can have.</summary>
    public void AddEnergy(int inCount, bool inClamp, bool inSave)
    {
        if (mEnergyData is null)
        {
            return;
        }
        mEnergyData.Add(inCount, inClamp);
        mIsEnergyCooldownOn = mEnergyData.pIsPending;
        if (inSave)
        {
            SaveEnergyData();
        }
        UpdateUI();
    }

    /// <summary>Gives any leader energy, also more than it can have, and saves it with all else that its entry bears.</summary>
    public void Give(UserItemData leader, int count)
    {
        RefillClock energy = Read(leader);
        energy.Refill(ServerTime.pCurrentTime);
        energy.Add(count, clamp: false);
        ItemManager.UpdateItemPairData(leader, Write(energy), syncWithServer: true);
        if (leader == mCurrentLeader)
        {
            InitializeLeaderEnergyData(leader);
        }
    }

    /// <summary>Spends energy; false when there is too little.</summary>
    public bool RemoveEnergy(int inCount)
    {
        RecoverEnergy();
        if (mEnergyData?.TrySpend(inCount, ServerTime.pCurrentTime) != true)
        {
            VlxDebug.LogError($"You have {mEnergyData?.pUnits ?? 0} energy, but lost {inCount} energy");
            return false;
        }
        mIsEnergyCooldownOn = mEnergyData.pIsPending;
        for (int unit = 0; unit < inCount && RewardManager.pInstance != null; unit++)
        {
            RewardManager.pInstance.UpdateMissionTask(TaskSubType.CONSUME_ENERGY_INSESSION, 1, "");
        }
        SaveEnergyData();
        UpdateUI();
        return true;
    }

    public bool IsHavingEnergy(int count) => mEnergyData?.pUnits >= count;

    public bool IsEnergyFull() => mEnergyData?.pIsFull ?? false;

    public void SetNextRefillTime(DateTime time)
    {
        if (mEnergyData is not null)
        {
            mEnergyData.pNextRefill = time;
            mIsEnergyCooldownOn = mEnergyData.pIsPending;
        }
    }

    /// <summary>Keeps the energy with its leader.</summary>
    public void SaveEnergyData()
    {
        if (mCurrentLeader is not null && mEnergyData is not null)
        {
            ItemManager.UpdateItemPairData(mCurrentLeader, Write(mEnergyData), syncWithServer: true);
        }
    }

    /// <summary>Gives the leader what has come back meanwhile.</summary>
    public void RecoverEnergy()
    {
        if (mEnergyData?.Refill(ServerTime.pCurrentTime) > 0)
        {
            SaveEnergyData();
            UpdateUI();
        }
        mIsEnergyCooldownOn = mEnergyData?.pIsPending ?? false;
    }

    /// <summary>Reports the time until the next unit, and brings it when it is due.</summary>
    public void EnergyCountdown()
    {
        if (!mIsEnergyCooldownOn)
        {
            return;
        }
        RecoverEnergy();
        OnEnergyRefillCountdown?.Invoke(mIsEnergyCooldownOn ? (mEnergyData!.pNextRefill - ServerTime.pCurrentTime).TotalSeconds : 0);
    }

    public void UpdateUI()
    {
        if (mEnergyData is not null)
        {
            OnEnergyUpdate?.Invoke(mEnergyData.pUnits, mEnergyData.pCap);
        }
    }

    protected override void OnFrame()
    {
        if (!mIsEnergyCooldownOn)
        {
            return;
        }
        mRefreshTime -= Runtime.Current.Time.Delta;
        if (mRefreshTime <= 0f)
        {
            mRefreshTime = _RefreshTime;
            EnergyCountdown();
        }
    }

    private static Dictionary<string, string> Write(RefillClock energy) => new()
    {
        [DataManager.CURRENT_ENERGY] = energy.pUnits.ToString(CultureInfo.InvariantCulture),
        [NEXT_REFILL_TIME] = energy.pNextRefill.ToString(Utilities.pEnglish),
    };

    private static RefillClock Read(UserItemData? leader)
    {
        PairData? attributes = leader?.UserItemAttributes;
        string next = DataManager.GetPairDataAttribute(attributes, NEXT_REFILL_TIME, "");
        return new RefillClock(
            DataManager.GetPairDataIntAttribute(attributes, DataManager.CURRENT_ENERGY, pBaseEnergy),
            GetMaxEnergy(leader),
            DataManager.pInstance._ReplenishTime)
        {
            pNextRefill = next.Length == 0 ? RefillClock.TimeZero : Utilities.ParseDateTime(next),
        };
    }
}
