using Brindlemoor.SceneParts;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>A scoring modifier on the letter board. When it is activated, it flies to its target.</summary>
[Requires(typeof(MoveLerp))]
public partial class ScoringModifier : UIWidget
{
    private ModifierStep? mStep;

    public BoardModifier pBoardModifier { get; private set; } = null!;

    public ScoringModifierData pScoringModifierData => pBoardModifier.Data;

    /// <summary>Places the modifier on a cell.</summary>
    public void Initialize(GridPosition position, ScoringModifierData scoringModifierData, Cell cell)
    {
        pBoardModifier = new BoardModifier(position, scoringModifierData);
        cell.AddWidget(this);
        pLocalScale = Vector3.One;
        pLocalPosition = Vector3.Zero;
        pSize = cell.pRectTransform.Size;
        pSprite = scoringModifierData._TileSprite;
    }

    /// <summary>Moves the modifier to its target, applies the step there and destroys the object.</summary>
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
        BringToFront();
        MoveLerp flight = Get<MoveLerp>()!;
        flight.MoveComplete += OnMoveComplete;
        flight.SetLerp(pPosition, GetDestination(battle), battle._ScoringModifierLerpTime);
        flight.BeginLerp();
    }

    /// <summary>Moves the modifier in front of everything else, without changing where it is on the screen.</summary>
    private void BringToFront()
    {
        ScrabbleManager board = ScrabbleManager.pInstance!;
        Vector2 center = ScreenCoordinates.GetCenter(pRectTransform);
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
        pPosition = new Vector3(center, 0f);
    }

    /// <summary>Returns the centre of a team or the position of a single target. Without a target, the modifier flies up.</summary>
    private Vector3 GetDestination(BattleManager battle)
    {
        UiBattle? screen = battle._UiBattle;
        Transform? center = pScoringModifierData._TargetType switch
        {
            TargetType.ENEMY_AOE when screen != null => screen._EnemySlotsFxHolder,
            TargetType.FRIENDLY_AOE when screen != null => screen._UserSlotsFxHolder,
            _ => pBoardModifier.Targets is [var target, ..] ? Character.Of(target).Transform : null,
        };
        return center == null ? pPosition + new Vector3(0f, Runtime.Current.Screen.Size.Y / 2f, 0f) : center.Position;
    }

    private void OnMoveComplete()
    {
        mStep!.ApplyOnce();
        BattleSound.Play(pScoringModifierData._SFX);
        Destroy(Owner);
    }
}
