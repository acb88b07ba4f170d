/*
 * Describes one wave of a level as plain data, whose enemies LevelData reads wave by wave to find
 * the boss and list the kinds.
 */
using Brindlemoor.Battles;

namespace Brindlemoor.GameFlow;

/// <summary>Enemies that appear together.</summary>
public class WaveInfo
{
    public WaveCharacterInfo[] _Characters = [];
    public string _BackgroundTexturePath = "";
    public bool _ClearBoard;
    public string _WaveStorySequencePath = "";
    public bool _FirstEnemyAttack;

    public int pWavePower { get; set; }

    /// <summary>
    /// One boss among the enemies is enough; an empty wave gives false.
    /// </summary>
    public bool pIsBossWave => Array.Exists(_Characters, character => character._IsBoss);
}
