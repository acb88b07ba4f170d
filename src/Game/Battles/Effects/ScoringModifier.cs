using Brindlemoor.SceneParts;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>A bonus piece on the letter board. Once it is set free, it flies to whom it aims at.</summary>
[Requires(typeof(MoveLerp))]
public partial class ScoringModifier : UIWidget
{
    private ModifierStep? mStep;

    public BoardModifier pBoardModifier { get; private set; } = null!;

    public ScoringModifierData pScoringModifierData => pBoardModifier.Data;

    /// <summary>Lays the piece onto a cell.</summary>
    public void Initialize(GridPosition position, ScoringModifierData scoringModifierData, Cell cell)
    {
        pBoardModifier = new BoardModifier(position, scoringModifierData);
        cell.AddWidget(this);
        pLocalScale = Vector3.One;
        pLocalPosition = Vector3.Zero;
        pSize = cell.pRectTransform.Size;
        pSprite = scoringModifierData._TileSprite;
    }

    /// <summary>Sets the piece free; it is gone when the step has landed.</summary>
    public void Activate(ModifierStep step)
    {
        mStep = step;
        if (!pScoringModifierData._ShowTriggerAnimation)
        {
            OnMoveComplete();
            return;
        }
        BattleManager battle = BattleManager.pInstance!;
        pBoardModifier.ChooseTargets(battle.pBattle);
        LeaveBoard();
        MoveLerp flight = Get<MoveLerp>()!;
        flight.MoveComplete += OnMoveComplete;
        flight.SetLerp(pPosition, Destination(battle), battle._ScoringModifierLerpTime);
        flight.BeginLerp();
    }

    /// <summary>From here on the piece lies before everything, at the place where it was seen on the board.</summary>
    private void LeaveBoard()
    {
        ScrabbleManager board = ScrabbleManager.pInstance!;
        Vector2 place = ScreenPlaces.MiddleOf(pRectTransform);
        if (pParentWidget != null)
        {
            pParentWidget.RemoveWidget(this, destroy: false, removeReferences: false);
        }
        if (board._UiScrabble != null && board._UiScrabble._CurrentTilePanel != null)
        {
            Transform.SetParent(board._UiScrabble._CurrentTilePanel);
        }
        pSprite = pScoringModifierData._ModifierUseSprite;
        pLocalScale *= board._ActiveTileSizeFactor;
        pPosition = new Vector3(place, 0f);
    }

    /// <summary>A team's middle, or the one who is meant. Without anybody to reach, the piece flies up and away.</summary>
    private Vector3 Destination(BattleManager battle)
    {
        UiBattle? screen = battle._UiBattle;
        Transform? place = pScoringModifierData._TargetType switch
        {
            TargetType.ENEMY_AOE when screen != null => screen._EnemySlotsFxHolder,
            TargetType.FRIENDLY_AOE when screen != null => screen._UserSlotsFxHolder,
            _ => pBoardModifier.Targets is [var target, ..] ? Character.Of(target).Transform : null,
        };
        return place == null ? pPosition + new Vector3(0f, Runtime.Current.Screen.Size.Y / 2f, 0f) : place.Position;
    }

    private void OnMoveComplete()
    {
        mStep!.Land();
        BattleSound.Play(pScoringModifierData._SFX);
        Destroy(Owner);
    }
}
