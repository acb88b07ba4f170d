using Brindlemoor.Battles;

namespace Brindlemoor.Events;

/// <summary>The health of the titans in one hunt, each of which has more than the one before. A score is what they have lost of it.</summary>
public readonly record struct TitanHealth(int First, int Growth)
{
    /// <summary>None when the tables don't know the titan.</summary>
    public static TitanHealth? Of(WaveCharacterInfo titan) =>
        CharacterData.GetDataForCharacterIndex(titan._Id, titan._Level, StarLevel.STAR_1, abilityLevel: 1) is { } first
            ? new TitanHealth((int)first.pStats._Health.pTotalValue, (int)DataManager.pInstance.GetStatLevelUpBonus(StatType.HEALTH, titan._Id))
            : null;

    /// <summary>The score of somebody who has defeated some titans, and has done damage to the next one.</summary>
    public long GetScore(int kills, int damage = 0)
    {
        long score = damage;
        for (int kill = 0; kill < kills; kill++)
        {
            score += First + ((long)kill * Growth);
        }
        return score;
    }

    /// <summary>How many titans somebody has defeated who has a score.</summary>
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
