/*
 * Checks that the record of each creature is the same in two places on the server: the attribute
 * of its inventory entry (StoredRecord) and the shared list that other players read (SharedData).
 * The main test damages these places in the ways that older formats or an interrupted game would,
 * calls Restart, and lets AssertRecords compare both. DeleteRecords, SetAttribute and Write change
 * the server's data directly, without the game. Before such a change the game must have nothing
 * left to send, which is why Restart ends with WaitUntilSaved.
 */
using Backend.Accounts;
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.Creatures;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;

namespace Play.Tests;

/// <summary>The player's creatures have complete records, whatever an earlier version of the game has left.</summary>
public sealed class WumbleRecordTests : IDisposable
{
    private const int SHARED_GROUP = 3;
    private const int Fox = 17001;

    private readonly HubStage stage = new(isDeveloper: true, canRestart: true);

    /// <summary>
    /// Takes the first leader from the inventory that the game has loaded, not from the server. It
    /// can be used only once the inventory is there.
    /// </summary>
    private static UserItemData Leader => CommonInventoryData.pInstance.GetItems(ItemCategory.WUMBLE_LEADER)![0];

    private static Guid Player => Guid.Parse(UserInfo.pInstance!.UserID);

    /// <summary>The record in the creature's inventory entry on the server.</summary>
    private WumbleData? StoredRecord
    {
        // Each access queries the server again, so a condition that is polled with WaitUntil sees
        // a record as soon as it is stored.
        get
        {
            string? record = stage.Run.Backend.State.QueryValue<string>(
                $"SELECT value FROM inventoryAttribute WHERE entry = {Leader.UserInventoryID} AND key = {DataManager.WUMBLE_DATA}");
            return WumbleData.Parse(record ?? "");
        }
    }

