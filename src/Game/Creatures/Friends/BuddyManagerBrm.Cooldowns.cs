using System.Globalization;
using System.Linq;
using System.Text.Json;

namespace Brindlemoor.Creatures;

/// <summary>A friend whose creature is on cooldown, and when the cooldown ends.</summary>
public record BuddyCooldownData(string _BuddyUserId, DateTime _CoolDownTime);

// After a friend's creature has been an ally in a battle, it is on cooldown. The player's shared data stores when it ends, under the
// friend's user ID.
public partial class BuddyManagerBrm
{
    private static readonly JsonSerializerOptions OldFormat = new() { IncludeFields = true };

    /// <summary>Null until friends and shared data are loaded.</summary>
    private List<BuddyCooldownData>? mBuddyCooldownDatas;

    private static int pSharedGroup => PairDataConfig.pInstance.GetID(PlayerPairData.Key) ?? 0;

    public BuddyCooldownData? GetBuddyCooldownForUserId(string userId) => mBuddyCooldownDatas?.Find(entry => entry._BuddyUserId == userId
        && !ServerTime.EndsTooLate(GameData.pInstance!._FriendAllyCharacterCoolDownInSeconds, entry._CoolDownTime));

    public void RemoveBuddyCooldownData(BuddyCooldownData data) => mBuddyCooldownDatas?.Remove(data);

    /// <summary>
    /// Adds the cooldown of a friend's creature, and writes all cooldowns to the player's shared data. If <paramref name="data"/> is
    /// null, only writes.
    /// </summary>
    public void AddBuddyCooldownData(BuddyCooldownData? data, bool inSave)
    {
        if (mBuddyCooldownDatas is null)
        {
            return;
        }
        if (data is not null)
        {
            mBuddyCooldownDatas.RemoveAll(entry => entry._BuddyUserId == data._BuddyUserId);
            mBuddyCooldownDatas.Add(data);
        }
        mBuddyCooldownDatas.ForEach(static entry => PlayerPairData.pPairData?.SetValue(entry._BuddyUserId, entry._CoolDownTime.ToString(Utilities.pEnglish)));
        if (inSave)
        {
            PlayerPairData.Save();
        }
    }

    /// <summary>Loads the cooldowns, and deletes expired ones.</summary>
    private void LoadBuddyCooldownData()
    {
        if (!BuddyList.pIsReady || PlayerPairData.pPairData is not { } shared)
        {
            return;
        }
        string oldText = shared.GetStringValue(DataManager.PLAYERLASTPLAYED, "");
        if (oldText.Length > 0)
        {
            LoadOldFormat(shared, oldText);
            return;
        }
        mBuddyCooldownDatas = [];
        var expired = new List<string>();
        foreach (Buddy friend in BuddyList.pList.Where(static buddy => buddy.pIsFriend))
        {
            if (Parse(shared.GetStringValue(friend.UserID, "")) is not { } end)
            {
                continue;
            }
            if (end < ServerTime.pCurrentTime)
            {
                expired.Add(friend.UserID);
            }
            else
            {
                mBuddyCooldownDatas.Add(new BuddyCooldownData(friend.UserID, end));
            }
        }
        if (expired.Count > 0 && UserInfo.pInstance?.UserID is { } user)
        {
            expired.ForEach(key => shared.RemoveByKey(key));
            UserService.DeleteKeyValuePairByKeys(user, pSharedGroup, [.. expired], null, null);
        }
    }

    /// <summary>Converts the old format, in which a single text held all cooldowns.</summary>
    private void LoadOldFormat(PairData shared, string text)
    {
        List<OldCooldown?> entries = SavedRecord.Parse<List<OldCooldown?>>(text, DataManager.PLAYERLASTPLAYED, OldFormat) ?? [];
        mBuddyCooldownDatas = [.. from entry in entries
            let end = Parse(entry?._CoolDownTime ?? "")
            where end >= ServerTime.pCurrentTime && entry!._BuddyUserId is { Length: > 0 }
            select new BuddyCooldownData(entry!._BuddyUserId, end.Value)];
        shared.RemoveByKey(DataManager.PLAYERLASTPLAYED);
        AddBuddyCooldownData(null, inSave: true);
        UserService.DeleteKeyValuePairByKey(pSharedGroup, DataManager.PLAYERLASTPLAYED, null, null);
    }

    private static DateTime? Parse(string text) =>
        DateTime.TryParse(text, Utilities.pEnglish, DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal, out DateTime time) ? time : null;

    private sealed class OldCooldown
    {
        public string _BuddyUserId = "";
        public string _CoolDownTime = "";
    }
}
