using System.Globalization;

namespace Veltrix.Pet;

// Meters, which fall over time, and the moods that depend on them. Only the meters of the player's current pet change.
public partial class SanctuaryPet
{
    /// <summary>Minimum level of the meters.</summary>
    public float _MinPetMeterValue = 0.01f;

    /// <summary>Whether the meters are also saved on their own at regular intervals.</summary>
    public bool _UseMeterAutoSaving;

    /// <summary>In seconds.</summary>
    public float _MeterAutoSaveFrequency = 60f;

    private SanctuaryPetMeterInstance[] mMeterInstances = [];
    private float mUpdateTimer;
    private float mMeterAutoSaveTimer;
    private bool mIsMeterDirty;

    /// <summary>The avatar whose damage the pet also takes.</summary>
    private AvatarController? mDamageSharingAvatar;

    /// <summary>Whether its meters are paused.</summary>
    public bool pMeterPaused { get; set; }

    /// <summary>Whether it has no health left.</summary>
    public bool pIsExhausted { get; set; }

    /// <summary>Display that shows its meters.</summary>
    public IPetMeterDisplay? pUiPetMeter { get; set; }

    public static SanctuaryPetMeterType? GetMeterTypeByKey(string key) =>
        Enum.TryParse(key, ignoreCase: true, out SanctuaryPetMeterType type) && !char.IsAsciiDigit(key[0]) ? type : null;

    public float GetMeterValue(SanctuaryPetMeterType type)
    {
        if (GetPetMeter(type) is { } meter)
        {
            return meter.mMeterValData.Value;
        }
        if (mMeterInstances.Length > 0)
        {
            VlxDebug.LogError("Meter not found " + type);
        }
        return 0f;
    }

    public SanctuaryPetMeterInstance? GetPetMeter(SanctuaryPetMeterType type)
    {
        foreach (SanctuaryPetMeterInstance meter in mMeterInstances)
        {
            if (meter.mMeterTypeInfo._Type == type)
            {
                return meter;
            }
        }
        return null;
    }

    public bool IsMeterFull(SanctuaryPetMeterType type) => pData is { } data && SanctuaryData.GetMaxMeter(type, data) <= GetMeterValue(type);

    /// <param name="type">The meter.</param>
    /// <param name="val">The new level, which is limited to the range between minimum and maximum.</param>
    /// <param name="forceUpdate">Whether to change it even while the meters are paused.</param>
    public void SetMeter(SanctuaryPetMeterType type, float val, bool forceUpdate)
    {
        if (GetPetMeter(type) is { } meter)
        {
            SetMeter(meter, val, forceUpdate);
        }
    }

    public void SetMeter(SanctuaryPetMeterInstance meter, float val, bool forceUpdate)
    {
        if ((pMeterPaused && !forceUpdate) || !float.IsFinite(val))
        {
            return;
        }
        SanctuaryPetMeterInfo info = meter.mMeterTypeInfo;
        if (!info._LocalOnly && pIsRankDataReady)
        {
            val = Math.Max(_MinPetMeterValue, Math.Min(val, SanctuaryData.GetMaxMeter(info._Type, pData!)));
        }
        meter.mMeterValData.Value = val;
        if (info._MeterIdx >= 0 && !IsNullOrDestroyed(pUiPetMeter))
        {
            pUiPetMeter.SetMeter(info._Type, val);
        }
        if (info._Type == SanctuaryPetMeterType.HEALTH)
        {
            pIsExhausted = val <= _MinPetMeterValue;
        }
        ApplyMeter();
    }

    public void UpdateMeter(SanctuaryPetMeterType type, float deltaVal)
    {
        if (GetPetMeter(type) is { } meter)
        {
            UpdateMeter(meter, deltaVal);
        }
    }

    public void UpdateMeter(SanctuaryPetMeterInstance meter, float deltaVal)
    {
        if (pIsCurrent && deltaVal != 0f)
        {
            SetMeter(meter, meter.mMeterValData.Value + deltaVal, forceUpdate: false);
        }
    }

    /// <summary>Limits all levels to their valid range, and updates the display and the moods.</summary>
    public void UpdateAllMeters()
    {
        if (!pIsCurrent)
        {
            return;
        }
        foreach (SanctuaryPetMeterInstance meter in mMeterInstances)
        {
            SetMeter(meter, meter.mMeterValData.Value, forceUpdate: false);
        }
    }

    /// <summary>Sets the moods according to the meters.</summary>
    public virtual void ApplyMeter()
    {
        if (!pIsRankDataReady || mTypeSettings is not { } rules)
        {
            return;
        }
        float happiness = GetMeterFraction(SanctuaryPetMeterType.HAPPINESS);
        Character_Mood mood = happiness >= rules._FiredUpThreshold ? Character_Mood.firedup
            : happiness >= rules._HappyThreshold ? Character_Mood.happy
            : Character_Mood.angry;
        SetMood(mood, true);
        SetMood(Character_Mood.tired, GetMeterFraction(SanctuaryPetMeterType.ENERGY) <= rules._TiredThreshold);
    }

    /// <summary>Slows down a meter by a fraction, such as 0.25 for a quarter, for all pets with the same rules.</summary>
    public void SetDecreaseRateMultiplier(SanctuaryPetMeterType type, float multiplier)
    {
        if (GetPetMeter(type) is { } meter)
        {
            meter.mMeterTypeInfo._DecreaseRateMultiplier = multiplier;
            mUpdateTimer = 0f;
        }
    }

