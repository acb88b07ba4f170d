/*
 * Creates a ScrabbleManager with its board and reports what each submitted turn would bring. The
 * manager's static events drive the page: a submitted turn is evaluated and its used modifiers are
 * removed, and a dropped tile goes to the placing of modifiers. Buttons renew the board, clear it
 * or begin the placing.
 */
using System.Globalization;
using System.Linq;
using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>The letter board without a battle: words can be placed until the bag is empty.</summary>
public partial class BoardPage : UI
{
    public SceneObject _Board;

    /// <summary>The normal content of the page, hidden while modifiers are being placed.</summary>
    public SceneObject _Usual;
    public UIWidget _Report;
    public UIButton _BtnNew;
    public UIButton _BtnClear;
    public UIButton _BtnPlace;

    private ScrabbleManager? mManager;

    protected override IEnumerator OnStartedRoutine()
    {
        // The events are static and outlive the page, so OnDestroyed must remove both handlers, or
        // a destroyed page would still be called.
        ScrabbleManager.TurnSubmitted += OnTurnSubmitted;
        ScrabbleManager.OnTileDrop += OnTileDrop;
        return OpenBoard();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ScrabbleManager.TurnSubmitted -= OnTurnSubmitted;
        ScrabbleManager.OnTileDrop -= OnTileDrop;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        // There is no board until OpenBoard has got past its first frame.
        if (mManager == null)
        {
            return;
        }
        if (widget == _BtnNew)
        {
            Destroy(mManager.Owner);
            StartRoutine(OpenBoard());
        }
        else if (widget == _BtnClear)
        {
            mManager.ClearBoardTiles();
        }
        else if (widget == _BtnPlace)
        {
            BeginPlacing();
        }
    }

    private IEnumerator OpenBoard()
    {
        // The old board is destroyed at the end of the frame.
        yield return null;
        mManager = Instantiate(_Board).Get<ScrabbleManager>();
        // Initialize runs one frame after the board is created, not in the same one.
        yield return null;
        mManager!.Initialize();
    }

    private void OnTurnSubmitted(List<WordData> words)
    {
        PlayedTurn turn = mManager!.MakePlayedTurn(words);
        string wordNames = string.Join(" and ", words.Select(static word => word._Word));
        string modifierNames = string.Concat(turn.Modifiers.Select(static modifier => ", " + modifier.Data._Name.GetLocalizedString()));
        // A fraction of 0.25 is written as "25 % more attack". Each modifier name brings its own
        // comma, so a turn without modifiers adds nothing.
        _Report.pText = string.Create(CultureInfo.InvariantCulture, $"{wordNames}: {turn.AttackBonusFraction * 100f:0} % more attack{modifierNames}");
        // FindAll makes a list of its own, so the loop can remove entries from the manager's list
        // while it runs.
        foreach (ScoringModifier used in mManager.pScoringModifiers.FindAll(modifier => turn.Modifiers.Contains(modifier.pBoardModifier)))
        {
            mManager.pScoringModifiers.Remove(used);
            Destroy(used.Owner);
        }
    }
}
