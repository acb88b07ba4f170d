using System.Globalization;

namespace Brindlemoor.Creatures;

/// <summary>Loads and shows the public data of other players.</summary>
public static class OtherPlayer
{
    /// <summary>Loads the data that a player shares. If that fails, the callback gets null and no message is shown.</summary>
    public static void Load(string userId, Action<PairData?> callback) =>
        UserService.GetKeyValuePairByUserID(userId, PairDataConfig.pInstance.GetID(PlayerPairData.Key) ?? 0, (_, serviceEvent, _, response, _) =>
        {
            if (!serviceEvent.IsFinal())
            {
                return;
            }
            if (serviceEvent == ServiceEvent.ERROR)
            {
                VlxDebug.LogError("-----WEB SERVICE CALL GetPairData FAILED!!!");
            }
            var shared = response as PairData;
            shared?.Init();
            callback(shared);
        }, null);

    /// <summary>Returns the creature that leads the player's party, or null.</summary>
    public static WumbleData? FindActive(PairData shared) =>
        shared.GetIntValue(DataManager.ACTIVE_WUMBLE, -1) is >= 0 and var id ? PlayerWumbles.GetPlayerWumbles(shared).FindPlayerWumble(id) : null;

    /// <summary>Returns the attributes that an inventory entry of this creature would have.</summary>
    public static Dictionary<string, string> GetAttributes(WumbleData wumble) => new()
    {
        [DataManager.WUMBLE_DATA] = wumble.ToJson(),
        [DataManager.LEVEL] = wumble._Level.ToString(CultureInfo.InvariantCulture),
        [DataManager.STAR_LEVEL] = ((int)wumble._StarLevel).ToString(CultureInfo.InvariantCulture),
    };

    /// <summary>Opens the details of a creature without the buttons that change it.</summary>
    public static void ShowCard(ItemData? species, WumbleData? wumble)
    {
        CharacterTrainingManager? details = CharacterTrainingManager.pInstance;
        if (species is null || wumble is null || details == null)
        {
            return;
        }
        UserItemData entry = CharacterTrainingManager.GetDummyUserItemData(species, 0);
        ItemManager.UpdateItemPairData(entry, GetAttributes(wumble), syncWithServer: false);
        entry.UserItemAttributes?.PrepareArray();
        details.DisableButtons(true);
        details.LoadUI(CharacterTab.GENERAL, entry, null);
    }
}
