/*
 * Fills the widgets of a team card from one Character and refreshes health, special, mask and
 * attack gain. CreateCard ties card and fighter together, then runs the same update methods that
 * later refresh single parts. Those methods read the values from pCharacter on each call and keep
 * no copy, so CreateCard has to run before them. A widget that is not set just skips its part.
 */
using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>The card of a fighter in the player's team.</summary>
public partial class UiCharacterCard : UIWidget
{
    public UIWidget? _ProfileBackground;

    /// <summary>Shows the portrait.</summary>
    public UIWidget? _Card;
    public UIWidget? _Border;
    public UIProgressBar? _HealthBar;

    /// <summary>Shows the turns until the special.</summary>
    public UIWidget? _Countdown;
    public UIWidget? _Element;

    /// <summary>Visible while the special is ready.</summary>
    public UIWidget? _Special;
    public UIWidget? _Mask;
    public SceneObject? _LoadingGear;
    public UiTextScoreIncrementer? _ScoreIncrementer;
    public ReticleTarget? _ReticleTarget;
    public UiActiveStatusEffectsMenu? _ActiveStatusEffectsMenu;
    public UIAnim2D? _EnergySurgeAnim;

    private GraphPlayer? mAnimator;
    private BundleItemData? mBundleitemData;

    /// <summary>
    /// Null until CreateCard has run. ShowSpecialMarker copes with that, while UpdateMask and
    /// SetHealthBarAmount do not.
    /// </summary>
    public Character? pCharacter { get; private set; }

    /// <summary>
    /// Falls back to white without GameData; otherwise it needs pCharacter to be set.
    /// </summary>
    private Color pElementColor => GameData.pInstance == null ? Color.White : GameData.pInstance.GetElementColor(pCharacter!.pCharacterData.pElementType);

    /// <summary>
    /// Only the first special counts for the card; a fighter without specials gives null, which
    /// leaves the countdown text empty.
    /// </summary>
    private SpecialAbility? pSpecial => pCharacter!.pFighter.Specials is [var first, ..] ? first : null;

    /// <summary>Connects the card to a fighter.</summary>
    public void CreateCard(Character character)
    {
        // Runs while pCharacter still holds the previous fighter. Subscribe comes last, when the
        // new fighter is set and its values are already shown.
        Unsubscribe();
        pCharacter = character;
        character.pCharacterCard = this;
        mAnimator = Get<GraphPlayer>();
        ShowPortrait();
        ShowElement();
        if (_ScoreIncrementer != null && BattleManager.pInstance != null && BattleManager.pInstance._UiBattle != null)
        {
            // Without a battle UI, the incrementer keeps its own duration.
            _ScoreIncrementer._IncrementDuration = BattleManager.pInstance._UiBattle._AttackIncrementerTime;
        }
        // Stops and hides a count left over from the fighter shown before.
        ResetIncrementer();
        ShowTarget(false, TargetType.FRIENDLY);
        if (_Countdown != null)
        {
            _Countdown.pTextColor = pElementColor;
        }
        if (_ActiveStatusEffectsMenu != null)
        {
            _ActiveStatusEffectsMenu.Initialize(character.pFighter.Effects);
        }
        SetHealthBarAmount();
        UpdateMask();
        UpdateSpecial();
        Subscribe();
    }

    public void ShowTarget(bool active, TargetType type)
    {
        if (_ReticleTarget != null)
        {
            _ReticleTarget.SetTargetType(type);
            _ReticleTarget.ShowReticle(active);
        }
    }

    public void SetMask(bool active)
    {
        if (_Mask != null)
        {
            _Mask.pVisible = active;
        }
    }

    /// <summary>Masks defeated fighters. While a special waits for its target, all fighters except its caster are masked.</summary>
    public void UpdateMask()
    {
        Character? caster = BattleManager.pInstance == null ? null : BattleManager.pInstance.pActiveAbilityCharacter;
        // While an ability has a caster, death plays no part: the caster's card stays unmasked and
        // the others are masked. Without a caster, only death decides.
        SetMask(caster == null ? pCharacter!.pIsDead : caster != pCharacter);
    }

    /// <summary>Shows whether the special is ready, or in how many turns it will be.</summary>
    public void UpdateSpecial()
    {
        if (_Special == null || _Countdown == null)
        {
            return;
        }
        // Has to come first, because the animator flag and the sound below read the visibility
        // that it sets.
        ShowSpecialMarker();
        if (mAnimator != null)
        {
            mAnimator.SetBool("bSpecial", _Special.pVisible);
        }
        _Countdown.pText = pSpecial is { } special ? $"{special.pCurrentCooldown}" : "";
        GameManager? game = GameManager.pInstance;
        // The sound plays on each call that finds the special ready. To refresh the marker
        // silently, call ShowSpecialMarker instead.
        if (_Special.pVisible && game != null)
        {
            BattleSound.Play(game._LevelSounds._AbilityAvailableSFX);
        }
    }

    public void ShowSpecialMarker()
    {
        if (_Special != null)
        {
            // A defeated fighter never shows the marker, whatever the state of its special.
            _Special.pVisible = pCharacter != null && !pCharacter.pIsDead && pCharacter.pFighter.IsSpecialAvailable(pSpecial);
        }
    }

    public void SetHealthBarAmount()
    {
        if (_HealthBar != null)
        {
            Stat health = pCharacter!.pCurrentStats._Health;
            // Limits only the number in the text: a value of -5 with a total of 120 reads "0/120".
            float shownHealth = Math.Clamp(health.pCurrentValue, 0f, health.pTotalValue);
            _HealthBar.pProgress = health.pCurrentValue / health.pTotalValue;
            // At most two decimals are shown, so 37.456 of 120 reads "37.46/120". The invariant
            // culture keeps the point as the decimal sign in every language.
            _HealthBar.pText = string.Create(CultureInfo.InvariantCulture, $"{shownHealth:0.##}/{health.pTotalValue:0.##}");
        }
    }

    public void ResetIncrementer()
    {
        if (_ScoreIncrementer != null)
        {
            _ScoreIncrementer.Clear();
        }
    }

    /// <summary>Counts up the increase of the fighter's attack; other stats are ignored.</summary>
    public void ShowIncrementalIncrease(StatType stat, float value)
    {
        if (stat == StatType.ATTACK && _ScoreIncrementer != null)
        {
            if (_ScoreIncrementer._Text != null)
            {
                _ScoreIncrementer._Text.Color = pElementColor;
            }
            // The cast drops the fraction, so 12.9 adds 12. If the text shows 10 with 5 still to
            // come, the count then runs from 10 to 27.
            _ScoreIncrementer.IncrementScore((int)value);
        }
    }

    /// <summary>Plays the animation in which the word's energy reaches the card.</summary>
    public void PlayEnergySurgeAnim()
    {
        if (_EnergySurgeAnim != null)
        {
            // The animation is looked up by name, so renaming one in the asset means changing it
            // here too.
            string name = pCharacter!.pCharacterData.pElementType switch
            {
                ElementType.EARTH => "Earth",
                ElementType.FIRE => "Fire",
                ElementType.LIGHTNING => "Lightning",
                ElementType.WATER => "Water",
                _ => "",
            };
            _EnergySurgeAnim.Play(_EnergySurgeAnim.GetIndex(name), randomStart: true);
        }
    }
}
