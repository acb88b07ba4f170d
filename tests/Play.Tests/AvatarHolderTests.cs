using Backend.Faults;
using Brindlemoor.Creatures;

namespace Play.Tests;

/// <summary>Tests the record of the player's own figure.</summary>
public sealed class AvatarHolderTests
{
    [Fact]
    public void The_avatar_record_is_created_once_and_has_the_name_of_the_player()
    {
        using var stage = new HubStage();
        stage.Run.WaitUntil(() => ReadSavedRecord() is not null);
        Assert.Equal((Gender.Female, AvatarData.VERSION), (ReadSavedRecord()!.GenderType, ReadSavedRecord()!.Part![0].GetVersion()));

        // The players that come with the game have figures, too, each a different one.
        Assert.Equal(
            24,
            stage.Run.Backend.State.QueryValue<long>(
                $"SELECT count(DISTINCT record) FROM avatar WHERE record LIKE '%UTD%' AND user <> {UserInfo.pInstance!.UserID}"));

        // If saving the record fails, the game goes on, and the next scene sends the record again.
        stage.Run.Backend.State.Execute($"DELETE FROM avatar");
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, AvatarService.SET_AVATAR));
        LoadAvatar();
        Assert.Null(ReadSavedRecord());
        Assert.Null(Newcomer.FindMessageButton());
        stage.Run.Backend.Faults.Clear();
        AvatarDataBrm.Init();
        stage.Run.WaitUntil(() => ReadSavedRecord() is not null);

        stage.Run.Backend.State.Execute($"UPDATE avatar SET record = {"<AvatarData><DisplayName>Rover</DisplayName><Gender>1</Gender></AvatarData>"}");
        LoadAvatar();
        Assert.Equal(("Rover", Gender.Male), (AvatarDataBrm.pAvatarData!.DisplayName, AvatarDataBrm.pAvatarData.GenderType));
        LoginManager.pLoginAsGuest = false;
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, AvatarService.SET_AVATAR));
        LoadAvatar();
        stage.Run.Hand.Wait(1f);

        // What the player chose before the name could be saved is kept.
        stage.Run.Backend.State.Execute($"UPDATE avatar SET record = {"<AvatarData><DisplayName>Rover</DisplayName><Gender>2</Gender></AvatarData>"}");
        stage.Run.Backend.Faults.Clear();
        AvatarDataBrm.Init();
        stage.Run.WaitUntil(() => ReadSavedRecord()!.DisplayName == UserInfo.pInstance!.Username);
        Assert.Equal(Gender.Female, ReadSavedRecord()!.GenderType);

        void LoadAvatar()
        {
            AvatarDataBrm.Reset();
            AvatarDataBrm.Init();
            stage.Run.WaitUntil(static () => AvatarDataBrm.pIsReady);
        }

        AvatarData? ReadSavedRecord() =>
            Utilities.DeserializeFromXml<AvatarData>(
                stage.Run.Backend.State.QueryValue<string>($"SELECT record FROM avatar WHERE user = {UserInfo.pInstance!.UserID}"));
    }
}
