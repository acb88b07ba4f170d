/*
 * Puts a party and a wave of enemies on the battlefield, then fills a table that maps button names
 * to actions on the fighters and the displays. A click looks up the widget's name, runs the action
 * and raises a counter. That counter, taken modulo the length of a list, picks the hero, the
 * enemy, the word tier and the side for the next action. The fighters live in the lists of
 * BattleManager.pInstance, which must exist before this page starts.
 */
using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>The battlefield without a battle: each button shows one thing that can happen on it.</summary>
public class FightersPage : UI
{
    public UiBattle _Field;
    public UiCharacterDetailsPopup _Details;
    public UiAbilityDisplay _AbilityDisplay;
    public UiWaveWipe _WaveWipe;
    public UiWaveProgress _WaveProgress;

    /// <summary>
    /// Needs at least one entry: the first wave is placed at the start, and the last one comes with
    /// each "Wave" action.
    /// </summary>
    public WaveInfo[] _Waves = [];
    public int[] _Party = [];
    public WordTurnTierData[] _Tiers = [];

    private readonly Dictionary<string, Action> mActions = [];

    /// <summary>Waves for the transition. It announces the next one each time, so each time one more is added.</summary>
    private readonly List<WaveInfo> mAnnouncedWaves = [];
    /// <summary>
    /// Number of actions run so far. With three heroes and two enemies, a count of 4 picks the hero
    /// at index 1 and the enemy at index 0.
    /// </summary>
    private int mActionCount;

    private List<Character> pParty => BattleManager.pInstance!._UserCharacters;

    private List<Character> pEnemies => BattleManager.pInstance!._EnemyCharacters;

    private Character pHero => pParty[mActionCount % pParty.Count];

    private Character pEnemy => pEnemies[mActionCount % pEnemies.Count];

    protected override void OnStarted()
    {
        base.OnStarted();
        BattleManager.pInstance!._UiBattle = _Field;
        _Field.PlaceParty(new BattleConfig { _PartyMembers = [.. Array.ConvertAll(_Party, CreateCharacter)] });
        _Field.CharacterHoldPressed += _Details.SetUpDetails;
        _WaveProgress.SetUpWave(_Waves);
        _Field.SetBattleTexture(_Waves[0]._BackgroundTexturePath);
        mAnnouncedWaves.Add(_Waves[0]);
        // Comes after PlaceParty, because PlaceEnemies also copies the party's fighters into the
        // battle.
        PlaceEnemies(_Waves[0]);
        AddFightActions();
        AddDisplayActions();
    }

