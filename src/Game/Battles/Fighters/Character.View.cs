/*
 * Turns what happens to a fighter into floating text, effects, sounds and events. Initialize
 * stores this component as the fighter's View, so the fighter's rules reach the screen through
 * these explicit interface members, which a caller holding a Character cannot use without a cast.
 * Parts of the display may be missing: without a battle screen the floating texts are left out,
 * while sounds and events still go out.
 */
namespace Brindlemoor.Battles;

public partial class Character : IFighterView
{
    void IFighterView.Dodged(Fighter attacker)
    {
        UiBattle? battleScreen = pBattleScreen;
        if (battleScreen != null)
        {
            // There may be no row for DODGE. The text is still shown then, only without the row's
            // effects.
            StatChangeEffects? statEffects = BattleManager.pInstance!.GetStatChangeEffects(StatChangeType.DODGE);
            ShowTextNow(battleScreen._DodgeText, FloatingText.Good, statEffects);
            SceneObject? effect = CreateFx(statEffects?._StatChangeFx);
            if (effect != null && effect.TryGet(out DodgeEffects? dodge))
            {
                dodge.Mirror(_UiCharacterBattle!);
            }
        }
    }

    void IFighterView.TookCriticalHit(Fighter attacker)
    {
        UiBattle? battleScreen = pBattleScreen;
        if (battleScreen != null)
        {
            Enqueue(
                battleScreen._CriticalHitText.GetLocalizedString(),
                FloatingText.Bad,
                pTop,
                BattleManager.pInstance!.GetStatChangeEffects(StatChangeType.CRITICAL));
        }
    }

    void IFighterView.Leeched(Fighter attacker)
    {
        UiBattle? battleScreen = pBattleScreen;
        if (battleScreen != null)
        {
            ShowTextNow(battleScreen._LeechText, FloatingText.Good);
        }
    }

    void IFighterView.OnHit(Fighter attacker, bool isSpecial, bool isCritical)
    {
        if (_UiCharacterBattle == null)
        {
            return;
        }
        BattleManager battle = BattleManager.pInstance!;
        // Looks at the fighter being hit, not at the attacker: under DOUBLE_DAMAGE even an
        // ordinary hit shows the critical effect. It comes in addition to the element's effect
        // below.
        if (isCritical || pFighter.HasModifier(ModifierType.DOUBLE_DAMAGE))
        {
            CreateFx(battle.GetStatChangeEffects(StatChangeType.CRITICAL)?._StatChangeFx);
        }
        SceneObject? effect = CreateFx(isSpecial ? battle.GetElementSpecialAbilityFx(attacker.Element) : battle.GetElementHitFx(attacker.Element));
        if (effect != null && !isSpecial)
        {
            // A random turn around the Z axis keeps repeated hits from looking alike. Effects of
            // specials keep the rotation they were made with.
            effect.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, Runtime.Current.Random.Range(0f, MathF.Tau));
        }
        BattleSound.Play(pCharacterData.pInfo?._TakeHitSFX);
    }

    void IFighterView.StatChanged(StatType stat, float change, bool isDisplayed)
    {
        if (isDisplayed && change != 0f && pBattleScreen != null)
        {
            // A number without an icon stands for health.
            StatChangeEffects? iconEffects = stat == StatType.HEALTH
                ? null
                : new StatChangeEffects { _Sprite = DataManager.pInstance.GetStatConfig(stat)?._Icon };
            // The format rounds to a whole number and adds no plus sign: 12 gives "12" and -7.6
            // gives "-8". Gains are told apart by the Good style.
            string text = change.ToString("0", System.Globalization.CultureInfo.InvariantCulture);
            Enqueue(text, change > 0f ? FloatingText.Good : FloatingText.Bad, _UiCharacterBattle!._Doll!.pPosition, iconEffects);
        }
        // Raised for hidden and zero changes too, so listeners must not take it as a sign that a
        // number was shown.
        StatChangedEvent?.Invoke(stat, change);
    }

    void IFighterView.SpecialsChanged() => SpecialChangedEvent?.Invoke();

    void IFighterView.AttackFinished()
    {
        ResetIncrementer();
        BattleSound.Play(pCharacterData.pInfo?._AttackSFX);
    }

    void IFighterView.Died()
    {
        if (_UiCharacterBattle != null)
        {
            _UiCharacterBattle.ShowHealthBar(false);
            if (_UiCharacterBattle._Reticle != null)
            {
                _UiCharacterBattle._Reticle.ShowReticle(false);
            }
        }
        ShowDead(true);
        BattleSound.Play(pCharacterData.pInfo?._DefeatSFX);
        // Death is static and therefore passes the character along, whereas ReviveEvent is raised
        // on the one that revived.
        Death?.Invoke(this);
    }

    void IFighterView.Revived()
    {
        ShowDead(false);
        BattleSound.Play(GameManager.pInstance == null ? null : GameManager.pInstance._LevelSounds._ReviveSFX);
        ReviveEvent?.Invoke();
    }

    void IFighterView.ModifierAttached(FighterModifier modifier) => ModifierBase.Attach(this, modifier);
}
