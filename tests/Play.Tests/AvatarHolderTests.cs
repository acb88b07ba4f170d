using Backend.Faults;
using Brindlemoor.Creatures;

namespace Play.Tests;

/// <summary>The record of the player's own figure.</summary>
public sealed class AvatarHolderTests
{
    [Fact]
    public void The_record_is_made_once_and_bears_the_name_of_who_has_signed_in()
    {
        using var stage = new HubStage();
        stage.Run.PlayUntil(() => Kept() is not null, "the first record");
        Assert.Equal((Gender.Female, AvatarData.VERSION), (Kept()!.GenderType, Kept()!.Part![0].GetVersion()));

        // The players that come with the game have figures, too, each another one.
        Assert.Equal(24, stage.Run.Backend.State.Value<long>($"SELECT count(DISTINCT record) FROM avatar WHERE record LIKE '%UTD%' AND user <> {UserInfo.pInstance!.UserID}"));

        // Without an answer to its saving the game goes on, and the next scene sends it again.
        stage.Run.Backend.State.Execute($"DELETE FROM avatar");
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, AvatarService.SET_AVATAR));
        Begin();
        Assert.Null(Kept());
        Assert.Null(Newcomer.FindButton());
        stage.Run.Backend.Faults.Clear();
        AvatarDataBrm.Init();
        stage.Run.PlayUntil(() => Kept() is not null, "the record");

        stage.Run.Backend.State.Execute($"UPDATE avatar SET record = {"<AvatarData><DisplayName>Rover</DisplayName><Gender>1</Gender></AvatarData>"}");
        Begin();
        Assert.Equal(("Rover", Gender.Male), (AvatarDataBrm.pAvatarData!.DisplayName, AvatarDataBrm.pAvatarData.GenderType));
        LoginManager.pLoginAsGuest = false;
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, AvatarService.SET_AVATAR));
        Begin();
        stage.Run.Hand.Wait(1f);

        // What the player has chosen before the name can be saved stays.
        stage.Run.Backend.State.Execute($"UPDATE avatar SET record = {"<AvatarData><DisplayName>Rover</DisplayName><Gender>2</Gender></AvatarData>"}");
        stage.Run.Backend.Faults.Clear();
        AvatarDataBrm.Init();
        stage.Run.PlayUntil(() => Kept()!.DisplayName == UserInfo.pInstance!.Username, "the new name");
        Assert.Equal(Gender.Female, Kept()!.GenderType);

        void Begin()
        {
            AvatarDataBrm.Reset();
            AvatarDataBrm.Init();
            stage.Run.PlayUntil(static () => AvatarDataBrm.pIsReady, "the end of the question");
        }

        AvatarData? Kept() => Utilities.DeserializeFromXml<AvatarData>(stage.Run.Backend.State.Value<string>($"SELECT record FROM avatar WHERE user = {UserInfo.pInstance!.UserID}"));
    }
}
