using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>A player who wants to get somewhere: taps the title on the way, and presses what a message offers.</summary>
internal sealed class Newcomer
{
    /// <summary>The longest that the game may keep a player waiting without a word: three tries of a request that nobody answers.</summary>
    private const float Patience = 120f;

    private const int MostMessages = 5;

    private static readonly string[] buttons = ["OKBtn", "OK", "Yes"];

    private readonly GameRun run;

    public Newcomer(GameRun run)
    {
        this.run = run;
        // Much waiting needs long frames.
        run.Hand.FrameSeconds = 0.1f;
    }

    /// <summary>Whether the forest can be used.</summary>
    public bool IsHome => run.IsSceneReady("Hub") && StateManager.pInstance != null && StateManager.pInstance.pState == HubState.MAIN && Finder.OfType<UiMainHub>() != null && StateManager.pInstance.pBottomHud != null
        && UI._GlobalExclusiveUI == null;

    /// <summary>Whether the player can summon: a friend who did not come may be called again.</summary>
    private static bool IsAtCrystal => Finder.OfType<UiCharacterSummon>() != null && UI._GlobalExclusiveUI == null && StateManager.pInstance!.pBottomHud!.pState == WidgetState.INTERACTIVE;

    /// <summary>How far the way to the next scene is, as the player sees it.</summary>
    private (Scene Place, int Downloads) Step => (run.Game.Scenes.Active, PrefetchManager.pInstance == null ? 0 : PrefetchManager.pInstance.pCompletedCount);

    /// <summary>Starts the game and goes into the forest; tells what is in the way, if anything.</summary>
    public string? Start()
    {
        run.Game.Scenes.Load("Startup");
        return Reach(() => IsHome);
    }

    /// <summary>
    /// Waits until the goal is reached and can be used; a message may also lead back into the forest. Whatever fails is well
    /// again as soon as the player has read one. Tells what is in the way, if anything.
    /// </summary>
    public string? Reach(Func<bool> isThere)
    {
        int messages = 0;
        (Scene, int) step = Step;
        for (float waited = 0f; waited < Patience; waited += 0.5f)
        {
            run.Hand.Wait(0.5f);
            if (step != Step)
            {
                // However slow the way is, it goes on.
                step = Step;
                waited = 0f;
            }
            run.AnswerQuestions();
            SceneObject? button = FindButton();
            if (button != null)
            {
                if (++messages > MostMessages)
                {
                    return "the message stays in " + run.Game.Scenes.Active.Name;
                }
                run.Backend.Faults.Clear();
                run.Hand.Tap(button);
                waited = 0f;
            }
            else if ((isThere() || (messages > 0 && (IsHome || IsAtCrystal))) && Finder.ByName("PfUILoadingGears") == null && UI._GlobalExclusiveUI is not UIErrorHandler)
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

    /// <summary>Makes an account of the player's name. It may take over what the guest has.</summary>
    public void Register(string name, bool keepsProgress)
    {
        bool? isRegistered = null;
        LoginManager.pInstance!.RegisterParent(17, "Play.Tests", $"{name.ToLowerInvariant()}@example.org", Password(name), name, "", new UserPolicy { TermsAndConditions = true, PrivacyPolicy = true }, keepsProgress, answer => isRegistered = answer._Status);
        run.PlayUntil(() => isRegistered is not null, "the registration");
        Assert.True(isRegistered);
    }

    /// <summary>Signs out, and comes back as somebody whom the device remembers.</summary>
    public void LogIn(string name)
    {
        GameUtilities.LogOutAndReload(deleteCredential: true);
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        (LoginManager.pUserName, LoginManager.pPassword) = (name, Password(name));
        LoginManager.pInstance!.SaveUserCredentials();
        Assert.Null(Reach(() => IsHome));
    }

    internal static string Password(string name) => "secret of " + name;

    /// <summary>The button of the message itself: screens behind it have buttons of the same names.</summary>
    internal static SceneObject? FindButton()
    {
        UI? message = UI._GlobalExclusiveUI;
        UIWidget? button = message is UIErrorHandler or UIGenericDB
            ? buttons.Select(name => message.FindWidget(name)).FirstOrDefault(static button => button != null && button.pVisible)
            : null;
        return button == null ? null : button.Owner;
    }
}
