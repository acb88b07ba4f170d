/*
 * Builds and sends the analytics of a battle's start and end. GetAnalyticsParams gathers the
 * values from the level info, the battle's configuration and, if it exists, the BattleManager;
 * Report passes them on with the level name. Values that do not apply are left out of the
 * dictionary, apart from the IDs of leader and ally, which then hold 0 and -1.
 */
using System.Linq;

namespace Brindlemoor.Battles;

public partial class GameManager
{
    /// <summary>Maximum number of party members that are reported besides leader and ally.</summary>
    private const int MAX_REPORTED_MEMBERS = 3;

    /// <summary>After a victory, the level number is reported if it is 1 or a multiple of this.</summary>
    private const int LEVEL_REPORT_INTERVAL = 5;

    /// <summary>Returns the analytics parameters of the battle by name.</summary>
    public Dictionary<string, object> GetAnalyticsParams(bool won, bool havePlayedTime, bool havePartySize, out string levelName)
    {
        SelectedLevelInfo info = pCurrentLevelInfo;
        string land = info._Land == null ? "" : info._Land._Name;
        // Missing parts become empty text, so the two underscores are there in any case.
        levelName = $"{land}_{info._Level?._Name}_{info._Difficulty?._Label}";
        BattleManager? battle = BattleManager.pInstance;
        BattleConfig config = StateManager.FindParam<BattleConfig>() ?? new BattleConfig();
        // Characters that the player does not own are not reported, and do not count for the party's power.
        CharacterData[] owned = [.. config._PartyMembers.Where(static member => GetItemID(member) != 0)];
        int leader = config._PartyMembers.Count == 0 ? 0 : GetItemID(config._PartyMembers[0]);
        int ally = config._AdditionalMember?.pId ?? -1;
        Dictionary<string, object> parameters = [];
        int number = 0;
        // With owned items 7, 4, 9, 2 and 5, leader 7 and no ally, character1ID to character3ID
        // are 4, 9 and 2, and 5 is dropped.
        foreach (int follower in owned.Select(GetItemID).Where(item => item != leader && item != ally).Take(MAX_REPORTED_MEMBERS))
        {
            parameters[$"character{++number}ID"] = follower;
        }
        parameters["story_or_friend_character_id"] = ally;
        if (havePartySize)
        {
            parameters["party_size"] = config._PartyMembers.Count;
        }
        parameters["party_power"] = owned.Sum(static member => CharacterData.GetDataForInventoryItem(member.pCharacterItemData)?.GetTotalPower() ?? 0);
        parameters["leaderID"] = leader;
        if (!won && battle != null)
        {
            // This is an index, so a defeat in the first wave reports 0.
            parameters["Wave Number"] = battle.pCurrentWave;
        }
        if (havePlayedTime)
        {
            parameters["Played Time"] = GetPlayedTime();
        }
        // The pattern also rules out an empty list, which would have no average.
        if (battle != null && battle.GetWordScoreList() is { Count: > 0 } scores)
        {
            parameters["Average Word Score"] = scores.Sum() / scores.Count;
        }
        int level = info.pLevelIndex + 1;
        // Reports levels 1, 5, 10 and so on. An index of -1 gives level 0, which the check for a
        // positive number keeps out although 0 is a multiple of 5.
        if (pGameMode == GameMode.NORMAL && won && level > 0 && (level == 1 || level % LEVEL_REPORT_INTERVAL == 0))
        {
            parameters["Level"] = level;
        }
        return parameters;
    }

    /// <summary>
    /// Returns 0 for a character without an inventory item, which the caller treats as not owned.
    /// </summary>
    private static int GetItemID(CharacterData member) => member.pCharacterItemData?.Item.ItemID ?? 0;

    private void Report(EngineProgressionEvent progress, bool won, bool havePlayedTime, bool havePartySize)
    {
        Dictionary<string, object> parameters = GetAnalyticsParams(won, havePlayedTime, havePartySize, out string levelName);
        AnalyticAgent.LogProgressionEvent(progress, levelName, parameters);
    }
}
