using System.Threading;
using Backend.Faults;
using Brindlemoor.Battles;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Veltrix.Ui;
using static Play.Tests.Battles.BattleRun;

namespace Play.Tests;

/// <summary>How the connection is lost, and for how many seconds.</summary>
internal sealed record Outage(FaultKind Kind, float Seconds);

/// <summary>
/// Does everyday deeds by pressing their buttons, one after the other, and goes home. Whoever is told of a failure and sees
/// nothing done does it again.
/// </summary>
internal sealed class EverydayPlayer
{
    public const string WIN = "Win", LOSE = "Lose";
    private const float Patience = 150f, Calm = 2f, GivingUp = 8f;
    private const int MostTries = 3, MostPresses = 60;

    /// <summary>What leads on past everything that is shown when something is done.</summary>
    private static readonly string[] ends = ["Tap", "EndTap", "Anywhere", "PfUiRewardDisplay/All", "PfUiRewardDisplay/Ok", "CloseBtn", "Sync/Continue", "Win/Experience/Buttons/Ok", "Lose/GiveUp"];

    private readonly GameRun run;
    private readonly HashSet<string> usual;
    private readonly Outage? outage;
    private float lostUntil;

    /// <summary>What the game says now.</summary>
    private string? heard;

    /// <summary>The last of the buttons was pressed.</summary>
    private bool isThrough;

    /// <param name="usual">What the game says when nothing fails. A healthy day adds to it.</param>
    /// <param name="outage">What begins with the presses that <see cref="Do"/> is told.</param>
    public EverydayPlayer(GameRun run, HashSet<string> usual, Outage? outage = null)
    {
        (this.run, this.usual, this.outage) = (run, usual, outage);
        // Much waiting needs long frames.
        run.Hand.FrameSeconds = 0.1f;
        run.Backend.Faults.Asked += path =>
        {
            if (outage is not null && Runtime.Current.Time.UnscaledNow < Volatile.Read(ref lostUntil))
            {
                run.Backend.Faults.Add(new Fault(outage.Kind, path, Times: 1));
            }
        };
    }

    /// <summary>How often the player has pressed something.</summary>
    public int Presses { get; private set; }

    /// <summary>What the player was told of failures.</summary>
    public List<string> Told { get; } = [];

    /// <summary>Tells what is in the way, if anything.</summary>
    /// <param name="buttons">What is pressed, from the forest on.</param>
    /// <param name="isLost">Whether the connection is lost as something is pressed, counted from 0.</param>
    /// <param name="look">What the player sees of the account.</param>
    public string? Do(string[] buttons, Func<int, bool> isLost, Func<string> look)
    {
        string before = look();
        for (int tries = 0; tries < MostTries; tries++)
        {
            int words = Told.Count;
            string? trouble = Walk(buttons, tries == 0 ? isLost : static _ => false);
            AwaitConnection();
            if (trouble is not null || Told.Count == words || (isThrough && look() != before))
            {
                return trouble;
            }
        }
        return "it is never done";
    }

    /// <summary>Goes to the deed once and home again, and answers what is asked on the way.</summary>
    private string? Walk(string[] buttons, Func<int, bool> isLost)
    {
        int next = 0, pressed = 0, words = Told.Count;
        bool isGivenUp = isThrough = false;
        for (float waited = 0f; waited < Patience && pressed < MostPresses; waited += 0.5f)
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
            if (Hear())
            {
                AwaitConnection();
            }
            isGivenUp |= Told.Count > words && !isThrough && waited > GivingUp;
            bool isGoingHome = isGivenUp || (isThrough && waited > Calm);
            if (isGoingHome && EveryButtonTests.IsHome)
            {
                return null;
            }
            Action? act = heard is not null && !usual.Contains(heard) && Newcomer.FindButton() != null ? () => run.Hand.Tap(Newcomer.FindButton()!) : null;
            if (act is null && !isThrough && !isGivenUp && FindWay(buttons[next]) is { } press)
            {
                act = press;
                isThrough = ++next == buttons.Length;
            }
            act ??= ends.Select(FindWay).FirstOrDefault(static way => way is not null) ?? (isGoingHome ? FindWayBack() : null);
            if (act is null)
            {
                waited = run.CloseNotice() ? 0f : waited;
                continue;
            }
            if (isLost(pressed++))
            {
                Volatile.Write(ref lostUntil, Runtime.Current.Time.UnscaledNow + outage!.Seconds);
            }
            act();
            Presses++;
            waited = 0f;
        }
        return $"nothing leads on {(isThrough ? "home" : "to " + buttons[next])}: {string.Join(", ", Pressable.All.Select(Pressable.PathOf))}";
    }

    private void AwaitConnection() => run.Hand.Wait(Math.Max(lostUntil - Runtime.Current.Time.UnscaledNow, 0f) + 0.5f);

    /// <summary>Reads what the game says, and notes it unless it also does so when nothing fails.</summary>
    private bool Hear()
    {
        // Behind what was bought shines a light.
        UIStoreSyncPopUp? shop = Finder.AllOfType<UIStoreSyncPopUp>().FirstOrDefault(static popup => popup._BtnContinue!.pVisibleInHierarchy && !popup._Shine!.pVisible);
        string? text = UI._GlobalExclusiveUI switch
        {
            UIErrorHandler error => error.FindWidget("TxtDialog")!.pText,
            UIGenericDB message => message._TxtDialog!.pText,
            _ => shop == null ? null : shop._TxtSyncStatus!.pText,
        };
        if (text is not null && outage is null)
        {
            usual.Add(text);
        }
        bool isNew = text is not null && !usual.Contains(text) && text != heard;
        if (isNew)
        {
            Told.Add(text!);
        }
        heard = text;
        return isNew;
    }

    private Action? FindWay(string name)
    {
        if (name is WIN or LOSE)
        {
            return BattleManager.pInstance == null || !Manager.pBattle.Guard.IsPlayerTurn ? null : () => EndBattle(name == WIN);
        }
        UIWidget? button = Pressable.All.FirstOrDefault(widget => ("/" + Pressable.PathOf(widget)).EndsWith("/" + name, StringComparison.Ordinal));
        return button == null ? null : () => run.Hand.Tap(button);
    }

    private Action? FindWayBack()
    {
        UIWidget? button = EveryButtonTests.FindWayBack();
        return button == null ? null : () => run.Hand.Tap(button);
    }

    private static void EndBattle(bool isWon)
    {
        if (!isWon)
        {
            Manager._UserCharacters.ForEach(static member => LeaveHealth(member, 0f));
        }
        Manager.GameOver(isWon);
    }
}
