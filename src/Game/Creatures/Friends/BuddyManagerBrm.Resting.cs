/*
 * Keeps the time until which each friend's character rests, as a list in memory and as pairs in
 * the player's shared data, keyed by user id. Loading runs when the friends or the shared data
 * become ready and rebuilds the list from the pairs, or from an older single text if there is one.
 * Adding replaces a friend's entry and writes the whole list back to the pairs. Until a load has
 * succeeded the list is null, so lookups find nothing and additions are dropped.
 */
using System.Globalization;
using System.Linq;
using System.Text.Json;

namespace Brindlemoor.Creatures;

/// <summary>A friend's character that rests until a time.</summary>
public record BuddyCooldownData(string _BuddyUserId, DateTime _CoolDownTime);

// Friends' characters that have fought beside the player rest. The player's shared data has a pair for each of them.
public partial class BuddyManagerBrm
{
    /// <summary>
    /// The serializer skips fields by default, and OlderCooldown has only fields.
    /// </summary>
    private static readonly JsonSerializerOptions OlderFormat = new() { IncludeFields = true };

    /// <summary>None until friends and shared data are there.</summary>
    private List<BuddyCooldownData>? mBuddyCooldownDatas;

    private static int pSharedGroup => PairDataConfig.pInstance.GetID(PlayerPairData.Key) ?? 0;

    public BuddyCooldownData? GetBuddyCooldownForUserId(string userId) => mBuddyCooldownDatas?.Find(entry => entry._BuddyUserId == userId
        && !ServerTime.IsBeyond(GameData.pInstance!._FriendAllyCharacterCoolDownInSeconds, entry._CoolDownTime));

    /// <summary>
    /// Matches by value, as records do, and leaves the shared data alone.
    /// </summary>
    public void RemoveBuddyCooldownData(BuddyCooldownData data) => mBuddyCooldownDatas?.Remove(data);

    /// <summary>Lets a friend's character rest, and keeps all that rest with the player's shared data.</summary>
    public void AddBuddyCooldownData(BuddyCooldownData? data, bool inSave)
    {
        if (mBuddyCooldownDatas is null)
        {
            return;
        }
        if (data is not null)
        {
            // Keeps one entry per friend: the new time replaces the earlier one.
            mBuddyCooldownDatas.RemoveAll(entry => entry._BuddyUserId == data._BuddyUserId);
            mBuddyCooldownDatas.Add(data);
        }
        // The text has neither fractions of a second nor a time zone; Parse reads it back as UTC.
        mBuddyCooldownDatas.ForEach(static entry => PlayerPairData.pPairData?.SetValue(entry._BuddyUserId, entry._CoolDownTime.ToString(Utilities.pEnglish)));
        if (inSave)
        {
            PlayerPairData.Save();
        }
    }

    /// <summary>Reads who still rests; what is over is deleted.</summary>
    private void LoadBuddyCooldownData()
    {
        if (!BuddyList.pIsReady || PlayerPairData.pPairData is not { } shared)
        {
            return;
        }
        string older = shared.GetStringValue(DataManager.PLAYERLASTPLAYED, "");
        if (older.Length > 0)
        {
            LoadOlderForm(shared, older);
            return;
        }
        // Starting empty keeps repeated loads from adding a friend twice.
        mBuddyCooldownDatas = [];
        var over = new List<string>();
        foreach (Buddy friend in BuddyList.pList.Where(static buddy => buddy.pIsFriend))
        {
            // A friend without a readable time is skipped, and nothing is deleted.
            if (Parse(shared.GetStringValue(friend.UserID, "")) is not { } end)
            {
                continue;
            }
            if (end < ServerTime.pCurrentTime)
            {
                over.Add(friend.UserID);
            }
            else
            {
                mBuddyCooldownDatas.Add(new BuddyCooldownData(friend.UserID, end));
            }
        }
        if (over.Count > 0 && UserInfo.pInstance?.UserID is { } user)
        {
            over.ForEach(key => shared.RemoveByKey(key));
            UserService.DeleteKeyValuePairByKeys(user, pSharedGroup, [.. over], null, null);
        }
    }

    /// <summary>Once all that rest were kept in one text.</summary>
    private void LoadOlderForm(PairData shared, string text)
    {
        List<OlderCooldown?> entries = SavedRecord.Parse<List<OlderCooldown?>>(text, DataManager.PLAYERLASTPLAYED, OlderFormat) ?? [];
        // A missing or unreadable time makes end null, and comparing null gives false, so null
        // entries are dropped before entry is dereferenced.
        mBuddyCooldownDatas = [.. from entry in entries
            let end = Parse(entry?._CoolDownTime ?? "")
            where end >= ServerTime.pCurrentTime && entry!._BuddyUserId is { Length: > 0 }
            select new BuddyCooldownData(entry!._BuddyUserId, end.Value)];
        // Removed before the save, since a load that still finds this text takes this path again.
        shared.RemoveByKey(DataManager.PLAYERLASTPLAYED);
        AddBuddyCooldownData(null, inSave: true);
        UserService.DeleteKeyValuePairByKey(pSharedGroup, DataManager.PLAYERLASTPLAYED, null, null);
    }

    private static DateTime? Parse(string text) =>
        DateTime.TryParse(text, Utilities.pEnglish, DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal, out DateTime time) ? time : null;

    private sealed class OlderCooldown
    {
        public string _BuddyUserId = "";
        public string _CoolDownTime = "";
    }
}
