using System.Globalization;

namespace Veltrix.Pet;

// Its meters, which fall while it is there, and the moods that come of them. Only the player's present pet's meters change.
public partial class SanctuaryPet
{
    /// <summary>No meter falls below it.</summary>
    public float _MinPetMeterValue = 0.01f;

    /// <summary>The meters are saved now and then, not only with everything else.</summary>
    public bool _UseMeterAutoSaving;

    /// <summary>In seconds.</summary>
    public float _MeterAutoSaveFrequency = 60f;

    private SanctuaryPetMeterInstance[] mMeterInstances = [];
    private float mUpdateTimer;
    private float mMeterAutoSaveTimer;
    private bool mIsMeterDirty;

    /// <summary>The figure whose harm the pet takes.</summary>
    private AvatarController? mHarmed;

    /// <summary>Its meters stand still.</summary>
    public bool pMeterPaused { get; set; }

    /// <summary>It has no health left.</summary>
    public bool pIsExhausted { get; set; }

    /// <summary>Shows its meters.</summary>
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
    /// <param name="val">The new level; it stays between the least and the greatest one.</param>
    /// <param name="forceUpdate">Also while the meters stand still.</param>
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
        if (!info._LocalOnly && pCanRate)
        {
            val = Math.Max(_MinPetMeterValue, Math.Min(val, SanctuaryData.GetMaxMeter(info._Type, pData!)));
        }
        meter.mMeterValData.Value = val;
        if (info._MeterIdx >= 0 && !IsGone(pUiPetMeter))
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

    /// <summary>Brings levels, display and moods into line.</summary>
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

    /// <summary>Finds its moods.</summary>
    public virtual void ApplyMeter()
    {
        if (!pCanRate || mTypeSettings is not { } rules)
        {
            return;
        }
        float happiness = GetShare(SanctuaryPetMeterType.HAPPINESS);
        SetMood(happiness >= rules._FiredUpThreshold ? Character_Mood.firedup : happiness >= rules._HappyThreshold ? Character_Mood.happy : Character_Mood.angry, true);
        SetMood(Character_Mood.tired, GetShare(SanctuaryPetMeterType.ENERGY) <= rules._TiredThreshold);
    }

    /// <summary>Changes how fast a meter falls, for all pets with the same rules.</summary>
    public void SetDecreaseRateMultiplier(SanctuaryPetMeterType type, float multiplier)
    {
        if (GetPetMeter(type) is { } meter)
        {
            meter.mMeterTypeInfo._DecreaseRateMultiplier = multiplier;
            mUpdateTimer = 0f;
        }
    }

    public float GetDecreaseRateMultiplier(SanctuaryPetMeterType type) => GetPetMeter(type)?.mMeterTypeInfo._DecreaseRateMultiplier ?? 0f;

    /// <summary>The player wears something else, which may slow the meters.</summary>
    public void OnModifersUpdated() =>
        Array.ForEach(mMeterInstances, meter => meter.mMeterTypeInfo._DecreaseRateAttributeMultiplier = GetDecreaseRateAttributeMultiplier(meter));

    /// <summary>By how much what the player wears slows the fall of a meter.</summary>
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

    /// <summary>How its mood changes the speed of a ride.</summary>
    public float GetMountedSpeedModifer() => FindSpeedModifier()?._Mounted ?? 1f;

    /// <summary>How its mood changes the speed of a flight.</summary>
    public float GetFlightSpeedModifer() => FindSpeedModifier()?._Flight ?? 1f;

    /// <summary>What hurts the player's figure hurts the pet from now on.</summary>
    public void RegisterAvatarDamage()
    {
        UnregisterAvatarDamage();
        mHarmed = pLocalController;
        if (mHarmed != null)
        {
            mHarmed.OnTakeDamage += OnAvatarTakeDamage;
        }
    }

    public void UnregisterAvatarDamage()
    {
        if (mHarmed != null)
        {
            mHarmed.OnTakeDamage -= OnAvatarTakeDamage;
        }
        mHarmed = null;
    }

    private void OnAvatarTakeDamage(SceneObject? source, ref float damage) => UpdateMeter(SanctuaryPetMeterType.HEALTH, -damage);

    /// <summary>The greatest levels are known.</summary>
    private bool pCanRate => pData is not null && UserRankData.pIsReady && SanctuaryManager.pCurPetData is not null;

    /// <summary>How full a meter is; one that its kind doesn't have counts as full.</summary>
    private float GetShare(SanctuaryPetMeterType type)
    {
        float most = SanctuaryData.GetMaxMeter(type, SanctuaryManager.pCurPetData!);
        return most > 0f && GetPetMeter(type) is { } meter ? meter.mMeterValData.Value / most : 1f;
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

    /// <summary>Saves how full the meters are, if that has changed.</summary>
    internal void SaveMeters()
    {
        mMeterAutoSaveTimer = 0f;
        if (mIsMeterDirty && pData is { } data)
        {
            mIsMeterDirty = false;
            data.SaveDataReal(savePetMeterAlone: true);
        }
    }

    private void PassMeterTime()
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
            mIsMeterDirty = !hasExpired && (mIsMeterDirty || _UseMeterAutoSaving);
        }
        if (_UseMeterAutoSaving && (mMeterAutoSaveTimer += seconds) >= _MeterAutoSaveFrequency)
        {
            SaveMeters();
        }
    }
}
