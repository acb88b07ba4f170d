/*
 * Connects a fighter's modifier to its visible effect. Attach picks the component class, and Setup
 * subscribes to the modifier. The first Acted event loads the effect from its bundle, and
 * OnFXLoaded creates and plays it; later events reuse the same object. Ended destroys the
 * component, and OnDestroyed then unsubscribes and removes the effect. Subclasses change the
 * parent, the way of playing, or what happens at the beginning and the end.
 */
using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>Shows the effect of a board modifier on a fighter. What the modifier does is decided by the rules.</summary>
public class ModifierBase : VlxBehaviour
{
    private const string HIT = "Hit";

    protected Character mCharacter = null!;
    protected FighterModifier mModifier = null!;

    /// <summary>
    /// Keeps further Acted events from starting a second load. They are not queued: the effect
    /// plays once when loading completes.
    /// </summary>
    private bool mIsLoading;

    /// <summary>The visible effect, or null until it has been loaded.</summary>
    public SceneObject? pHitFx { get; private set; }

    /// <summary>Parent of the effect: the centre of a team, or the fighter.</summary>
    protected virtual Transform FxParent
    {
        get
        {
            BattleManager? battle = BattleManager.pInstance;
            UiBattle? screen = battle == null ? null : battle._UiBattle;
            // An area effect belongs to the team's centre, so ENEMY_AOE in SOLO_TITAN mode yields
            // _TitanSlotsFxHolder. Other target types, or a missing battle screen, yield null and
            // thus the fighter itself.
            Transform? teamCenter = mModifier.Data._TargetType switch
            {
                TargetType.ENEMY_AOE when screen != null => GameManager.pGameMode == GameMode.SOLO_TITAN
                    ? screen._TitanSlotsFxHolder
                    : screen._EnemySlotsFxHolder,
                TargetType.FRIENDLY_AOE when screen != null => screen._UserSlotsFxHolder,
                _ => null,
            };
            return teamCenter == null ? mCharacter.Transform : teamCenter;
        }
    }

    /// <summary>Adds the component that shows a modifier to its fighter.</summary>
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
        // Has to follow at once, since the component's fields are null until Setup fills them and
        // OnDestroyed relies on mModifier.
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

    /// <summary>Plays the effect and then hides it, unless the modifier's data keeps it visible.</summary>
    protected virtual void PlayFx()
    {
        float length = 0f;
        UIAnim2D? animation = pHitFx!.GetBelow<UIAnim2D>();
        if (animation != null)
        {
            animation.Play(HIT, 0);
            // The first entry determines the time until hiding: a length of 0.8 hides the effect
            // after 0.8 seconds. Without an animation or entries the delay is 0.
            length = animation._Anims.Length == 0 ? 0f : animation._Anims[0]._Length;
        }
        if (!mModifier.Data._PersistFXForTurns && IsActiveAndEnabled)
        {
            StartRoutine(HideFx(length));
        }
    }

    /// <summary>
    /// Destroys only this component, not the fighter; the cleanup follows in OnDestroyed.
    /// </summary>
    protected virtual void OnEnded() => Destroy(this);

    private void ShowFx()
    {
        if (pHitFx != null)
        {
            pHitFx.IsActive = true;
            // An effect that is already loaded plays even on a dead fighter; only loading is
            // refused for the dead and for an empty path.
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
        // The callback also reports other events, such as progress; only the two final ones may
        // end the loading state.
        if (inEvent is not (ResourceLoadEvent.COMPLETE or ResourceLoadEvent.ERROR))
        {
            return;
        }
        // Reset after an error too, so that the next Acted event can try again.
        mIsLoading = false;
        if (inObject is not SceneObject template)
        {
            return;
        }
        // The modifier may have ended during loading. No effect is created then that could hold
        // the BundleReference, so the bundle is unloaded directly.
        if (this == null)
        {
            ResourceManager.Unload(inURL);
            return;
        }
        pHitFx = Instantiate(template, FxParent);
        BundleReference.Add(pHitFx, inURL);
        PlayFx();
    }

    private IEnumerator HideFx(float delay)
    {
        yield return Wait.Seconds(delay);
        // The effect may have been destroyed during the wait.
        if (pHitFx != null)
        {
            pHitFx.IsActive = false;
        }
    }
}

/// <summary>Shows the effect on the fighter's figure.</summary>
public class FigureModifier : ModifierBase
{
    /// <summary>
    /// Falls back to the general choice if the figure or its holder is missing.
    /// </summary>
    protected override Transform FxParent =>
        mCharacter._UiCharacterBattle != null && mCharacter._UiCharacterBattle._ObjectHolder != null
            ? mCharacter._UiCharacterBattle._ObjectHolder
            : base.FxParent;
}

/// <summary>Shows the effect above the fighter as long as the modifier lasts.</summary>
public class DoubleDamageModifier : ModifierBase
{
    protected override Transform FxParent => mCharacter.Transform;

    /// <summary>
    /// Starts neither an animation nor HideFx, so the effect stays until the component is
    /// destroyed. It is raised by the figure's height: a fighter at Y 100 with a height of 180 gets
    /// it at Y 280.
    /// </summary>
    protected override void PlayFx()
    {
        if (mCharacter._UiCharacterBattle != null)
        {
            pHitFx!.Transform.Position = mCharacter.Transform.Position + new Vector3(0f, mCharacter._UiCharacterBattle.pSize.Y, 0f);
        }
    }
}

/// <summary>Shows the fighter as a small, harmless creature as long as the modifier lasts.</summary>
public class HexModifier : ModifierBase
{
    protected override void Setup(Character character, FighterModifier modifier)
    {
        // Must come first, because TurnIntoPocklin reads mCharacter. The figure changes
        // immediately, without waiting for Acted.
        base.Setup(character, modifier);
        TurnIntoPocklin(true);
    }

    protected override void OnEnded()
    {
        // Restores the figure before the base method destroys this component.
        TurnIntoPocklin(false);
        base.OnEnded();
    }

    private void TurnIntoPocklin(bool isHexed)
    {
        if (mCharacter._UiCharacterBattle != null)
        {
            mCharacter._UiCharacterBattle.TransformIntoPocklin(isHexed);
        }
    }
}
