using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>A player who only wants to reach a goal: starts the game from the title, closes notices and confirms every message.</summary>
internal sealed class Newcomer
{
    /// <summary>Longest time in seconds that the game may keep the player waiting without a message: three tries of a request that gets no response.</summary>
    private const float MaxWait = 120f;

    private const int MaxMessages = 5;

    private static readonly string[] messageButtons = ["OKBtn", "OK", "Yes"];

    private readonly GameRun run;

    public Newcomer(GameRun run)
    {
        this.run = run;
        // Long frames, because the tests wait a lot.
        run.Hand.FrameSeconds = 0.1f;
    }

    /// <summary>Whether the hub is shown and can be used.</summary>
    public bool IsHome => run.IsSceneReady("Hub")
        && StateManager.pInstance != null
        && StateManager.pInstance.pState == HubState.MAIN
        && Finder.OfType<UiMainHub>() != null
        && StateManager.pInstance.pBottomHud != null
        && UI._GlobalExclusiveUI == null;

    /// <summary>Whether the player can summon. A failed summon leads back here for another try.</summary>
    private static bool IsAtSummons =>
        Finder.OfType<UiCharacterSummon>() != null && UI._GlobalExclusiveUI == null && StateManager.pInstance!.pBottomHud!.pState == WidgetState.INTERACTIVE;

    /// <summary>Progress towards the next scene as the player sees it: the current scene and the number of completed downloads.</summary>
    private (Scene Place, int Downloads) Progress =>
        (run.Game.Scenes.Active, PrefetchManager.pInstance == null ? 0 : PrefetchManager.pInstance.pCompletedCount);

    /// <summary>Starts the game and goes to the hub. Returns null, or what blocks the way.</summary>
    public string? Start()
    {
        run.Game.Scenes.Load("Startup");
        return Reach(() => IsHome);
    }

    /// <summary>
    /// Plays until the goal is reached and can be used. Confirms every message, which also ends all faults of the backend; a message
    /// may lead back to the hub instead. Returns null, or what blocks the way.
    /// </summary>
    public string? Reach(Func<bool> isReached)
    {
        int messages = 0;
        (Scene, int) progress = Progress;
        for (float waited = 0f; waited < MaxWait; waited += 0.5f)
        {
            run.Hand.Wait(0.5f);
            if (progress != Progress)
            {
                // A slow download is no failure as long as it makes progress.
                progress = Progress;
                waited = 0f;
            }
            run.AnswerQuestions();
            SceneObject? button = FindMessageButton();
            if (button != null)
            {
                if (++messages > MaxMessages)
                {
                    return "the message stays in " + run.Game.Scenes.Active.Name;
                }
                run.Backend.Faults.Clear();
                run.Hand.Tap(button);
                waited = 0f;
            }
            else if ((isReached() || (messages > 0 && (IsHome || IsAtSummons)))
                && Finder.ByName("PfUILoadingGears") == null
                && UI._GlobalExclusiveUI is not UIErrorHandler)
            {
                return null;
            }
            else if (run.CloseNotice())
            {
                waited = 0f;
            }
            else if (run.IsSceneReady("Login") && Finder.ByName("PfUILoadingGears") == null)
            {
                run.Tap("TapToStart");
            }
        }
        return "nothing moves in " + run.Game.Scenes.Active.Name;
    }

    /// <summary>Registers an account with the player's name. With <paramref name="keepsProgress"/>, it takes over what the guest has.</summary>
    public void Register(string name, bool keepsProgress)
    {
        bool? isRegistered = null;
        LoginManager.pInstance!.RegisterParent(
            17,
            "Play.Tests",
            $"{name.ToLowerInvariant()}@example.org",
            Password(name),
            name,
            "",
            new UserPolicy { TermsAndConditions = true, PrivacyPolicy = true },
            keepsProgress,
            answer => isRegistered = answer._Status);
        run.WaitUntil(() => isRegistered is not null);
        Assert.True(isRegistered);
    }

    /// <summary>Logs out, and logs in again with the saved credentials of a registered account.</summary>
    public void LogIn(string name)
    {
        GameUtilities.LogOutAndReload(deleteCredential: true);
        run.WaitUntil(() => run.IsSceneReady("Login"));
        (LoginManager.pUserName, LoginManager.pPassword) = (name, Password(name));
        LoginManager.pInstance!.SaveUserCredentials();
        Assert.Null(Reach(() => IsHome));
    }

    internal static string Password(string name) => "secret of " + name;

    /// <summary>Returns the button of the current message, or null. Screens behind it have buttons with the same names.</summary>
    internal static SceneObject? FindMessageButton()
    {
        UI? message = UI._GlobalExclusiveUI;
        UIWidget? button = message is UIErrorHandler or UIGenericDB
            ? messageButtons.Select(name => message.FindWidget(name)).FirstOrDefault(static button => button != null && button.pVisible)
            : null;
        return button == null ? null : button.Owner;
    }
}