    /// <summary>The player's data that all players can read.</summary>
    private PairData SharedData
    {
        get
        {
            PairData pairs = PairStore.Read(stage.Run.Backend.State, Player, SHARED_GROUP);
            pairs.Init();
            return pairs;
        }
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Missing_and_outdated_records_of_a_leader_are_restored()
    {
        // Both places must be filled before the first check, since the game creates the records
        // after the hub has opened.
        stage.Run.WaitUntil(() => StoredRecord is not null && SharedData.KeyExists(DataManager.WUMBLE_DATA_VERSION));
        WaitUntilSaved();
        int id = Leader.UserInventoryID;
        AssertRecords("Ember Fox");
        Assert.Equal((2, true), (StoredRecord!._EquippedItems!.Length, SharedData.GetIntValue(DataManager.ACTIVE_WUMBLE, 0) == id));

        // If the game was killed without a connection, only the shared list has the new clothes.
        stage.Run.Backend.State.Execute($"DELETE FROM inventoryAttribute WHERE entry = {id}");
        // The new record has the right name but no clothes, while the shared list is left as it
        // was. The two equipped items can therefore be restored from there.
        SetAttribute($$"""{"_InventoryID":{{id}},"_Id":{{Fox}},"_Name":"Ember Fox"}""");
        Restart();
        stage.Run.WaitUntil(() => StoredRecord!._EquippedItems is { Length: 2 });

        // If the game was closed while the creature was being created, its name is still saved on the device.
        DeleteRecords();
        // The name on the device is now the remaining source, as both records on the server are
        // gone.
        PendingWumble.Write(new WumbleData { _Id = Fox, _Name = "Zippy" });
        Restart();
        AssertRecords("Zippy");
        // The saved name has to disappear once it has been used, or it could be applied again
        // later.
        stage.Run.WaitUntil(static () => PendingWumble.Read() is null);
        Assert.Equal("Zippy", CharacterData.GetDataForInventoryItem(Leader)!.pName);

        // A name saved for another species is not used.
        DeleteRecords();
        // The species 17002 differs from the leader's 17001, so the leader gets its usual name and
        // the saved one stays on the device.
        PendingWumble.Write(new WumbleData { _Id = 17002, _Name = "Zippy" });
        Restart();
        AssertRecords("Ember Fox");
        Assert.NotNull(PendingWumble.Read());

        // The oldest format stored only the species.
        DeleteRecords();
        // Here the active creature is stated by its species, 17001, and the text of the list is
        // cut off after its first brace. After the restart, the active value must be the inventory
        // identifier instead, and the name must come from the attribute.
        Write((DataManager.ACTIVE_WUMBLE, $"{Fox}"), (DataManager.PLAYER_WUMBLES, "{"));
        SetAttribute($$"""{"_Id":{{Fox}},"_Name":"Rusty"}""");
        Restart();
        AssertRecords("Rusty");
        Assert.Equal(id, SharedData.GetIntValue(DataManager.ACTIVE_WUMBLE, 0));

        // An older format stored all creatures in one text, not in one text each.
        PairStore.Delete(stage.Run.Backend.State, Player, SHARED_GROUP);
        // The old list contains an empty entry and a level of 7. The empty entry must not disturb
        // the conversion, and AssertRecords expects level 1, so the level from this list is not
        // taken over.
        Write(
            (DataManager.ACTIVE_WUMBLE, $"{id}"),
            (DataManager.WUMBLE_DATA_VERSION, "1.0"),
            (DataManager.PLAYER_WUMBLES, $$"""{"_Wumbles":[null,{"_InventoryID":{{id}},"_Id":{{Fox}},"_Name":"Rusty","_Level":7}]}"""));
        Restart();
        // The old text is deleted as part of the conversion, so its absence shows that this has
        // reached the server.
        stage.Run.WaitUntil(() => !SharedData.KeyExists(DataManager.PLAYER_WUMBLES));
        AssertRecords("Rusty");
    }

    [Fact]
    public void The_hub_opens_without_the_services_and_saves_the_records_later()
    {
        stage.Run.WaitUntil(() => StoredRecord is not null);
        stage.Run.Backend.State.Execute($"DELETE FROM avatar");
        DeleteRecords();
        // With these two faults the record cannot be stored and the avatar cannot be read, but the
        // hub must still open.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "SetCommonInventoryAttribute"));
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetAvatar"));
        ReturnToHub(isLoggingInAgain: true);
        // The avatar data counts as ready although there is none, so that whatever waits for it
        // can go on.
        Assert.True(AvatarDataBrm.pIsReady);
        Assert.Null(AvatarDataBrm.pAvatarData);
        Assert.Null(StoredRecord);
        Assert.Null(Newcomer.FindMessageButton());

        stage.Run.Backend.Faults.Clear();
        // The player does not log in again, so the data kept in memory stays. Merely entering the
        // hub again must make up for what failed.
        ReturnToHub(isLoggingInAgain: false);
        stage.Run.WaitUntil(() => StoredRecord is not null && AvatarDataBrm.pAvatarData is not null);
        // Exactly one row is expected: the avatar must be saved again, but not twice.
        stage.Run.WaitUntil(() => stage.Run.Backend.State.QueryValue<long>($"SELECT count(*) FROM avatar") == 1);
        AssertRecords("Ember Fox");
    }

    [Fact]
    public void Other_players_see_the_level_of_a_creature()
    {
        stage.Run.WaitUntil(() => StoredRecord is not null);
        UserItemData leader = Leader;
        // Sets the level and the pending rewards together, then has the rewards given. The new
        // level must afterwards appear in the shared list, not just in the player's own inventory.
        ItemManager.UpdateItemPairData(
            leader,
            new Dictionary<string, string>
            {
                [DataManager.LEVEL] = "4",
                [LevelUpRewards.PENDING_ATTRIBUTE] = LevelUpRewards.AppendStep(leader, StarLevel.STAR_1, 4),
            },
            syncWithServer: true);
        LevelUpRewards.Give(leader);
        stage.Run.WaitUntil(() => PlayerWumbles.GetPlayerWumbles(SharedData)._Wumbles[0]._Level == 4);
    }

    [Fact]
    public void Leaders_added_in_the_console_have_records()
    {
        stage.Run.WaitUntil(() => StoredRecord is not null);
        var developer = new TypingDeveloper(stage.Run);
        developer.Enter($"Character add {Fox}");
        // The console's answer alone does not show that the server has the new list, so both are
        // awaited.
        stage.Run.WaitUntil(() => developer.Output == "Character(s) Added" && PlayerWumbles.GetPlayerWumbles(SharedData)._Wumbles.Count == 2);
        UserItemData second = CommonInventoryData.pInstance.GetItems(ItemCategory.WUMBLE_LEADER)![1];
        WumbleData listed = PlayerWumbles.GetPlayerWumbles(SharedData).FindPlayerWumble(second.UserInventoryID)!;
        Assert.Equal(("TestPet17001", 2), (listed._Name, listed._EquippedItems!.Length));
        Assert.Equal(["Ember Fox", "TestPet17001"], new[] { Leader, second }.Select(static leader => CharacterData.GetDataForInventoryItem(leader)!.pName));
    }

    private void ReturnToHub(bool isLoggingInAgain)
    {
        // Logging in again is imitated by emptying the static stores of inventory, pair and avatar
        // data. This has to happen before the hub loads, or it would use the old contents.
        if (isLoggingInAgain)
        {
            CommonInventoryData.ReInit();
            PlayerPairData.Reset();
            PairData.Reset();
            AvatarDataBrm.Reset();
        }
        ResourceManager.LoadLevel("Hub");
        stage.Run.WaitUntil(() => stage.Run.IsSceneReady("Hub"));
    }

    private void Restart()
    {
        stage.Restart();
        // Waits for a record with the current inventory identifier and for the current version
        // number. The record may be missing at first, hence the null check.
        stage.Run.WaitUntil(() =>
            StoredRecord?._InventoryID == Leader.UserInventoryID
                && SharedData.GetStringValue(DataManager.WUMBLE_DATA_VERSION, "") == PlayerWumbles.WUMBLE_DATA_VERSION_NUMBER);
        WaitUntilSaved();
    }

    /// <summary>Waits until everything is saved and confirmed, because the game would send unconfirmed data again when it closes.</summary>
    private void WaitUntilSaved()
    {
        stage.Run.Hand.Wait(1f);
        // SaveAll reports through its callback, which sets the flag that the wait below polls. The
        // second before it gives the game time to make its own changes.
        bool isSaved = false;
        PairData.SaveAll(saved => isSaved = saved);
        stage.Run.WaitUntil(() => isSaved);
    }

    /// <summary>Checks that the creature's inventory entry and the shared list have the same record.</summary>
    private void AssertRecords(string name)
    {
        (int, int, string?, int) expected = (Leader.UserInventoryID, Fox, name, 1);
        // Compares identifier, species, name and level. The clothes are not compared, so tests
        // that care about them check them separately.
        Assert.Equal(expected, Describe(StoredRecord));
        Assert.Equal(expected, Describe(Assert.Single(PlayerWumbles.GetPlayerWumbles(SharedData)._Wumbles)));

        static (int, int, string?, int) Describe(WumbleData? wumble) => (wumble!._InventoryID, wumble._Id, wumble._Name, wumble._Level);
    }

    /// <summary>
    /// Removes the record from both places but leaves a name saved on the device, which the tests
    /// handle through PendingWumble.
    /// </summary>
    private void DeleteRecords()
    {
        PairStore.Delete(stage.Run.Backend.State, Player, SHARED_GROUP);
        stage.Run.Backend.State.Execute($"DELETE FROM inventoryAttribute WHERE entry = {Leader.UserInventoryID}");
    }

    private void SetAttribute(string record) =>
        stage.Run.Backend.State.Execute($"INSERT INTO inventoryAttribute VALUES ({Leader.UserInventoryID}, {DataManager.WUMBLE_DATA}, {record}, 0)");

    /// <summary>
    /// Callers delete the shared group first, so that the game finds nothing but the given pairs
    /// there.
    /// </summary>
    private void Write(params (string Key, string Value)[] pairs) =>
        PairStore.Write(
            stage.Run.Backend.State,
            Player,
            SHARED_GROUP,
            new PairData { Pairs = Array.ConvertAll(pairs, static pair => new Pair { PairKey = pair.Key, PairValue = pair.Value }) });
}
