using Veltrix.Pet;

namespace Veltrix.Avatars;

// Health and air, hits, and effects.
public partial class AvatarController
{
    private const string HEALTH = "HEALTH";
    private const string RESPAWN = "Respawn";

    private readonly List<WorldRenderer> mActiveRenderers = [];
    private bool mHealthInitialized;
    private float mImmuneTimer;
    private float mFlashingTimer;
    private float mFlashingInterval;

    /// <summary>Whether the figure can't be hurt now.</summary>
    public bool pImmune => mImmuneTimer > 0f;

    public bool pCanRegenHealth { get; set; }

    /// <summary>Hurts the player's figure, or its pet if there is one. If no health is left, the figure is moved to a random respawn point.</summary>
    public void TakeHit(float damage, SceneObject? go)
    {
        if (!pIsCurrentPlayer || damage == 0f || pImmune || mState is AvatarState.NONE or AvatarState.PAUSED)
        {
            return;
        }
        OnTakeDamage?.Invoke(go, ref damage);
        bool hasPet = FindPet(out SanctuaryPet? pet);
        if (!hasPet && _Stats is not null)
        {
            _Stats._CurrentHealth = Math.Max(0f, _Stats._CurrentHealth - damage);
        }
        if (hasPet ? pet!.pIsExhausted : _Stats is { _CurrentHealth: 0f })
        {
            SceneObject[] respawnPoints = Finder.AllByTag(RESPAWN);
            if (respawnPoints.Length > 0)
            {
                AvAvatar.TeleportToObject(respawnPoints[Runtime.Current.Random.Range(0, respawnPoints.Length)], 0f, true, 0f);
            }
        }
        if (_Stats is not null)
        {
            OnAvatarHealth?.Invoke(_Stats._CurrentHealth);
        }
        mImmuneTimer = _FireballImmuneTime;
    }

    /// <param name="isImmune">Whether the figure becomes immune, or stops being so.</param>
    /// <param name="inImmuneTime">Duration in seconds; -1 for the same time as after a hit.</param>
    public void SetImmune(bool isImmune, float inImmuneTime) =>
        mImmuneTimer = !isImmune ? -1f : inImmuneTime == -1f ? _FireballImmuneTime : inImmuneTime;

    public void UpdateImmunity()
    {
        if (mImmuneTimer > 0f)
        {
            mImmuneTimer -= Runtime.Current.Time.Delta;
            mImmuneTimer = mImmuneTimer < 0f ? -1f : mImmuneTimer;
        }
    }

    public void SetFlashInterval(float interval) => mFlashingInterval = interval;

    /// <summary>Makes the model blink until <see cref="StopFlashing"/>.</summary>
    public void StartFlashing(float interval)
    {
        StopFlashing();
        mFlashingTimer = mFlashingInterval = interval;
        if (_MainRoot != null)
        {
            mActiveRenderers.AddRange(Array.FindAll(_MainRoot.GetAllBelow<WorldRenderer>(), static renderer => renderer.Enabled));
        }
    }

    public void StopFlashing()
    {
        mFlashingTimer = 0f;
        ShowRenderers(static _ => true);
        mActiveRenderers.Clear();
    }

    /// <summary>Creates a copy of an effect at a position.</summary>
    public virtual SceneObject? PlayParticles(SceneObject? pfx, Vector3 pos)
    {
        if (pfx == null)
        {
            return null;
        }
        SceneObject effect = Instantiate(pfx);
        effect.Transform.Position = pos;
        effect.Transform.Rotation = Quaternion.Identity;
        return effect;
    }

    public virtual void StopParticles(SceneObject? pfx) => Destroy(pfx);

    /// <summary>Does nothing; can be overridden to show an effect.</summary>
    public virtual void PlayParticleAtPos(SceneObject? pfx, Vector3 pos, Quaternion rot)
    {
    }

    public void OnCoinsReceived()
    {
        SceneObject? effect = PlayParticles(_CoinsReceivedPrtPrefab, transform.Position + _CoinsReceivedPrtOffset);
        if (effect != null)
        {
            effect.Transform.SetParent(transform);
            effect.IsActive = true;
        }
    }

    /// <summary>Sets the health according to the player's level, as soon as that is loaded.</summary>
    private void SetUpHealth()
    {
        if (mHealthInitialized || _Stats is null || !UserRankData.pIsReady)
        {
            return;
        }
        mHealthInitialized = pCanRegenHealth = true;
        _Stats._CurrentHealth = _Stats._MaxHealth = UserRankData.GetAttribute(UserRankData.pInstance?.RankID ?? 1, HEALTH, 0f, orLower: true);
        _Stats._CurrentAir = _Stats._MaxAir;
    }

    private void UpdateHealthAndAir(float seconds)
    {
        if (_Stats is null)
        {
            return;
        }
        if (pCanRegenHealth && AvAvatar.pLevelState != AvatarLevelState.RACING)
        {
            _Stats._CurrentHealth = Math.Min(_Stats._MaxHealth, _Stats._CurrentHealth + (_Stats._HealthRegenRate * seconds));
        }
        if (mSubState != AvatarSubState.UWSWIMMING && mState is not (AvatarState.NONE or AvatarState.PAUSED) && !ResourceManager.pLevelLoadingScreen)
        {
            _Stats._CurrentAir = Math.Min(_Stats._MaxAir, _Stats._CurrentAir - (_Stats._AirUseRate * seconds));
        }
    }

    private void UpdateFlashing(float seconds)
    {
        if (mFlashingTimer <= 0f)
        {
            return;
        }
        mFlashingTimer -= seconds;
        if (mFlashingTimer <= 0f)
        {
            ShowRenderers(static renderer => !renderer.Enabled);
            mFlashingTimer = mFlashingInterval;
        }
    }

    private void ShowRenderers(Func<WorldRenderer, bool> isShown)
    {
        foreach (WorldRenderer renderer in mActiveRenderers)
        {
            // A renderer is gone if the figure has changed its clothes meanwhile.
            if (renderer != null)
            {
                renderer.Enabled = isShown(renderer);
            }
        }
    }
}