    /// <summary>Runs the action of a button, each time with the next fighter.</summary>
    public void Show(string name)
    {
        // A name without an action does nothing and leaves the counter as it is.
        if (mActions.TryGetValue(name, out Action? action))
        {
            action();
            // Raised after the action, so pHero and pEnemy stay the same fighters throughout one
            // action.
            mActionCount++;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData) => Show(widget.Name);

    private static CharacterData CreateCharacter(int index) => CharacterData.GetDataForCharacterIndex(index, level: 3, StarLevel.STAR_2, abilityLevel: 1)!;

    /// <summary>
    /// The factor scales the attacker's current attack value: 40 for "Fell", and 0.3 for each hero
    /// of "All", who strike the same enemy. The attack is prepared with its target before it
    /// begins.
    /// </summary>
    private static void Strike(Character attacker, Character target, float factor = 1f)
    {
        attacker.pFighter.PrepareAttack(attacker.pCurrentStats._Attack.pCurrentValue * factor, target.pFighter);
        attacker.BeginAttack(playAnimation: true);
    }

    private static void ApplyStatusEffect(Character target, Character creator, int condition, int effect)
    {
        // Nothing is applied if there is no status effect for this pair of numbers.
        if (DataManager.pInstance.GetStatusEffect(condition, effect, creator.pFighter) is { } statusEffect)
        {
            target.pFighter.Effects.ApplyStatusEffect(statusEffect, -1);
        }
    }

    private void PlaceEnemies(WaveInfo wave)
    {
        // The widgets are removed while the list still holds the old enemies; once it is cleared,
        // they could no longer be reached from here.
        foreach (Character enemy in pEnemies)
        {
            _Field.RemoveWidget(enemy._UiCharacterBattle!);
        }
        pEnemies.Clear();
        _Field.SetEnemyCharacters(wave._Characters);
        Battle battle = BattleManager.pInstance!.pBattle;
        // Both lists of the battle are emptied before they are filled. Otherwise the party would
        // be in it twice after the second wave, and the old enemies would remain.
        battle.Party.Clear();
        battle.Party.AddRange(pParty.ConvertAll(static member => member.pFighter));
        battle.Enemies.Clear();
        battle.Enemies.AddRange(pEnemies.ConvertAll(static enemy => enemy.pFighter));
        StartRoutine(BattleManager.pInstance.SpawnEnemies());
    }

    private void AddFightActions()
    {
        mActions["Strike"] = () => Strike(pHero, pEnemy);
        mActions["StrikeBack"] = () => Strike(pEnemy, pHero);
        mActions["Fell"] = () => Strike(pHero, pEnemy, 40f);
        mActions["All"] = () => pParty.ForEach(hero => Strike(hero, pEnemy, 0.3f));
        mActions["Critical"] = () =>
        {
            pEnemy.pFighter.View.TookCriticalHit(pHero.pFighter);
            pEnemy.pFighter.View.OnHit(pHero.pFighter, isSpecial: true, isCritical: true);
        };
        mActions["Dodge"] = () => pEnemy.pFighter.View.Dodged(pHero.pFighter);
        mActions["Heal"] = () => pParty.ForEach(static hero => hero.pFighter.ChangeStat(StatType.HEALTH, 250f, isDisplayed: true));
        // The enemy gets conditions 1 and 5 with the hero as creator, while 4, 6 and 8 go from the
        // hero to himself.
        mActions["Affect"] = () =>
        {
            ApplyStatusEffect(pEnemy, pHero, 1, 1);
            ApplyStatusEffect(pEnemy, pHero, 5, 1);
            Array.ForEach([4, 6, 8], condition => ApplyStatusEffect(pHero, pHero, condition, 1));
        };
        mActions["Tick"] = () => pParty.ForEach(static hero =>
        {
            hero.pFighter.BeginTurn();
            hero.pFighter.TickSpecials();
            hero.pFighter.Effects.TickStatusEffects(TickPhase.START);
        });
        mActions["Cleanse"] = () =>
        {
            pParty.ForEach(static hero => hero.pFighter.Effects.RemoveAllStatusEffects());
            pEnemies.ForEach(static enemy => enemy.pFighter.Effects.RemoveAllStatusEffects());
        };
    }

    private void AddDisplayActions()
    {
        mActions["Word"] = ShowWord;
        mActions["Special"] = () => _AbilityDisplay.Show(mActionCount % 2 == 0 ? pHero : pEnemy, 0);
        mActions["Turn"] =
            () => StartRoutine(_Field.ShowTurnText((mActionCount % 2 == 0 ? _Field._UserTurnText : _Field._EnemyTurnText).GetLocalizedString(), 0f));
        mActions["Aim"] = () => pEnemies.ForEach(enemy =>
            enemy._UiCharacterBattle!.ShowTarget(mActionCount % 2 == 0, TargetType.ENEMY, Elements.Compare(pHero.pFighter.Element, enemy.pFighter.Element)));
        // The remainder runs from 0 to 3, so the rarity values 1 to 4 take turns.
        mActions["Loot"] = () => _Field.ShowLootDropped((RarityType)(1 + (mActionCount % 4)), pEnemy);
        mActions["Wave"] = () =>
        {
            // The list starts with the first wave, so the first click passes two waves to the
            // transition and the second click three. The transition gets an array of its own,
            // which later additions don't change.
            mAnnouncedWaves.Add(_Waves[^1]);
            _WaveWipe.Play([.. mAnnouncedWaves]);
            PlaceEnemies(_Waves[^1]);
        };
        mActions["Details"] = () => _Details.SetUpDetails(pHero);
        mActions["Victory"] = () =>
        {
            _Field.ShowVictoryDisplay(true);
            _Field.Cheer();
        };
        mActions["Defeat"] = () => _Field.ShowDefeatDisplay(true);
        // The event doesn't tell which display is open, so both are hidden.
        _Field.OnGameEndTriggered += () =>
        {
            _Field.ShowVictoryDisplay(false);
            _Field.ShowDefeatDisplay(false);
        };
    }

    private void ShowWord()
    {
        _Field.ShowTurnTier(_Tiers[mActionCount % _Tiers.Length]);
        foreach (Character hero in pParty)
        {
            UiCharacterCard card = hero.pCharacterCard!;
            // The bolt starts at the centre of the field's rectangle, shifted by -200 on the Y
            // axis and converted from local to world space, and ends at the hero's card.
            _Field.CreateEnergyBolt(
                _Field.Transform.TransformPoint(new Vector3(_Field.pRectTransform.LocalRect.Center + new Vector2(0f, -200f), 0f)), card.pPosition);
            card.PlayEnergySurgeAnim();
            card.ResetIncrementer();
            card.ShowIncrementalIncrease(StatType.ATTACK, hero.pCurrentStats._Attack.pCurrentValue);
        }
    }
}
