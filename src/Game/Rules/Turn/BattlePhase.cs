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
/// Tracks whose turn it is. Code that wants to act asks it first, so that nothing is played out of turn and no wave or battle ends
/// twice, whatever the screens show.
/// </summary>
public sealed class BattleGuard
{
    public BattlePhase Phase { get; private set; }

    public bool IsPlayerTurn => Phase == BattlePhase.PLAYER;

    /// <summary>Whether a wave is being fought; false between waves and after the battle.</summary>
    public bool IsFighting => Phase is BattlePhase.PLAYER or BattlePhase.RESOLVING or BattlePhase.ENEMY;

    public void StartWave(bool enemiesBegin) => Phase = enemiesBegin ? BattlePhase.ENEMY : BattlePhase.PLAYER;

    /// <summary>Uses up the player's turn for a word, a special or a power-up. Returns false if it isn't the player's turn.</summary>
    public bool TryUsePlayerTurn() => TryEnter(BattlePhase.RESOLVING, IsPlayerTurn);

    public bool TryBeginEnemyTurn() => TryEnter(BattlePhase.ENEMY, Phase is BattlePhase.RESOLVING or BattlePhase.ENEMY);

    public bool TryGiveTurnToPlayer() => TryEnter(BattlePhase.PLAYER, Phase is BattlePhase.RESOLVING or BattlePhase.ENEMY);

    public bool TryCompleteWave() => TryEnter(BattlePhase.BETWEEN_WAVES, IsFighting);

    public bool TryEnd() => TryEnter(BattlePhase.ENDED, Phase != BattlePhase.ENDED);

    /// <summary>Continues a lost battle with the player's turn.</summary>
    public bool TryRevive() => TryEnter(BattlePhase.PLAYER, Phase == BattlePhase.ENDED);

    private bool TryEnter(BattlePhase phase, bool isAllowed)
    {
        if (isAllowed)
        {
            Phase = phase;
        }
        return isAllowed;
    }
}
