/*
 * Fetches another player's creature and shows it in the row. A friend's pair data is requested
 * from the server and arrives in ServiceEventHandler, while a suggested player's pairs are already
 * at hand. Both paths meet in LoadWumble, which loads the item of the active creature.
 * OnItemDataReady then builds the character, stores it in pData and reports the row as ready or on
 * cooldown.
 */
using System.Text.Json;
using Brindlemoor.Creatures;

namespace Brindlemoor.Screens;

// The creatures of other players.
public partial class UiPreBattleAllyDetails
{
    /// <summary>
    /// System.Text.Json leaves out public fields unless IncludeFields is set.
    /// </summary>
    private static readonly JsonSerializerOptions Format = new() { IncludeFields = true };

    private const float SECONDS_BETWEEN_RETRIES = 5f;

    /// <summary>
    /// Stays true after a request unless LoadLater clears it, so a player without an active
    /// creature isn't requested again.
    /// </summary>
    private bool mIsRequested;

    /// <summary>Loads the other player's creature, once. Called when the row becomes visible.</summary>
    public void Load()
    {
        if (pCharacter is not null || mIsRequested)
        {
            return;
        }
        if (pBuddy.UserID.Length > 0)
        {
            mIsRequested = true;
            SetDetails(pBuddy.UserID, null);
        }
        else if (pSuggestFriend is { } player)
        {
            mIsRequested = true;
            var pairs = new PairData { Pairs = player.pairs };
            pairs.Init();
            SetDetails(player.userId.ToString(), pairs);
        }
    }

    private void ServiceEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        // Progress events are skipped, and the response may arrive after the row is destroyed.
        if (!inEvent.IsFinal() || this == null)
        {
            return;
        }
        if (inObject is PairData pairs)
        {
            pairs.Init();
            LoadWumble(pairs);
        }
        else if (inEvent == ServiceEvent.ERROR)
        {
            VlxDebug.LogError("WEB SERVICE CALL GET PAIR DATA FAILED!!!");
            LoadLater();
        }
    }

    private void LoadLater()
    {
        // Must be cleared before the retry, or Load would return at once.
        mIsRequested = false;
        CallLater(nameof(Load), SECONDS_BETWEEN_RETRIES);
    }

    private void LoadWumble(PairData pairs)
    {
        if (OtherPlayer.FindActive(pairs) is { } wumble)
        {
            ItemData.Load(wumble._Id, OnItemDataReady, wumble);
        }
    }

    private void OnItemDataReady(int itemID, ItemData? item, object? userData)
    {
        var wumble = (WumbleData)userData!;
        if (this != null && item is null)
        {
            LoadLater();
        }
        // A missing item has already scheduled a retry above; a missing character ends the loading
        // without one.
        if (this == null || item is null || CharacterData.GetDataForItemId(itemID, wumble._Level, wumble._StarLevel) is not { } character)
        {
            return;
        }
        bool isFriend = pBuddy.UserID.Length > 0;
        var entry = new UserItemData { Item = item };
        Dictionary<string, string> attributes = OtherPlayer.GetAttributes(wumble);
        attributes[DataManager.SUGGESTED_FRIEND] = JsonSerializer.Serialize(pSuggestFriend, Format);
        if (isFriend)
        {
            attributes[DataManager.PLAYERLASTPLAYED] = pBuddy.UserID;
        }
        ItemManager.UpdateItemPairData(entry, attributes, syncWithServer: false);
        entry.UserItemAttributes!.PrepareArray();
        character.pCharacterItemData = entry;
        pData = character;
        ShowCharacter(character, wumble);
        if (isFriend)
        {
            ApplyCooldown();
        }
        // Relies on ApplyCooldown having set the timer: with 90 seconds left, pOnCooldown was
        // called and pOnReady is not. For a suggested player the timer is still 0, so the row is
        // ready at once.
        if (mUnlockIntervalTimer <= 0f)
        {
            pOnReady?.Invoke(this);
        }
    }

    private void ApplyCooldown()
    {
        BuddyManagerBrm? friends = BuddyManagerBrm.pInstance;
        if (friends?.GetBuddyCooldownForUserId(pBuddy.UserID) is not { } cooldown)
        {
            return;
        }
        mCooldownEnd = cooldown._CoolDownTime;
        UpdateRemainingCooldown();
        if (mUnlockIntervalTimer > 0f)
        {
            ShowCooldown();
            pOnCooldown?.Invoke(this);
        }
        else
        {
            // The cooldown has run out, so its record is dropped and the row stays selectable.
            friends.RemoveBuddyCooldownData(cooldown);
        }
    }
}
