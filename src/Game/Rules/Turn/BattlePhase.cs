namespace Brindlemoor.Battles.Rules;

public enum BattlePhase
{
    BETWEEN_WAVES,
    PLAYER,
    RESOLVING,
    ENEMY,
    ENDED,
}

/// <summary>
/// Whose turn it is. Screens may show what they like: who wants to act asks here, so that nothing is played out of turn, and
/// no wave and no battle ends twice.
/// </summary>
public sealed class BattleGuard
{
    public BattlePhase Phase { get; private set; }

    public bool IsPlayerTurn => Phase == BattlePhase.PLAYER;

    /// <summary>Whether fighting goes on; false between waves and after the end.</summary>
    public bool IsFighting => Phase is BattlePhase.PLAYER or BattlePhase.RESOLVING or BattlePhase.ENEMY;

    public void OpenWave(bool enemiesBegin) => Phase = enemiesBegin ? BattlePhase.ENEMY : BattlePhase.PLAYER;

    /// <summary>Takes the player's turn for a word, a special or a power-up that ends it.</summary>
    public bool TryResolve() => Move(BattlePhase.RESOLVING, IsPlayerTurn);

    public bool TryBeginEnemyTurn() => Move(BattlePhase.ENEMY, Phase is BattlePhase.RESOLVING or BattlePhase.ENEMY);

    public bool TryGiveTurnToPlayer() => Move(BattlePhase.PLAYER, Phase is BattlePhase.RESOLVING or BattlePhase.ENEMY);

    public bool TryCompleteWave() => Move(BattlePhase.BETWEEN_WAVES, IsFighting);

    public bool TryEnd() => Move(BattlePhase.ENDED, Phase != BattlePhase.ENDED);

    /// <summary>A revived team goes on with its own turn.</summary>
    public bool TryRevive() => Move(BattlePhase.PLAYER, Phase == BattlePhase.ENDED);

    private bool Move(BattlePhase phase, bool isAllowed)
    {
        if (isAllowed)
        {
            Phase = phase;
        }
        return isAllowed;
    }
}
