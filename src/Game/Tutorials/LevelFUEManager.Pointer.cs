using System.Linq;
using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

// The hand: it carries the ghost of a letter to its place, and taps where the player is to tap.
public partial class LevelFUEManager
{
    /// <summary>Finds what the hand points at; it may come and go.</summary>
    private Func<UIBase?>? mPointedAt;

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        if (GetStepName() == LAST_STEP && ScrabbleManager.pInstance != null && pLetters.pCurrentActiveDragTile != null)
        {
            // What was said lies over cells that the player may need now.
            _UIScrabbleTutorPanel.pVisible = false;
        }
        UIBase? target = UI._GlobalExclusiveUI == null ? mPointedAt?.Invoke() : null;
        _Pointer.pVisible = target != null;
        if (target != null)
        {
            _Pointer.pRectTransform.AnchoredPosition = ScreenPlaces.ToLocal(_Pointer.pParentUI!.pRectTransform, ScreenPlaces.MiddleOf(target.pRectTransform));
        }
    }

    private static UIBase? FindPlayButton()
    {
        UIButton? button = pLetters._UiScrabble!._PlayWordButton;
        return button != null && button.pState == WidgetState.INTERACTIVE ? button : null;
    }

    /// <summary>The card of somebody who can hit an enemy now.</summary>
    private static UIBase? FindCaster() => BattleManager.pInstance == null || !BattleManager.pInstance.pBattle.Guard.IsPlayerTurn ? null
        : BattleManager.pInstance._UserCharacters
            .Where(static fighter => fighter.GetSpecialAbility(0) is { pData.pTargetType: TargetType.ENEMY } special && fighter.IsSpecialAvailable(special))
            .Select(static fighter => fighter.pCharacterCard)
            .FirstOrDefault();

    /// <summary>An enemy whom the special that waits for its target can hit.</summary>
    private static UIBase? FindTarget()
    {
        BattleManager? battle = BattleManager.pInstance;
        return battle == null || battle.pActiveAbilityCharacter == null ? null
            : battle._EnemyCharacters
                .Where(enemy => battle.pActiveAbilityCharacter.GetSpecialAbility(0)!.GetValidTargets().Contains(enemy.pFighter))
                .Select(static enemy => enemy._UiCharacterBattle)
                .FirstOrDefault();
    }

    private void PointFor(string step)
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
                PointAt(mIsLetterDue ? static () => pLetters.pTrailTile : null, taps: false);
                break;
        }
    }

    private void PointAt(Func<UIBase?>? target, bool taps = true, bool isFromAbove = false)
    {
        mPointedAt = target;
        _Pointer.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, isFromAbove ? MathF.PI : 0f);
        _Pointer.GetBelow<GraphPlayer>(includeInactive: true)!.SetBool("TapAnim", taps);
    }
}
