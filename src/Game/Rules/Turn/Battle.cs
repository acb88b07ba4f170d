namespace Brindlemoor.Battles.Rules;

/// <summary>A battle: two teams, and whose turn it is.</summary>
public sealed partial class Battle(BattleSettings settings, IRandom random)
{
    public BattleSettings Settings { get; } = settings;

    public IRandom Random { get; } = random;

    public BattleGuard Guard { get; } = new();

    /// <summary>The player's fighters, in the order of their slots.</summary>
    public List<Fighter> Party { get; } = [];

    /// <summary>The enemies of the current wave, in the order of their slots.</summary>
    public List<Fighter> Enemies { get; } = [];

    /// <summary>The board modifiers that currently affect fighters.</summary>
    public List<FighterModifier> Modifiers { get; } = [];

    /// <summary>Number of enemy turns that the party has survived. If the player clears the wave, the enemies have no turn.</summary>
    public int TurnCount { get; private set; }

    /// <summary>The enemy that the player has chosen to attack, or null.</summary>
    public Fighter? ChosenTarget { get; set; }

    /// <summary>Factor for the word's bonus in this turn.</summary>
    public float WordFactor { get; set; } = 1f;

    /// <summary>Counts progress on the player's missions, and returns whether a mission has progressed.</summary>
    public Func<TaskSubType, int, string, bool> MissionCounter { get; set; } = static (_, _, _) => false;

    public bool HasLivingEnemies => Enemies.Exists(static enemy => !enemy.IsDead);

    public bool HasLivingParty => Party.Exists(static member => !member.IsDead);

    public List<Fighter> GetTeam(Team team) => team == Team.PLAYER ? Party : Enemies;

    public bool UpdateMission(TaskSubType task, int count = 1, string attribute = "") => MissionCounter(task, count, attribute);

    /// <summary>Returns the average power of a team's living fighters.</summary>
    public float GetAveragePower(Team team)
    {
        List<Fighter> living = Targeting.GetLiving(GetTeam(team));
        int total = 0;
        living.ForEach(fighter => total += fighter.Data.GetTotalPower());
        return living.Count == 0 ? 0f : (float)total / living.Count;
    }

    /// <summary>Counts a turn for the modifiers on fighters, which act again or end. Those on enemies of an earlier wave are removed.</summary>
    public void TickModifiers()
    {
        Modifiers.RemoveAll(modifier => !GetTeam(modifier.Fighter.Team).Contains(modifier.Fighter));
        foreach (FighterModifier modifier in Modifiers.ToArray())
        {
            modifier.Apply();
        }
    }

    /// <summary>Heals the living party by its regeneration, between two waves.</summary>
    public void Regenerate()
    {
        foreach (Fighter member in Targeting.GetLiving(Party))
        {
            member.ChangeStat(StatType.HEALTH, member.Stats._Regen.pCurrentValue, isDisplayed: true);
        }
    }

    /// <summary>Restores the whole party to full health after a defeat.</summary>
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
