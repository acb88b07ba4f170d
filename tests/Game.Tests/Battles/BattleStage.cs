/*
 * Sets up a small battle that a test fills fighter by fighter. The constructor empties the
 * character table and starts a new ability table, and Add then writes the rows of each new fighter
 * and builds the fighter from them. Chance comes from the rolls given to the constructor, and
 * reported missions land in Missions. The stage owns its test world, so a test must dispose of it.
 */
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Game.Tests.Data;

namespace Game.Tests.Battles;

/// <summary>A battle with simple fighters: 100 attack, 800 health and no other stats unless a test sets them.</summary>
internal sealed class BattleStage : IDisposable
{
    private readonly TestWorld world = new();

    /// <summary>
    /// Clearing the rows lets Add number its fighters from 1. The effects are looked up at each
    /// call, so a test can register them after Add has given the ability its ID; an unknown ID
    /// causes none.
    /// </summary>
    public BattleStage(params float[] rolls)
    {
        world.Tuning._AttackStatMultiplier = 1f;
        world.Tuning._HealthStatMultiplier = 0.2f;
        world.Tuning._CharacterStatData!.dataArray = [];
        world.Tuning._AbilityImportData = new AbilityImport();
        var settings = new BattleSettings
        {
            Ai = Ai,
            CreateEffects = (caster, ability) => Effects.GetValueOrDefault(ability.pID)?.Invoke(caster) ?? [],
            Modifiers = RandomModifiers,
        };
        Battle = new Battle(settings, new FixedRandom(rolls)) { MissionCounter = Count };
    }

    public Battle Battle { get; }

    public AIConfig Ai { get; } = new();

    /// <summary>The status effects that an ability causes, by its ID.</summary>
    public Dictionary<int, Func<Fighter, StatusEffect[]>> Effects { get; } = [];

    /// <summary>The modifiers from which a random one is drawn.</summary>
    public List<Brindlemoor.Battles.ScoringModifierData> RandomModifiers { get; } = [];

    public List<TaskSubType> Missions { get; } = [];

    /// <summary>
    /// The rows must be in the tables before the fighter is looked up by its index. Only the first
    /// two abilities get a key in the row; a missing one leaves its key at 0.
    /// </summary>
    public Fighter Add(Team team, Action<CharacterStatsImportData>? configure = null, params AbilityImportData[] abilities)
    {
        CharacterStatsImport rows = world.Tuning._CharacterStatData!;
        CharacterStatsImportData row = TestWorld.Fighter(rows.dataArray.Length + 1);
        configure?.Invoke(row);
        // The ID is written into the object passed in, so each fighter needs its own: the second
        // fighter's abilities become 20 and 21.
        for (int i = 0; i < abilities.Length; i++)
        {
            abilities[i]._ID = (row._Index * 10) + i;
        }
        (row._AbilityKey, row._AbilityKey2) = (abilities.ElementAtOrDefault(0)?._ID ?? 0, abilities.ElementAtOrDefault(1)?._ID ?? 0);
        rows.dataArray = [.. rows.dataArray, row];
        AbilityImport table = world.Tuning._AbilityImportData!;
        table.dataArray = [.. table.dataArray, .. abilities];
        var fighter = new Fighter(Battle, CharacterData.GetDataForCharacterIndex(row._Index, 1, StarLevel.STAR_1, 1)!, team, firstCooldown: 0);
        fighter.Specials.ForEach(static special => special.SetCooldown(0));
        fighter.Allies.Add(fighter);
        return fighter;
    }

    /// <summary>Makes an ability whose power doesn't depend on its user.</summary>
    public static AbilityImportData Ability(AbilityType type, TargetType target, float power = 50f, int cooldown = 3) =>
        new() { _Type = type, _TargetType = target, _BaseValue = power, _Cooldown = cooldown, _InfluencingStat = StatType.NONE };

    /// <summary>Runs through all steps and returns their names.</summary>
    public static string RunSteps(IEnumerable<BattleStep> steps) => string.Join(", ", steps.Select(static step => step switch
    {
        MomentStep moment => moment.Moment.ToString(),
        StrikeStep strike => (strike.Attacker.Team == Team.PLAYER ? "member" : "enemy") + " strikes" + (strike.IsSecond ? " again" : ""),
        SpecialStep special => (special.Caster.Team == Team.PLAYER ? "member" : "enemy") + " special",
        _ => "modifier",
    }));

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Notes the task once per call, whatever the count, and reports success.
    /// </summary>
    private bool Count(TaskSubType task, int count, string attribute)
    {
        Missions.Add(task);
        return true;
    }
}
