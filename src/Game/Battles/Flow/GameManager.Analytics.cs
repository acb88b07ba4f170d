using System.Linq;

namespace Brindlemoor.Battles;

public partial class GameManager
{
    /// <summary>Of the party, besides leader and ally, so many are named.</summary>
    private const int NAMED_MEMBERS = 3;

    /// <summary>A won level is numbered in the report if it is the first of its difficulty or one of these.</summary>
    private const int REPORTED_LEVELS = 5;

    /// <summary>What the analytics learn of the battle, under their names.</summary>
    public Dictionary<string, object> GetAnalyticsParams(bool won, bool havePlayedTime, bool havePartySize, out string levelName)
    {
        SelectedLevelInfo info = pCurrentLevelInfo;
        string land = info._Land == null ? "" : info._Land._Name;
        levelName = $"{land}_{info._Level?._Name}_{info._Difficulty?._Label}";
        BattleManager? battle = BattleManager.pInstance;
        BattleConfig config = StateManager.FindParam<BattleConfig>() ?? new BattleConfig();
        // Characters that the player doesn't own are neither named nor weighed.
        CharacterData[] owned = [.. config._PartyMembers.Where(static member => ItemOf(member) != 0)];
        int leader = config._PartyMembers.Count == 0 ? 0 : ItemOf(config._PartyMembers[0]);
        int ally = config._AdditionalMember?.pId ?? -1;
        Dictionary<string, object> parameters = [];
        int number = 0;
        foreach (int follower in owned.Select(ItemOf).Where(item => item != leader && item != ally).Take(NAMED_MEMBERS))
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
            parameters["Wave Number"] = battle.pCurrentWave;
        }
        if (havePlayedTime)
        {
            parameters["Played Time"] = GetPlayedTime();
        }
        if (battle != null && battle.GetWordScoreList() is { Count: > 0 } scores)
        {
            parameters["Average Word Score"] = scores.Sum() / scores.Count;
        }
        int level = info.pLevelIndex + 1;
        if (pGameMode == GameMode.NORMAL && won && level > 0 && (level == 1 || level % REPORTED_LEVELS == 0))
        {
            parameters["Level"] = level;
        }
        return parameters;
    }

    private static int ItemOf(CharacterData member) => member.pCharacterItemData?.Item.ItemID ?? 0;

    private void Report(EngineProgressionEvent progress, bool won, bool havePlayedTime, bool havePartySize)
    {
        Dictionary<string, object> parameters = GetAnalyticsParams(won, havePlayedTime, havePartySize, out string levelName);
        AnalyticAgent.LogProgressionEvent(progress, levelName, parameters);
    }
}
