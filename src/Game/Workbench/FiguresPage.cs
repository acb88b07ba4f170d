/*
 * Collects the names of the figures once at the start and shows two neighbours of that sorted
 * list, each with a graph player that runs the shared motion graph. Buttons set triggers and flags
 * on these players. An attack is started on the left figure only; its OpponentHitReaction passes
 * the hit on to the right one when FireAttack is called.
 */
using System.IO;
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Shows two of the game's figures facing each other, with their animations.</summary>
public class FiguresPage : UI
{
    public MotionGraph _Motion;
    public ElementRect _Stage;
    public UIWidget _Names;
    public UIButton _BtnNext;
    public UIButton _BtnSpawn;
    public UIButton _BtnAttack;
    public UIButton _BtnCheer;
    public UIButton _BtnFall;

    private const string RIG_EXTENSION = ".rig.xml";

    /// <summary>
    /// Index 0 is the left figure and index 1 the right one.
    /// </summary>
    private readonly GraphPlayer?[] mPlayers = new GraphPlayer?[2];
    private int mFirst;

    public string[] pFigures { get; private set; } = [];

    protected override void OnStarted()
    {
        base.OnStarted();
        // Ordinal order makes the pairs independent of the language and of the order in which the
        // assets are listed.
        pFigures = [.. FindFigures().Order(StringComparer.Ordinal)];
        ShowPair();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnNext)
        {
            // Moves on by a whole pair and wraps round. With five figures, the first index goes 0,
            // 2, 4, 1, 3 and back to 0.
            mFirst = (mFirst + 2) % pFigures.Length;
            ShowPair();
        }
        else if (widget == _BtnAttack)
        {
            mPlayers[0]!.SetTrigger("tAttack");
        }
        else if (widget == _BtnFall)
        {
            // Flips the flag of each player, so a second click takes the fall back.
            Array.ForEach(mPlayers, static player => player!.SetBool("bDie", !player.GetBool("bDie")));
        }
        else if (widget == _BtnSpawn || widget == _BtnCheer)
        {
            Array.ForEach(mPlayers, player => player!.SetTrigger(widget == _BtnSpawn ? "tSpawn" : "tCheer"));
        }
    }

    /// <summary>Returns the names of all rigs that have a portrait; the others are landscapes.</summary>
    private static IEnumerable<string> FindFigures() =>
        from path in Runtime.Current.Assets.BuiltIn.Source.Paths
        where path.EndsWith(RIG_EXTENSION, StringComparison.Ordinal)
        let name = Path.GetFileName(path[..^RIG_EXTENSION.Length])
        where Runtime.Current.Assets.LoadBuiltIn<Sprite>(name + "Portrait") != null
        select name;

    private void ShowPair()
    {
        string left = pFigures[mFirst];
        string right = pFigures[(mFirst + 1) % pFigures.Length];
        _Names.pText = left + " and " + right;
        // The right figure is made first, because the left one needs its new player as opponent.
        // The right one has no opponent, so its own FireAttack does nothing.
        Show(1, right, null);
        Show(0, left, mPlayers[1]);
    }

    private void Show(int index, string name, GraphPlayer? opponent)
    {
        // The slot is empty for the first pair; after that, the figure that stood here is
        // destroyed before its successor is made.
        if (mPlayers[index] != null)
        {
            Destroy(mPlayers[index]!.Owner);
        }
        SceneObject figure = Instantiate(Runtime.Current.Assets.LoadBuiltIn<SceneObject>(name)!, _Stage);
        figure.Element!.AnchoredPosition = new Vector2(index == 0 ? -230f : 230f, 0f);
        // A negative X scale mirrors the right figure.
        figure.Transform.LocalScale = new Vector3(index == 0 ? 1f : -1f, 1f, 1f);
        figure.Add<OpponentHitReaction>().pOpponent = opponent;
        mPlayers[index] = figure.Add<GraphPlayer>();
        mPlayers[index]!.Graph = _Motion;
    }
}

/// <summary>Lets the opponent react when the animation of an attack reaches the hit.</summary>
public class OpponentHitReaction : Component
{
    public GraphPlayer? pOpponent { get; set; }

    public void FireAttack()
    {
        if (pOpponent != null)
        {
            pOpponent.SetTrigger("tHit");
        }
    }
}
