using Backend.Faults;
using Brindlemoor.Sanctuary;
using Veltrix.Avatars;
using Veltrix.Pet;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>
/// The player puts on a hat in the dressing room, hatches a pet in the valley and names it, while a request fails. The player must
/// get back to the hub, with nothing lost or duplicated. Normally only the worst cases are tested; QUILLHAVEN_FAULTS=1/1 tests every
/// request.
/// </summary>
public sealed class FigureSweepTests
{
    private const string HAT = "19013", NAME = "Ember";

    private static readonly Fault[] worstFaults =
    [
        new(FaultKind.HangUp, "/GetAvatar"), new(FaultKind.Garbage, "/SetAvatar"), new(FaultKind.CutOff, "/CreatePet"), new(FaultKind.CutOff, "/SetRaisedPet"),
        new(FaultKind.Garbage, "/petfox"), new(FaultKind.CutOff, "/pfuiferrunnamedo"),
    ];

    [Fact]
    public void No_hat_or_pet_is_lost_or_duplicated_by_a_failure()
    {
        if (FailureSweepTests.IsThorough)
        {
            FailureSweepTests.Sweep(PlayThrough);
            return;
        }
        IEnumerable<(Fault Fault, string? Problem)> outcomes = worstFaults.Select(static fault => (fault, PlayThrough(fault, null)));
        Assert.Equal("", string.Join("\n", outcomes.Where(static outcome => outcome.Problem is not null)));
    }

    private static string? PlayThrough(Fault? fault, Action<string>? onRequest)
    {
        using var stage = new HubStage();
        GameRun run = stage.Run;
        var player = new Newcomer(run);
        run.Hand.Wait(1f);
        run.Game.BundleCache.Clear();
        // After a message that leads to the title, the player is another guest with another ID.
        string user = UserInfo.pInstance!.UserID;
        run.Backend.Faults.RequestReceived += onRequest;
        if (fault is not null)
        {
            run.Backend.Faults.Add(fault);
        }
        ResourceManager.LoadLevel("AvatarRoom");
        string? problem = player.Reach(() => run.IsSceneReady("AvatarRoom") && AvatarData.pIsReady);
        bool hasHat = problem is null && run.IsSceneReady("AvatarRoom") && PutOnHat(run);
        if (problem is null && run.IsSceneReady("AvatarRoom"))
        {
            FigureSceneSwitcher.GoTo("Sanctuary");
            problem = player.Reach(() => run.IsSceneReady("Sanctuary") && AvatarData.pIsReady);
        }
        bool hasEgg = problem is null && run.IsSceneReady("Sanctuary") && ChooseEgg(run);
        bool hasName = hasEgg && GiveName(run);
        run.Backend.Faults.Clear();
        if (problem is null && run.IsSceneReady("Sanctuary"))
        {
            FigureSceneSwitcher.GoBack();
            problem = player.Reach(() => player.IsHome);
        }
        if (problem is not null)
        {
            return problem;
        }
        TryWaitUntil(run, static () => Hatchery.pAreChangesConfirmed && !Hatchery.pIsEggPending, 60f);
        // A request without a response is retried after half a minute.
        run.Hand.Wait(60f);
        string avatarRecord = run.Backend.State.QueryValue<string>($"SELECT record FROM avatar WHERE user = {user}") ?? "";
        string[] petRecords = [.. run.Backend.State.Query($"SELECT record FROM pet WHERE user = {user}", static row => row.GetString(0))];
        return hasHat && !avatarRecord.Contains("HatWool", StringComparison.Ordinal) ? "the hat is lost"
            : petRecords.Length != (hasEgg ? 1 : 0) ? $"there are {petRecords.Length} pets"
            : hasName && !petRecords[0].Contains(NAME, StringComparison.Ordinal) ? "the name is lost"
            : null;
    }

    /// <summary>Returns whether the hat was put on.</summary>
    private static bool PutOnHat(GameRun run)
    {
        run.Hand.Tap(Finder.OfType<UIAvatarCustomization>()!._PartCategoriesMenu.FindWidget("Hat")!.Owner);
        if (!TryWaitUntil(run, static () => Finder.ByName(HAT) != null, 60f))
        {
            return false;
        }
        run.Tap(HAT);
        run.Hand.Wait(1f);
        return TryWaitUntil(run, static () => AvatarData.pIsReady, 120f);
    }

    /// <summary>Returns whether an egg was chosen.</summary>
    private static bool ChooseEgg(GameRun run)
    {
        if (!TryWaitUntil(run, static () => Finder.OfType<PetNest>()!._News.pVisible, 30f))
        {
            return false;
        }
        run.Tap("News");
        UiPetChoice choice = run.WaitFor<UiPetChoice>();
        run.Hand.Tap(choice._Cards[0].Owner);
        return TryWaitUntil(run, static () => Finder.OfType<UiPetChoice>() == null, 120f);
    }

    /// <summary>Returns whether the pet was given its name.</summary>
    private static bool GiveName(GameRun run)
    {
        if (!TryWaitUntil(run, static () => Finder.OfType<UiPetName>() != null, 80f))
        {
            return false;
        }
        UiPetName screen = Finder.OfType<UiPetName>()!;
        screen._Name.pText = NAME;
        run.Hand.Tap(screen._OKButton.Owner);
        return TryWaitUntil(run, static () => Finder.OfType<UiPetName>() == null, 120f);
    }

    /// <summary>Plays until the condition is true or the time is over. Returns whether it is true.</summary>
    private static bool TryWaitUntil(GameRun run, Func<bool> condition, float seconds)
    {
        for (float waited = 0f; waited < seconds && !condition(); waited += 0.5f)
        {
            run.Hand.Wait(0.5f);
        }
        run.Hand.Wait(0.5f);
        return condition();
    }
}
