using System.IO;
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Two of the game's figures face each other and show how they move.</summary>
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

    private const string RIG = ".rig.xml";

    private readonly GraphPlayer?[] mPlayers = new GraphPlayer?[2];
    private int mFirst;

    /// <summary>The names of all figures.</summary>
    public string[] pFigures { get; private set; } = [];

    protected override void OnStarted()
    {
        base.OnStarted();
        pFigures = [.. FindFigures().Order(StringComparer.Ordinal)];
        ShowPair();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnNext)
        {
            mFirst = (mFirst + 2) % pFigures.Length;
            ShowPair();
        }
        else if (widget == _BtnAttack)
        {
            mPlayers[0]!.SetTrigger("tAttack");
        }
        else if (widget == _BtnFall)
        {
            Array.ForEach(mPlayers, static player => player!.SetBool("bDie", !player.GetBool("bDie")));
        }
        else if (widget == _BtnSpawn || widget == _BtnCheer)
        {
            Array.ForEach(mPlayers, player => player!.SetTrigger(widget == _BtnSpawn ? "tSpawn" : "tCheer"));
        }
    }

    /// <summary>Rigs without a portrait are landscapes.</summary>
    private static IEnumerable<string> FindFigures() =>
        from path in Runtime.Current.Assets.BuiltIn.Source.Paths
        where path.EndsWith(RIG, StringComparison.Ordinal)
        let name = Path.GetFileName(path[..^RIG.Length])
        where Runtime.Current.Assets.Load<Sprite>(name + "Portrait") != null
        select name;

    private void ShowPair()
    {
        string left = pFigures[mFirst];
        string right = pFigures[(mFirst + 1) % pFigures.Length];
        _Names.pText = left + " and " + right;
        Show(1, right, null);
        Show(0, left, mPlayers[1]);
    }

    private void Show(int place, string name, GraphPlayer? opponent)
    {
        if (mPlayers[place] != null)
        {
            Destroy(mPlayers[place]!.Owner);
        }
        SceneObject figure = Instantiate(Runtime.Current.Assets.Load<SceneObject>(name)!, _Stage);
        figure.Element!.AnchoredPosition = new Vector2(place == 0 ? -230f : 230f, 0f);
        figure.Transform.LocalScale = new Vector3(place == 0 ? 1f : -1f, 1f, 1f);
        figure.Add<FigureBlow>().pOpponent = opponent;
        mPlayers[place] = figure.Add<GraphPlayer>();
        mPlayers[place]!.Graph = _Motion;
    }
}

/// <summary>Takes the call at which a figure's attack lands.</summary>
public class FigureBlow : Component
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
