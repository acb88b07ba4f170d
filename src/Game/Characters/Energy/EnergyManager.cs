using System.Globalization;

namespace Brindlemoor.Characters;

/// <summary>
/// The energy that battles cost. Each leader has its own, stored in the attributes of its inventory entry. This class works with one
/// current leader.
/// </summary>
public partial class EnergyManager : Singleton<EnergyManager>
{
    public const string NEXT_REFILL_TIME = "NextRefillTime";

    /// <summary>Seconds between two updates of the countdown.</summary>
    public float _RefreshTime = 1f;

    private UserItemData? mCurrentLeader;
    private RefillClock? mEnergyData;
    private bool mIsEnergyCooldownOn;
    private long mLastSecond;

    /// <summary>Raised with the current and the maximum energy whenever they may have changed.</summary>
    public event Action<int, int>? OnEnergyUpdate;

    /// <summary>Raised with the seconds until the next unit of energy.</summary>
    public event Action<double>? OnEnergyRefillCountdown;

    private static int pBaseEnergy => DataManager.pInstance._BaseEnergy;

    /// <summary>Makes a leader the current one. Null uses the energy of a new leader.</summary>
    public void InitializeLeaderEnergyData(UserItemData? inItemData)
    {
        mCurrentLeader = inItemData;
        mEnergyData = ReadEnergy(inItemData);
        mIsEnergyCooldownOn = mEnergyData.pIsPending;
        RecoverEnergy();
        UpdateUI();
    }

    /// <summary>Returns a leader's maximum energy, which grows with each star.</summary>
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

    /// <summary>Returns the current energy (X) and the maximum (Y) of any leader.</summary>
    public static Vector2 GetUpdatedEnergyUnits(UserItemData inItemData)
    {
        RefillClock energy = ReadEnergy(inItemData);
        energy.Refill(ServerTime.pCurrentTime);
        return new Vector2(energy.pUnits, energy.pCap);
    }

    /// <summary>Adds energy to the current leader, but not beyond its maximum if <paramref name="inClamp"/> is true.</summary>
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

    /// <summary>Adds energy to any leader, also beyond its maximum, and saves it together with the entry's other attributes.</summary>
    public void AddLeaderEnergy(UserItemData leader, int count)
    {
        RefillClock energy = ReadEnergy(leader);
        energy.Refill(ServerTime.pCurrentTime);
        energy.Add(count, clamp: false);
        ItemManager.UpdateItemPairData(leader, ToAttributes(energy), syncWithServer: true);
        if (leader == mCurrentLeader)
        {
            InitializeLeaderEnergyData(leader);
        }
    }

    /// <summary>Uses up energy. Returns false if there is not enough.</summary>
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

    /// <summary>Saves the energy in the current leader's inventory entry.</summary>
    public void SaveEnergyData()
    {
        if (mCurrentLeader is not null && mEnergyData is not null)
        {
            ItemManager.UpdateItemPairData(mCurrentLeader, ToAttributes(mEnergyData), syncWithServer: true);
        }
    }

    /// <summary>Adds the energy that is due since the last refill, and saves it.</summary>
    public void RecoverEnergy()
    {
        if (mEnergyData?.Refill(ServerTime.pCurrentTime) == true)
        {
            SaveEnergyData();
            UpdateUI();
        }
        mIsEnergyCooldownOn = mEnergyData?.pIsPending ?? false;
    }

    /// <summary>Adds energy that is due, and raises <see cref="OnEnergyRefillCountdown"/>.</summary>
    public void EnergyCountdown()
    {
        if (!mIsEnergyCooldownOn)
        {
            return;
        }
        RecoverEnergy();
        OnEnergyRefillCountdown?.Invoke(mIsEnergyCooldownOn ? ServerTime.GetSecondsLeft(mEnergyData!.pNextRefill) : 0);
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
        if (mIsEnergyCooldownOn && ServerTime.IsUpdateDue(ref mLastSecond, _RefreshTime))
        {
            EnergyCountdown();
        }
    }

    private static Dictionary<string, string> ToAttributes(RefillClock energy) => new()
    {
        [DataManager.CURRENT_ENERGY] = energy.pUnits.ToString(CultureInfo.InvariantCulture),
        [NEXT_REFILL_TIME] = energy.pNextRefill.ToString(Utilities.pEnglish),
    };

    private static RefillClock ReadEnergy(UserItemData? leader)
    {
        PairData? attributes = leader?.UserItemAttributes;
        string nextRefill = DataManager.GetPairDataAttribute(attributes, NEXT_REFILL_TIME, "");
        return new RefillClock(
            DataManager.GetPairDataIntAttribute(attributes, DataManager.CURRENT_ENERGY, pBaseEnergy),
            GetMaxEnergy(leader),
            DataManager.pInstance._ReplenishTime)
        {
            pNextRefill = nextRefill.Length == 0 ? RefillClock.NoRefill : Utilities.ParseDateTime(nextRefill),
        };
    }
}
