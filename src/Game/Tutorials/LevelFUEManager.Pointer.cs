using System.Linq;
using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

// The hand: it moves with a copy of the letter to its cell, and taps where the player has to tap.
public partial class LevelFUEManager
{
    /// <summary>Returns what the hand points at, or null while there is nothing.</summary>
    private Func<UIBase?>? mFindPointerTarget;

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        if (GetStepName() == LAST_STEP && ScrabbleManager.pInstance != null && pBoardManager.pCurrentActiveDragTile != null)
        {
            // The message covers cells that the player may need now.
            _UIScrabbleTutorPanel.pVisible = false;
        }
        UIBase? target = UI._GlobalExclusiveUI == null ? mFindPointerTarget?.Invoke() : null;
        _Pointer.pVisible = target != null;
        if (target != null)
        {
            _Pointer.pRectTransform.AnchoredPosition = ScreenCoordinates.ToLocal(
                _Pointer.pParentUI!.pRectTransform, ScreenCoordinates.GetCenter(target.pRectTransform));
        }
    }

    private static UIBase? FindPlayButton()
    {
        UIButton? button = pBoardManager._UiScrabble!._PlayWordButton;
        return button != null && button.pState == WidgetState.INTERACTIVE ? button : null;
    }

    /// <summary>Returns the card of a fighter whose special can hit an enemy now, or null.</summary>
    private static UIBase? FindCaster() => BattleManager.pInstance == null || !BattleManager.pInstance.pBattle.Guard.IsPlayerTurn ? null
        : BattleManager.pInstance._UserCharacters
            .Where(static fighter => fighter.GetSpecialAbility(0) is { pData.pTargetType: TargetType.ENEMY } special && fighter.IsSpecialAvailable(special))
            .Select(static fighter => fighter.pCharacterCard)
            .FirstOrDefault();

    /// <summary>Returns an enemy that the special waiting for its target can hit, or null.</summary>
    private static UIBase? FindTarget()
    {
        BattleManager? battle = BattleManager.pInstance;
        return battle == null || battle.pActiveAbilityCharacter == null ? null
            : battle._EnemyCharacters
                .Where(enemy => battle.pActiveAbilityCharacter.GetSpecialAbility(0)!.GetValidTargets().Contains(enemy.pFighter))
                .Select(static enemy => enemy._UiCharacterBattle)
                .FirstOrDefault();
    }

    private void SetPointerForStep(string step)
    {
        switch (step)
        {
            case "FirstAttack" or "SecondAttack":
                PointAt(FindPlayButton, isFromAbove: true);
                break;
            case "UseSpecialAbility":
                PointAt(FindCaster, isFromAbove: true);
                break;
            case TARGET_STEP:
                PointAt(FindTarget);
                break;
            default:
                PointAt(mIsLetterDue ? static () => pBoardManager.pTrailTile : null, isTapping: false);
                break;
        }
    }

    private void PointAt(Func<UIBase?>? target, bool isTapping = true, bool isFromAbove = false)
    {
        mFindPointerTarget = target;
        _Pointer.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, isFromAbove ? MathF.PI : 0f);
        _Pointer.GetBelow<GraphPlayer>(includeInactive: true)!.SetBool("TapAnim", isTapping);
    }
}
