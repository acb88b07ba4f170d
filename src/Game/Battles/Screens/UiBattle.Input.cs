using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

public partial class UiBattle
{
    /// <summary>Seconds after which a press counts as a long press, which shows details.</summary>
    public float _ToolTipHoldTime = 3f;

    private bool mPressed;
    private UIWidget? mPressedWidget;
    private float mToolTipHoldTime;

    /// <summary>Whether the fighter's sound may play; it plays only once per press.</summary>
    private bool mPlayCharacterSound;

    public event Action<Character>? CharacterClicked;

    public event Action<UiCharacterCard>? CharacterCardClicked;

    public event Action<UiCharacterBattle>? CharacterBattleClicked;

    public event Action<Character>? CharacterHoldPressed;

    protected override void OnPress(UIWidget widget, bool isPressed, PointerEvent eventData)
    {
        base.OnPress(widget, isPressed, eventData);
        mToolTipHoldTime = 0f;
        mPressedWidget = FindTouched(widget, eventData.Position);
        mPressed = isPressed;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _SettingWidget)
        {
            if (!VlxInput.GetKeyDown(KeyCode.Escape) || !CloseTopPanel())
            {
                RequestPause();
            }
        }
        else if (widget == _EndTapWidget)
        {
            TriggerGameEnd();
        }
        else
        {
            CheckForCharacterClicked(FindTouched(widget, eventData.Position));
        }
    }

    /// <summary>Cancels a special that waits for its target, or closes a fighter's details or the power-ups. Returns whether any were open.</summary>
    private static bool CloseTopPanel()
    {
        BattleManager battle = BattleManager.pInstance!;
        bool isCancelled = battle.CancelCharacterAbility();
        if (battle.pActiveAbilityCharacter == null && battle._UiCharacterDetails != null && battle._UiCharacterDetails.pVisible)
        {
            battle._UiCharacterDetails.Close();
            return true;
        }
        UiPowerUp? powerUps = GameManager.pInstance == null ? null : GameManager.pInstance._UiPowerUp;
        return isCancelled || (powerUps != null && (powerUps.CancelStarted() || powerUps.CloseTray()));
    }

    /// <summary>
    /// Returns the fighter whose middle is nearest to a touch, in relation to its size, if the touched widget is a fighter. Those in
    /// front cover up to half of those behind them.
    /// </summary>
    private static UIWidget FindTouched(UIWidget widget, Vector2 point)
    {
        BattleManager? battle = BattleManager.pInstance;
        if (battle == null || widget is not UiCharacterBattle nearest || nearest.pCharacter == null)
        {
            return widget;
        }
        Character touched = nearest.pCharacter;
        float distance = GetDistanceFromMiddle(nearest, point);
        foreach (Character fighter in touched.pTeam == Team.PLAYER ? battle._UserCharacters : battle._EnemyCharacters)
        {
            UiCharacterBattle? figure = fighter._UiCharacterBattle;
            if (figure != null
                && figure.pVisibleInHierarchy
                && figure.pInteractableInHierarchy
                && fighter.pIsDead == touched.pIsDead
                && GetDistanceFromMiddle(figure, point) < distance)
            {
                nearest = figure;
                distance = GetDistanceFromMiddle(figure, point);
            }
        }
        return nearest;
    }

    /// <summary>Returns 0 for a point in the middle of a figure, up to 0.5 for others inside it, and more outside.</summary>
    private static float GetDistanceFromMiddle(UiCharacterBattle figure, Vector2 screenPoint)
    {
        Rect area = figure.pRectTransform.LocalRect;
        Vector2 distance = Vector2.Abs(ScreenCoordinates.ToLocal(figure.pRectTransform, screenPoint) - area.Center) / area.Size;
        return Math.Max(distance.X, distance.Y);
    }

    private void UpdateHold()
    {
        // A widget does not receive the release while its input is disabled.
        mPressed = mPressed && mPressedWidget != null && mPressedWidget.pInteractableInHierarchy;
        if (!mPressed)
        {
            mPlayCharacterSound = true;
            return;
        }
        // Unscaled, so that a normal tap doesn't count as a long press in a fast battle.
        mToolTipHoldTime += Runtime.Current.Time.UnscaledDelta;
        if (mToolTipHoldTime >= _ToolTipHoldTime)
        {
            mToolTipHoldTime = 0f;
            CheckForCharacterClicked(mPressedWidget!);
        }
    }

    private void CheckForCharacterClicked(UIWidget widget)
    {
        switch (widget)
        {
            case UiCharacterCard card when card.pCharacter != null:
                if (!NotifyHold(card.pCharacter))
                {
                    CharacterSelected(card.pCharacter);
                    CharacterCardClicked?.Invoke(card);
                }
                break;
            case UiCharacterBattle figure when figure.pCharacter != null:
                if (!figure.pCanShowDetails || !NotifyHold(figure.pCharacter))
                {
                    CharacterSelected(figure.pCharacter);
                    CharacterBattleClicked?.Invoke(figure);
                }
                break;
        }
    }

    private bool NotifyHold(Character character)
    {
        if (!mPressed || CharacterHoldPressed is null)
        {
            return false;
        }
        CharacterHoldPressed(character);
        return true;
    }

    private void CharacterSelected(Character character)
    {
        if (mPlayCharacterSound)
        {
            BattleSound.Play(character.pCharacterData.pInfo?._SelectSFX);
            mPlayCharacterSound = false;
        }
        CharacterClicked?.Invoke(character);
    }

    /// <summary>Cancels a special that waits for its target if the player taps anything but its caster or an enemy.</summary>
    private void OnFingerUp(int finger, Vector2 position)
    {
        BattleManager? battle = BattleManager.pInstance;
        if (battle == null || battle.pActiveAbilityCharacter == null)
        {
            return;
        }
        Vector2 point = TouchManager.ConvertToScreenPoint(position);
        bool isOnCaster = Array.Exists(
            _CharacterCards, card => card.pCharacter == battle.pActiveAbilityCharacter && card.pRectTransform.WorldRect.Contains(point));
        bool isOnEnemy = Array.Exists(pEnemySlots, slot => slot._Character != null && !slot._Character.pIsDead && IsOver(slot, point));
        if (!isOnCaster && !isOnEnemy)
        {
            battle.CancelCharacterAbility();
        }
    }

    private static bool IsOver(CharacterSlot slot, Vector2 point)
    {
        UiCharacterBattle? figure = slot._Character!._UiCharacterBattle;
        return ((ElementRect)slot.Transform).WorldRect.Contains(point) || (figure != null && figure.pRectTransform.WorldRect.Contains(point));
    }
}
