using System.Globalization;

namespace Brindlemoor.Creatures;

/// <summary>What is seen of other players.</summary>
public static class OtherPlayer
{
    /// <summary>Asks for what a player shares; the callback gets none when it can't be had. Nobody is called away for that.</summary>
    public static void Load(string userId, Action<PairData?> callback) =>
        UserService.GetKeyValuePairByUserID(userId, PairDataConfig.pInstance.GetID(PlayerPairData.Key) ?? 0, (_, serviceEvent, _, answer, _) =>
        {
            if (!serviceEvent.IsFinal())
            {
                return;
            }
            if (serviceEvent == ServiceEvent.ERROR)
            {
                VlxDebug.LogError("-----WEB SERVICE CALL GetPairData FAILED!!!");
            }
            var shared = answer as PairData;
            shared?.Init();
            callback(shared);
        }, null);

    /// <summary>The creature that leads the player's party; none where there is none.</summary>
    public static WumbleData? FindActive(PairData shared) =>
        shared.GetIntValue(DataManager.ACTIVE_WUMBLE, -1) is >= 0 and var id ? PlayerWumbles.GetPlayerWumbles(shared).FindPlayerWumble(id) : null;

    /// <summary>What an entry of the inventory would tell of a creature.</summary>
    public static Dictionary<string, string> AttributesOf(WumbleData wumble) => new()
    {
        [DataManager.WUMBLE_DATA] = wumble.ToJson(),
        [DataManager.LEVEL] = wumble._Level.ToString(CultureInfo.InvariantCulture),
        [DataManager.STAR_LEVEL] = ((int)wumble._StarLevel).ToString(CultureInfo.InvariantCulture),
    };

    /// <summary>Shows a creature in full; it can't be changed.</summary>
    public static void ShowCard(ItemData? species, WumbleData? wumble)
    {
        CharacterTrainingManager? details = CharacterTrainingManager.pInstance;
        if (species is null || wumble is null || details == null)
        {
            return;
        }
        UserItemData entry = CharacterTrainingManager.GetDummyUserItemData(species, 0);
        ItemManager.UpdateItemPairData(entry, AttributesOf(wumble), syncWithServer: false);
        entry.UserItemAttributes?.PrepareArray();
        details.DisableButtons(true);
        details.LoadUI(CharacterTab.GENERAL, entry, null);
    }
}