    public float GetDecreaseRateMultiplier(SanctuaryPetMeterType type) => GetPetMeter(type)?.mMeterTypeInfo._DecreaseRateMultiplier ?? 0f;

    /// <summary>Called when the player wears something else, which may slow down the meters.</summary>
    public void OnModifersUpdated() =>
        Array.ForEach(mMeterInstances, meter => meter.mMeterTypeInfo._DecreaseRateAttributeMultiplier = GetDecreaseRateAttributeMultiplier(meter));

    /// <summary>Returns by how much the things that the player wears slow down a meter.</summary>
    public float GetDecreaseRateAttributeMultiplier(SanctuaryPetMeterInstance meter)
    {
        float sum = 0f;
        if (!pIsCurrent || pLocalController == null)
        {
            return sum;
        }
        string key = meter.mMeterTypeInfo._Type.ToString();
        foreach (AvatarDataPart part in AvatarData.pInstanceInfo.mInstance?.Part ?? [])
        {
            foreach (AvatarPartAttribute attribute in part.Attributes ?? [])
            {
                if (string.Equals(attribute.Key, key, StringComparison.OrdinalIgnoreCase)
                    && float.TryParse(attribute.Value, NumberStyles.Float, CultureInfo.InvariantCulture, out float value) && float.IsFinite(value))
                {
                    sum += value;
                }
            }
        }
        return sum;
    }

    /// <summary>Returns the speed factor of its mood for rides.</summary>
    public float GetMountedSpeedModifer() => FindSpeedModifier()?._Mounted ?? 1f;

    /// <summary>Returns the speed factor of its mood for flights.</summary>
    public float GetFlightSpeedModifer() => FindSpeedModifier()?._Flight ?? 1f;

    /// <summary>From now on, damage to the player's avatar also reduces the pet's health.</summary>
    public void RegisterAvatarDamage()
    {
        UnregisterAvatarDamage();
        mDamageSharingAvatar = pLocalController;
        if (mDamageSharingAvatar != null)
        {
            mDamageSharingAvatar.OnTakeDamage += OnAvatarTakeDamage;
        }
    }

    public void UnregisterAvatarDamage()
    {
        if (mDamageSharingAvatar != null)
        {
            mDamageSharingAvatar.OnTakeDamage -= OnAvatarTakeDamage;
        }
        mDamageSharingAvatar = null;
    }

    private void OnAvatarTakeDamage(SceneObject? source, ref float damage) => UpdateMeter(SanctuaryPetMeterType.HEALTH, -damage);

    /// <summary>Whether the data for calculating the maximum levels is loaded.</summary>
    private bool pIsRankDataReady => pData is not null && UserRankData.pIsReady && SanctuaryManager.pCurPetData is not null;

    /// <summary>Returns how full a meter is, from 0 to 1. A meter that the pet's type doesn't have counts as full.</summary>
    private float GetMeterFraction(SanctuaryPetMeterType type)
    {
        float maximum = SanctuaryData.GetMaxMeter(type, SanctuaryManager.pCurPetData!);
        return maximum > 0f && GetPetMeter(type) is { } meter ? meter.mMeterValData.Value / maximum : 1f;
    }

    private SanctuaryPetSpeedModifier? FindSpeedModifier()
    {
        foreach (SanctuaryPetSpeedModifier modifier in mTypeSettings?._SpeedModifers ?? [])
        {
            if (HasMood(modifier._Mood))
            {
                return modifier;
            }
        }
        return null;
    }

    /// <summary>Saves the meters if they have changed.</summary>
    internal void SaveMeters()
    {
        mMeterAutoSaveTimer = 0f;
        if (mIsMeterDirty && pData is { } data)
        {
            mIsMeterDirty = false;
            data.SaveDataReal(savePetMeterAlone: true);
        }
    }

    private void UpdateMeterTimer()
    {
        if (pMeterPaused || pData is null || mTypeSettings is not { } rules)
        {
            return;
        }
        float seconds = Runtime.Current.Time.Delta;
        mUpdateTimer += seconds;
        if (mUpdateTimer >= rules._UpdateFrequency && mMeterInstances.Length > 0)
        {
            bool hasExpired = false;
            foreach (SanctuaryPetMeterInstance meter in mMeterInstances)
            {
                SanctuaryPetMeterInfo info = meter.mMeterTypeInfo;
                if (pData.pFoodEffect.TryGetValue((int)info._Type, out DateTime end))
                {
                    if (end > ServerTime.pCurrentTime)
                    {
                        continue;
                    }
                    pData.pFoodEffect.Remove((int)info._Type);
                    hasExpired = true;
                }
                UpdateMeter(meter, -(info.GetDecreaseRate(pData, GetMeterValue) * mUpdateTimer));
            }
            mUpdateTimer = 0f;
            if (hasExpired)
            {
                pData.SaveData();
            }
            // SaveData saves the meters too.
            mIsMeterDirty = !hasExpired && (mIsMeterDirty || _UseMeterAutoSaving);
        }
        if (_UseMeterAutoSaving && (mMeterAutoSaveTimer += seconds) >= _MeterAutoSaveFrequency)
        {
            SaveMeters();
        }
    }
}
