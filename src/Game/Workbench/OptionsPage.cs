/*
 * Opens a copy of a screen for the button clicked. The options, credits and scores screens become
 * exclusive, and the scores are filled with invented rows. The window takes a separate path: the
 * page keeps hold of it and destroys it when the page itself goes.
 */
using System.Linq;
using Veltrix.HighScore;
using Veltrix.Ui;
using ScoreRow = Veltrix.HighScore.GameData;

namespace Brindlemoor.Workbench;

/// <summary>Opens general screens of the game above the page, and a small portrait window.</summary>
public class OptionsPage : UI
{
    public UIButton _BtnOptions;
    public UIButton _BtnCredits;
    public UIButton _BtnScores;
    public UIButton _BtnWindow;
    public SceneObject _Options;
    public SceneObject _Credits;
    public SceneObject _Scores;
    public SceneObject _Window;

    private static readonly string[] Players = ["Hazel", "Otto the Patient", "Wilhelmina of the Far Mountains", "Opal", "Finn", "Maple"];

    /// <summary>The object of the window, which isn't destroyed with the scene.</summary>
    private SceneObject? mWindow;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Destroy(mWindow);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnWindow)
        {
            // Destroys the previous window first, so that repeated clicks leave only one open.
            Destroy(mWindow);
            mWindow = Instantiate(_Window);
            mWindow.IsActive = true;
            return;
        }
        // Credits is what remains when neither other button matches, so a new button needs its own
        // case before it.
        UI screen = Instantiate(widget == _BtnOptions ? _Options : widget == _BtnScores ? _Scores : _Credits).Get<UI>()!;
        screen.SetExclusive();
        if (screen is UIHighScores scores)
        {
            // The server doesn't know these players.
            scores._TabEveryone.pState = scores._TabFriends.pState = WidgetState.NOT_INTERACTIVE;
            scores.Show(new GameDataSummary { GameDataList = [.. Enumerable.Range(1, 40).Select(MakeRow)] });
        }
    }

    /// <summary>
    /// Ranks have to start at 1 because of the division. Rank 6 takes the player at index 0 and
    /// 1,500,000 points; values fall as ranks rise, so the rows are in order.
    /// </summary>
    private static ScoreRow MakeRow(int rank) => new() { RankID = rank, UserName = Players[rank % Players.Length], Value = 9_000_000 / rank };
}
