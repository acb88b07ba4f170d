/*
 * Plays the announcement of a special between two battle events. SpecialStarted leads to Show,
 * which fills the background, figure and banner and then activates the object. The animation ends
 * in AbilityAnimatonFinished, which closes the display and raises AnimationFinished. SpecialEnded
 * closes it too, but without raising that event.
 */
using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>Announces a special with an animation. The battle waits until the animation has ended.</summary>
public partial class UiAbilityDisplay : UI
{
    /// <summary>Parent of the background for the caster's element.</summary>
    public UIWidget? _ElementalBackground;
    public UIFigure? _Character;

    /// <summary>Shows the name of the special.</summary>
    public UIWidget? _Banner;

    /// <summary>
    /// Instance made for the current special; destroyed by Close or when the next background is
    /// made.
    /// </summary>
    private SceneObject? mCurrentAbilityBackgroundObject;

    /// <summary>
    /// Static, so listeners stay attached until they unsubscribe, even when this display is gone.
    /// </summary>
    public static event Action? AnimationFinished;

    public void Show(Character caster, int abilityIndex)
    {
        ElementType element = caster.pCharacterData.pElementType;
        ShowBackground(element);
        if (_Character != null)
        {
            _Character.ShowFigure(caster.pCharacterData);
        }
        bool isEnemy = caster.pTeam == Team.ENEMY;
        if (_Banner != null)
        {
            List<SpecialAbility> specials = caster.pFighter.Specials;
            // An index past the end gives an empty banner: index 1 with a single special shows no
            // name.
            _Banner.pText = abilityIndex < specials.Count ? specials[abilityIndex].pData.pName : "";
            _Banner.pTextColor = GameData.pInstance == null ? Color.White : GameData.pInstance.GetElementColor(element);
            _Banner._Text!.Align = isEnemy ? Alignment.Right : Alignment.Left;
        }
        Owner.IsActive = true;
        if (TryGet(out GraphPlayer? animator))
        {
            animator.SetBool("Reversed", isEnemy);
        }
        else
        {
            // Without an animator nothing would report the end, so it is reported at once and the
            // battle does not wait. The sound below still plays.
            AbilityAnimatonFinished();
        }
        BattleSound.Play(caster.pCharacterData.pInfo?._AbilitySFX);
    }

    /// <summary>Called by the banner's animation at its end.</summary>
    public void AbilityAnimatonFinished()
    {
        // Closing comes first, so a listener that shows the next special at once does not have it
        // closed again.
        Close();
        AnimationFinished?.Invoke();
    }

    /// <summary>Closes the display. Also called when the animation did not end, because the battle stops waiting for it.</summary>
    private void Close()
    {
        Owner.IsActive = false;
        if (_Character != null)
        {
            _Character.Transform.LocalRotation = Quaternion.Identity;
        }
        if (mCurrentAbilityBackgroundObject != null)
        {
            Destroy(mCurrentAbilityBackgroundObject);
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        BattleManager.SpecialStarted += OnSpecialStarted;
        BattleManager.SpecialEnded += Close;
        // Hidden only after subscribing; the handlers still run while the object is inactive, and
        // Show activates it again.
        Owner.IsActive = false;
    }

    protected override void OnDestroyed()
    {
        BattleManager.SpecialStarted -= OnSpecialStarted;
        BattleManager.SpecialEnded -= Close;
        base.OnDestroyed();
    }

    /// <summary>
    /// The event carries only the caster, so pActiveAbilityIndex must be set before SpecialStarted
    /// is raised.
    /// </summary>
    private void OnSpecialStarted(Character caster) => Show(caster, BattleManager.pInstance!.pActiveAbilityIndex);

    private void ShowBackground(ElementType element)
    {
        BattleManager? battle = BattleManager.pInstance;
        SceneObject? template = battle == null ? null : Array.Find(battle._ElementEffects, effects => effects._ElementType == element)?._AbilityBackground;
        if (_ElementalBackground == null || template == null)
        {
            return;
        }
        if (mCurrentAbilityBackgroundObject != null)
        {
            Destroy(mCurrentAbilityBackgroundObject);
        }
        mCurrentAbilityBackgroundObject = Instantiate(template, _ElementalBackground.Transform);
        // The child is looked up by the enum member's name, so renaming an ElementType member or
        // the child breaks the match, and then nothing is activated.
        Transform? elementTransform = mCurrentAbilityBackgroundObject.Transform.Find(element.ToString());
        if (elementTransform != null)
        {
            elementTransform.Owner.IsActive = true;
        }
    }
}
