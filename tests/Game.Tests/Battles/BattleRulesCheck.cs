/*
 * Holds the battle rules against the tables they must fit and returns a message for each mismatch.
 * Check gets one asset at a time and remembers the rules and the tables in two fields, since they
 * may come from different assets and in either order. Once both are there, the three private
 * checks run and their messages are joined into one list.
 */
using Brindlemoor.Battles;
using Brindlemoor.GameFlow;
using Game.Tests.Content;

namespace Game.Tests.Battles;

/// <summary>Checks that the battle rules fit the board, the bag and the abilities. Runs as soon as both the rules and the tables have been loaded.</summary>
public sealed class BattleRulesCheck : IContentCheck
{
    private BattleRulesConfig? rules;
    private DataManager? tables;

    public IEnumerable<string> Check(EngineObject asset)
    {
        DataManager? loadedTables = asset is SceneObject root ? root.GetBelow<DataManager>(includeInactive: true) : null;
        // An asset that brings neither rules nor tables gives an empty result. Without this test,
        // the remembered fields would make each later asset repeat the same messages.
        bool isNew = loadedTables != null || asset is BattleRulesConfig;
        rules = asset is BattleRulesConfig config ? config : rules;
        tables = loadedTables != null ? loadedTables : tables;
        return !isNew || rules == null || tables == null ? [] : [.. CheckLetters(rules), .. CheckPieces(rules, tables), .. CheckAbilities(rules, tables)];
    }

    private static IEnumerable<string> CheckLetters(BattleRulesConfig rules)
    {
        foreach (TileInfo info in rules._TileDistribution._Tiles.Where(info => rules.GetLetterDataByName(info._Letter._Name) is null))
        {
            yield return $"The bag has the letter {info._Letter._Name}, which isn't described.";
        }
        foreach (LetterData letter in rules._LetterData.Where(letter => !rules._LetterTierData.Any(tier => tier._Tier == letter._Tier)))
        {
            yield return $"{letter._Name} has the tier {letter._Tier}, which is worth nothing.";
        }
        // Sorting leaves a rising list as it is, so 3, 4, 5 passes, while 3, 5, 4 differs from its
        // sorted form. An empty list is reported as well.
        int[] amounts = Array.ConvertAll(rules._WordTurnTierData, tier => tier._Amount);
        if (amounts.Length == 0 || !amounts.Order().SequenceEqual(amounts))
        {
            yield return "The celebrations of words must rise.";
        }
    }

    private static IEnumerable<string> CheckPieces(BattleRulesConfig rules, DataManager tables)
    {
        foreach (ScoringModifierMap preset in tables._ScoringModifierPresets)
        {
            foreach (ScoringModifierInfo piece in preset._ScoringModifiers)
            {
                GridPosition cell = piece._GridPosition;
                // Cells count from 0, so a board 5 wide takes x from 0 to 4. The count includes
                // the piece itself, hence the 1; two pieces on one cell are both reported.
                if (cell.x < 0
                    || cell.y < 0
                    || cell.x >= rules._BoardSize.x
                    || cell.y >= rules._BoardSize.y
                    || preset._ScoringModifiers.Count(other => other._GridPosition == cell) > 1)
                {
                    yield return $"{preset._Name}: the {piece._Type} at {cell.x} {cell.y} lies beside the board or on another piece.";
                }
                if (!rules._ScoringModifierData.Any(data => data._Type == piece._Type && data._Variation == piece._Variation))
                {
                    yield return $"{preset._Name}: nothing describes {piece._Type} {piece._Variation}.";
                }
            }
        }
    }

    /// <summary>
    /// Settings are looked up by type and target together, so an ability type may pass for one
    /// target and fail for another.
    /// </summary>
    private static IEnumerable<string> CheckAbilities(BattleRulesConfig rules, DataManager tables) =>
        from ability in DataManager.GetRows(tables._AbilityImportData)
        where rules._AIConfig.GetAbilityTargetSettings(ability._Type, ability._TargetType) is null
        select $"The enemies can't use ability {ability._ID}: there are no settings for {ability._Type} {ability._TargetType}.";
}
