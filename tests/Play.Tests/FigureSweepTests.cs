using Backend.Faults;
using Brindlemoor.Sanctuary;
using Veltrix.Avatars;
using Veltrix.Pet;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>
/// The player puts a hat on in the dressing room, then has a pet hatch in the valley and gives it a name, while something fails.
/// The way leads home, and nothing is lost or there twice. A usual run tries the worst cases; QUILLHAVEN_FAULTS=1/1 tries
/// every request.
/// </summary>
public sealed class FigureSweepTests
{
    private const string HAT = "19013", NAME = "Ember";

    private static readonly Fault[] worst =
    [
        new(FaultKind.HangUp, "/GetAvatar"), new(FaultKind.Garbage, "/SetAvatar"), new(FaultKind.CutOff, "/CreatePet"), new(FaultKind.CutOff, "/SetRaisedPet"),
        new(FaultKind.Garbage, "/petfox"), new(FaultKind.CutOff, "/pfuiferrunnamedo"),
    ];

    [Fact]
    public void A_hat_and_a_pet_outlast_a_failure()
    {
        if (FailureSweepTests.IsThorough)
        {
            FailureSweepTests.Sweep(Walk);
            return;
        }
        Assert.Equal("", string.Join("\n", worst.Select(static fault => (Fault: fault, Trouble: Walk(fault, null))).Where(static outcome => outcome.Trouble is not null)));
    }

    private static string? Walk(Fault? fault, Action<string>? asked)
    {
        using var stage = new HubStage();
        GameRun run = stage.Run;
        var player = new Newcomer(run);
        run.Hand.Wait(1f);
        run.Game.BundleCache.Clear();
        // Whom a message leads to the title comes back as another guest.
        string user = UserInfo.pInstance!.UserID;
        run.Backend.Faults.Asked += asked;
        if (fault is not null)
        {
            run.Backend.Faults.Add(fault);
        }
        ResourceManager.LoadLevel("AvatarRoom");
        string? trouble = player.Reach(() => run.IsSceneReady("AvatarRoom") && AvatarData.pIsReady);
        bool hasHat = trouble is null && run.IsSceneReady("AvatarRoom") && PutOnHat(run);
        if (trouble is null && run.IsSceneReady("AvatarRoom"))
        {
            FigureWays.GoTo("Sanctuary");
            trouble = player.Reach(() => run.IsSceneReady("Sanctuary") && AvatarData.pIsReady);
        }
        bool hasEgg = trouble is null && run.IsSceneReady("Sanctuary") && ChooseEgg(run);
        bool hasName = hasEgg && GiveName(run);
        run.Backend.Faults.Clear();
        if (trouble is null && run.IsSceneReady("Sanctuary"))
        {
            FigureWays.GoBack();
            trouble = player.Reach(() => player.IsHome);
        }
        if (trouble is not null)
        {
            return trouble;
        }
        Await(run, static () => Hatchery.pIsSettled && !Hatchery.pIsAwaited, 60f);
        // A call that nobody answers is sent again after half a minute.
        run.Hand.Wait(60f);
        string figure = run.Backend.State.Value<string>($"SELECT record FROM avatar WHERE user = {user}") ?? "";
        string[] pets = [.. run.Backend.State.Query($"SELECT record FROM pet WHERE user = {user}", static row => row.GetString(0))];
        return hasHat && !figure.Contains("HatWool", StringComparison.Ordinal) ? "the hat is lost"
            : pets.Length != (hasEgg ? 1 : 0) ? $"there are {pets.Length} pets"
            : hasName && !pets[0].Contains(NAME, StringComparison.Ordinal) ? "the name is lost"
            : null;
    }

    /// <summary>The answer is whether there is one.</summary>
    private static bool PutOnHat(GameRun run)
    {
        run.Hand.Tap(Finder.OfType<UIAvatarCustomization>()!._PartCategoriesMenu.FindWidget("Hat")!.Owner);
        if (!Await(run, static () => Finder.ByName(HAT) != null, 60f))
        {
            return false;
        }
        run.Tap(HAT);
        run.Hand.Wait(1f);
        return Await(run, static () => AvatarData.pIsReady, 120f);
    }

    /// <summary>The answer is whether there is one.</summary>
    private static bool ChooseEgg(GameRun run)
    {
        if (!Await(run, static () => Finder.OfType<PetNest>()!._News.pVisible, 30f))
        {
            return false;
        }
        run.Tap("News");
        UiPetChoice choice = run.WaitFor<UiPetChoice>();
        run.Hand.Tap(choice._Cards[0].Owner);
        return Await(run, static () => Finder.OfType<UiPetChoice>() == null, 120f);
    }

    /// <summary>The answer is whether the pet has been asked for its name.</summary>
    private static bool GiveName(GameRun run)
    {
        if (!Await(run, static () => Finder.OfType<UiPetName>() != null, 80f))
        {
            return false;
        }
        UiPetName screen = Finder.OfType<UiPetName>()!;
        screen._Name.pText = NAME;
        run.Hand.Tap(screen._OKButton.Owner);
        return Await(run, static () => Finder.OfType<UiPetName>() == null, 120f);
    }

    private static bool Await(GameRun run, Func<bool> isThere, float seconds)
    {
        for (float waited = 0f; waited < seconds && !isThere(); waited += 0.5f)
        {
            run.Hand.Wait(0.5f);
        }
        run.Hand.Wait(0.5f);
        return isThere();
    }
}
