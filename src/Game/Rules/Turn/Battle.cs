namespace Brindlemoor.Battles.Rules;

/// <summary>A battle: two teams, and whose turn it is.</summary>
public sealed partial class Battle(BattleSettings settings, IRandom random)
{
    public BattleSettings Settings { get; } = settings;

    public IRandom Random { get; } = random;

    public BattleGuard Guard { get; } = new();

    /// <summary>The player's team, by slot.</summary>
    public List<Fighter> Party { get; } = [];

    /// <summary>The enemies of the present wave, by slot.</summary>
    public List<Fighter> Enemies { get; } = [];

    /// <summary>Everything from the board that still works on fighters.</summary>
    public List<FighterModifier> Modifiers { get; } = [];

    /// <summary>The turns played to their end.</summary>
    public int TurnCount { get; private set; }

    /// <summary>The enemy that the player wants to see attacked.</summary>
    public Fighter? ChosenTarget { get; set; }

    /// <summary>What the word's bonus is multiplied with this turn.</summary>
    public float WordFactor { get; set; } = 1f;

    /// <summary>Counts a step of the player's missions, and tells whether one went on.</summary>
    public Func<TaskSubType, int, string, bool> MissionCounter { get; set; } = static (_, _, _) => false;

    public bool HasLivingEnemies => Enemies.Exists(static enemy => !enemy.IsDead);

    public bool HasLivingParty => Party.Exists(static member => !member.IsDead);

    public List<Fighter> TeamOf(Team team) => team == Team.PLAYER ? Party : Enemies;

    public bool CountMission(TaskSubType task, int count = 1, string attribute = "") => MissionCounter(task, count, attribute);

    /// <summary>The mean power of a team's living fighters.</summary>
    public float AveragePower(Team team)
    {
        List<Fighter> living = Targeting.Living(TeamOf(team));
        int total = 0;
        living.ForEach(fighter => total += fighter.Data.GetTotalPower());
        return living.Count == 0 ? 0f : (float)total / living.Count;
    }

    /// <summary>Whoever plays it, each turn counts: what lasts for some of them acts again or ends, and what was on enemies of an earlier wave is forgotten.</summary>
    public void CountTurn()
    {
        Modifiers.RemoveAll(modifier => !TeamOf(modifier.Fighter.Team).Contains(modifier.Fighter));
        foreach (FighterModifier modifier in Modifiers.ToArray())
        {
            modifier.Apply();
        }
    }

    /// <summary>The living team recovers between two waves.</summary>
    public void Regenerate()
    {
        foreach (Fighter member in Targeting.Living(Party))
        {
            member.ChangeStat(StatType.HEALTH, member.Stats._Regen.pCurrentValue, isDisplayed: true);
        }
    }

    /// <summary>Brings the whole team back to full health after a defeat.</summary>
    public void Revive()
    {
        if (Guard.TryRevive())
        {
            foreach (Fighter member in Party)
            {
                Stat health = member.Stats._Health;
                member.ChangeStat(StatType.HEALTH, health.pTotalValue - health.pCurrentValue, isDisplayed: true);
            }
        }
    }
}
