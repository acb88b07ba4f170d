using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>Shows a board modifier that works on a fighter; what it does is the rules' business.</summary>
public class ModifierBase : VlxBehaviour
{
    private const string HIT = "Hit";

    protected Character mCharacter = null!;
    protected FighterModifier mModifier = null!;

    private bool mIsLoading;

    /// <summary>The effect that is seen, once it has been loaded.</summary>
    public SceneObject? pHitFx { get; private set; }

    /// <summary>Where the effect appears: in a team's middle, or at the fighter.</summary>
    protected virtual Transform FxParent
    {
        get
        {
            BattleManager? battle = BattleManager.pInstance;
            UiBattle? screen = battle == null ? null : battle._UiBattle;
            Transform? middle = mModifier.Data._TargetType switch
            {
                TargetType.ENEMY_AOE when screen != null => GameManager.pGameMode == GameMode.SOLO_TITAN ? screen._TitanSlotsFxHolder : screen._EnemySlotsFxHolder,
                TargetType.FRIENDLY_AOE when screen != null => screen._UserSlotsFxHolder,
                _ => null,
            };
            return middle == null ? mCharacter.Transform : middle;
        }
    }

    /// <summary>Adds the view of a modifier to its fighter.</summary>
    public static void Attach(Character character, FighterModifier modifier)
    {
        SceneObject owner = character.Owner;
        ModifierBase view = modifier.Data._Type switch
        {
            ModifierType.DOUBLE_DAMAGE => owner.Add<DoubleDamageModifier>(),
            ModifierType.HEX => owner.Add<HexModifier>(),
            ModifierType.FREEZE_ENEMY or ModifierType.INVULNERABILITY or ModifierType.CURSED or ModifierType.MAGIC_MISSILE => owner.Add<FigureModifier>(),
            _ => owner.Add<ModifierBase>(),
        };
        view.Setup(character, modifier);
    }

    protected virtual void Setup(Character character, FighterModifier modifier)
    {
        mCharacter = character;
        mModifier = modifier;
        modifier.Acted += ShowFx;
        modifier.Ended += OnEnded;
    }

    protected override void OnDestroyed()
    {
        mModifier.Acted -= ShowFx;
        mModifier.Ended -= OnEnded;
        Destroy(pHitFx);
    }

    /// <summary>Plays the effect; between two plays it can be seen only where its design says so.</summary>
    protected virtual void PlayFx()
    {
        float length = 0f;
        UIAnim2D? animation = pHitFx!.GetBelow<UIAnim2D>();
        if (animation != null)
        {
            animation.Play(HIT, 0);
            length = animation._Anims.Length == 0 ? 0f : animation._Anims[0]._Length;
        }
        if (!mModifier.Data._PersistFXForTurns && IsActiveAndEnabled)
        {
            StartRoutine(HideFx(length));
        }
    }

    protected virtual void OnEnded() => Destroy(this);

    private void ShowFx()
    {
        if (pHitFx != null)
        {
            pHitFx.IsActive = true;
            PlayFx();
        }
        else if (!mIsLoading && !mCharacter.pIsDead && mModifier.Data._HitFxBundlePath.Length > 0)
        {
            mIsLoading = true;
            ResourceManager.LoadAssetFromBundle(mModifier.Data._HitFxBundlePath, OnFXLoaded, typeof(SceneObject));
        }
    }

    private void OnFXLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent is not (ResourceLoadEvent.COMPLETE or ResourceLoadEvent.ERROR))
        {
            return;
        }
        mIsLoading = false;
        if (inObject is not SceneObject template)
        {
            return;
        }
        if (this == null)
        {
            ResourceManager.Unload(inURL);
            return;
        }
        pHitFx = Instantiate(template, FxParent);
        BundleUser.Add(pHitFx, inURL);
        PlayFx();
    }

    private IEnumerator HideFx(float after)
    {
        yield return Wait.Seconds(after);
        if (pHitFx != null)
        {
            pHitFx.IsActive = false;
        }
    }
}

/// <summary>Is seen on the figure itself.</summary>
public class FigureModifier : ModifierBase
{
    protected override Transform FxParent =>
        mCharacter._UiCharacterBattle != null && mCharacter._UiCharacterBattle._ObjectHolder != null ? mCharacter._UiCharacterBattle._ObjectHolder : base.FxParent;
}

/// <summary>Is seen above the fighter all the time.</summary>
public class DoubleDamageModifier : ModifierBase
{
    protected override Transform FxParent => mCharacter.Transform;

    protected override void PlayFx()
    {
        if (mCharacter._UiCharacterBattle != null)
        {
            pHitFx!.Transform.Position = mCharacter.Transform.Position + new Vector3(0f, mCharacter._UiCharacterBattle.pSize.Y, 0f);
        }
    }
}

/// <summary>The fighter is something small and harmless for a while.</summary>
public class HexModifier : ModifierBase
{
    protected override void Setup(Character character, FighterModifier modifier)
    {
        base.Setup(character, modifier);
        TurnIntoPocklin(true);
    }

    protected override void OnEnded()
    {
        TurnIntoPocklin(false);
        base.OnEnded();
    }

    private void TurnIntoPocklin(bool on)
    {
        if (mCharacter._UiCharacterBattle != null)
        {
            mCharacter._UiCharacterBattle.TransformIntoPocklin(on);
        }
    }
}
