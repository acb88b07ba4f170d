using System.Threading;
using Backend.Faults;
using Brindlemoor.Battles;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Veltrix.Ui;
using static Play.Tests.Battles.BattleRun;

namespace Play.Tests;

/// <summary>The way in which the connection is lost, and for how many seconds.</summary>
internal sealed record Outage(FaultKind Kind, float Seconds);

/// <summary>
/// Does everyday tasks by pressing their buttons and returns to the hub after each. If a failure was reported and the account hasn't
/// changed, the task is tried again.
/// </summary>
internal sealed class EverydayPlayer
{
    public const string WIN = "Win", LOSE = "Lose";
    private const float MaxWaitSeconds = 150f;

    /// <summary>Seconds without anything to press, after the last button, until the player returns to the hub.</summary>
    private const float QuietSeconds = 2f;

    /// <summary>Seconds without anything to press, after a failure message, until the player gives the task up.</summary>
    private const float GiveUpSeconds = 8f;

    private const int MaxTries = 3, MaxPresses = 60;

    /// <summary>Buttons that close the screens and messages shown after a task.</summary>
    private static readonly string[] closingButtons =
    [
        "Tap",
        "EndTap",
        "Anywhere",
        "PfUiRewardDisplay/All",
        "PfUiRewardDisplay/Ok",
        "CloseBtn",
        "Sync/Continue",
        "Win/Experience/Buttons/Ok",
        "Lose/GiveUp",
    ];

    private readonly GameRun run;
    private readonly HashSet<string> expectedMessages;
    private readonly Outage? outage;
    private float offlineUntil;

    /// <summary>Text of the message that is shown now, or null.</summary>
    private string? shownMessage;

    /// <summary>Whether the last of the task's buttons was pressed.</summary>
    private bool isLastPressed;

    /// <param name="expectedMessages">Messages that appear without a failure. A run without an outage adds to them.</param>
    /// <param name="outage">The outage that begins at the presses chosen in <see cref="Do"/>, or null for a run without one.</param>
    public EverydayPlayer(GameRun run, HashSet<string> expectedMessages, Outage? outage = null)
    {
        (this.run, this.expectedMessages, this.outage) = (run, expectedMessages, outage);
        // Long frames, because the test waits a lot.
        run.Hand.FrameSeconds = 0.1f;
        run.Backend.Faults.RequestReceived += path =>
        {
            if (outage is not null && Runtime.Current.Time.UnscaledNow < Volatile.Read(ref offlineUntil))
            {
                run.Backend.Faults.Add(new Fault(outage.Kind, path, Times: 1));
            }
        };
    }

    /// <summary>Number of buttons pressed so far.</summary>
    public int Presses { get; private set; }

    /// <summary>The failure messages that the player has seen.</summary>
    public List<string> FailureMessages { get; } = [];

    /// <summary>Does a task and returns to the hub. Returns null, or what blocked the way.</summary>
    /// <param name="buttons">The buttons to press, starting in the hub.</param>
    /// <param name="isLost">Whether the connection is lost at a press; presses are counted from 0.</param>
    /// <param name="describeAccount">Describes the account as the player sees it, to tell whether the task was done.</param>
    public string? Do(string[] buttons, Func<int, bool> isLost, Func<string> describeAccount)
    {
        string accountBefore = describeAccount();
        for (int tries = 0; tries < MaxTries; tries++)
        {
            int messagesBefore = FailureMessages.Count;
            string? problem = DoOnce(buttons, tries == 0 ? isLost : static _ => false);
            AwaitConnection();
            if (problem is not null || FailureMessages.Count == messagesBefore || (isLastPressed && describeAccount() != accountBefore))
            {
                return problem;
            }
        }
        return "the task was never done";
    }

