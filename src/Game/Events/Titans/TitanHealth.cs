using Brindlemoor.Battles;

namespace Brindlemoor.Events;

/// <summary>The health of the titans in one event, where each has more than the one before. A player's score is the total damage done to them.</summary>
/// <param name="First">Health of the first titan.</param>
/// <param name="Growth">Health that each further titan has more than the one before.</param>
public readonly record struct TitanHealth(int First, int Growth)
{
    /// <summary>Returns null if the tables don't have the titan.</summary>
    public static TitanHealth? Of(WaveCharacterInfo titan) =>
        CharacterData.GetDataForCharacterIndex(titan._Id, titan._Level, StarLevel.STAR_1, abilityLevel: 1) is { } first
            ? new TitanHealth((int)first.pStats._Health.pTotalValue, (int)DataManager.pInstance.GetStatLevelUpBonus(StatType.HEALTH, titan._Id))
            : null;

    /// <summary>Returns the score for a number of defeated titans and the damage done to the next one.</summary>
    public long GetScore(int kills, int damage = 0)
    {
        long score = damage;
        for (int kill = 0; kill < kills; kill++)
        {
            score += First + ((long)kill * Growth);
        }
        return score;
    }

    /// <summary>Returns how many titans a player with this score has defeated.</summary>
    public int CountKills(long score)
    {
        int kills = 0;
        for (long health = First; health > 0 && score >= health; health += Growth)
        {
            score -= health;
            kills++;
        }
        return kills;
    }
}