    /// <summary>Does the task once and returns to the hub, answering dialogs on the way.</summary>
    private string? DoOnce(string[] buttons, Func<int, bool> isLost)
    {
        int next = 0, pressed = 0, messagesBefore = FailureMessages.Count;
        bool isGivenUp = isLastPressed = false;
        for (float waited = 0f; waited < MaxWaitSeconds && pressed < MaxPresses; waited += 0.5f)
        {
            run.Hand.Wait(0.5f);
            run.AnswerQuestions();
            if (run.IsSceneReady("Login"))
            {
                return "thrown out to the title";
            }
            if (Finder.ByName("PfUILoadingGears") != null || ResourceManager.pLevelLoading || ResourceManager.pLevelLoadingScreen)
            {
                continue;
            }
            if (ReadMessage())
            {
                AwaitConnection();
            }
            isGivenUp |= FailureMessages.Count > messagesBefore && !isLastPressed && waited > GiveUpSeconds;
            bool isGoingHome = isGivenUp || (isLastPressed && waited > QuietSeconds);
            if (isGoingHome && EveryButtonTests.IsHome)
            {
                return null;
            }
            Action? action = shownMessage is not null && !expectedMessages.Contains(shownMessage) && Newcomer.FindMessageButton() != null
                ? () => run.Hand.Tap(Newcomer.FindMessageButton()!)
                : null;
            if (action is null && !isLastPressed && !isGivenUp && FindAction(buttons[next]) is { } press)
            {
                action = press;
                isLastPressed = ++next == buttons.Length;
            }
            action ??= closingButtons.Select(FindAction).FirstOrDefault(static found => found is not null) ?? (isGoingHome ? FindBackAction() : null);
            if (action is null)
            {
                waited = run.CloseNotice() ? 0f : waited;
                continue;
            }
            if (isLost(pressed++))
            {
                Volatile.Write(ref offlineUntil, Runtime.Current.Time.UnscaledNow + outage!.Seconds);
            }
            action();
            Presses++;
            waited = 0f;
        }
        return $"found no way {(isLastPressed ? "home" : "to " + buttons[next])} among {string.Join(", ", Pressable.All.Select(Pressable.PathOf))}";
    }

    private void AwaitConnection() => run.Hand.Wait(Math.Max(offlineUntil - Runtime.Current.Time.UnscaledNow, 0f) + 0.5f);

    /// <summary>Reads the current message. Returns true and stores it if it is new and reports a failure.</summary>
    private bool ReadMessage()
    {
        // The shop's result window shows a shine behind a bought item; without it, the purchase has failed.
        UIStoreSyncPopUp? shop =
            Finder.AllOfType<UIStoreSyncPopUp>().FirstOrDefault(static popup => popup._BtnContinue!.pVisibleInHierarchy && !popup._Shine!.pVisible);
        string? text = UI._GlobalExclusiveUI switch
        {
            UIErrorHandler error => error.FindWidget("TxtDialog")!.pText,
            UIGenericDB message => message._TxtDialog!.pText,
            _ => shop == null ? null : shop._TxtSyncStatus!.pText,
        };
        if (text is not null && outage is null)
        {
            expectedMessages.Add(text);
        }
        bool isNew = text is not null && !expectedMessages.Contains(text) && text != shownMessage;
        if (isNew)
        {
            FailureMessages.Add(text!);
        }
        shownMessage = text;
        return isNew;
    }

    private Action? FindAction(string name)
    {
        if (name is WIN or LOSE)
        {
            return BattleManager.pInstance == null || !Manager.pBattle.Guard.IsPlayerTurn ? null : () => EndBattle(name == WIN);
        }
        UIWidget? button = Pressable.All.FirstOrDefault(widget => ("/" + Pressable.PathOf(widget)).EndsWith("/" + name, StringComparison.Ordinal));
        return button == null ? null : () => run.Hand.Tap(button);
    }

    private Action? FindBackAction()
    {
        UIWidget? button = EveryButtonTests.FindBackButton();
        return button == null ? null : () => run.Hand.Tap(button);
    }

    private static void EndBattle(bool isWon)
    {
        if (!isWon)
        {
            Manager._UserCharacters.ForEach(static member => SetHealth(member, 0f));
        }
        Manager.GameOver(isWon);
    }
}
