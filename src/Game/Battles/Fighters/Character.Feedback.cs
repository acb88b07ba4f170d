using Veltrix.Ui;

namespace Brindlemoor.Battles;

public partial class Character
{
    private readonly Queue<FloatingText> mFloatingTexts = new();
    private bool mStatUIChanging;

    /// <summary>The battle screen, or null if it does not show this fighter.</summary>
    private UiBattle? pBattleScreen
    {
        get
        {
            UiBattle? screen = BattleManager.pInstance == null ? null : BattleManager.pInstance._UiBattle;
            return screen != null && _UiCharacterBattle != null && _UiCharacterBattle._Doll != null ? screen : null;
        }
    }

    /// <summary>Position of the figure's upper edge.</summary>
    private Vector3 pTop
    {
        get
        {
            UIWidget doll = _UiCharacterBattle!._Doll!;
            return doll.pPosition with { Y = doll.pRectTransform.GetEdgeWorldPosition(RectTransformExtensions.Edge.TOP) };
        }
    }

    /// <summary>Shows that the fighter attacks a second time.</summary>
    public void ApplySpeedEffects()
    {
        UiBattle? battleScreen = pBattleScreen;
        if (battleScreen != null)
        {
            StatChangeEffects? statEffects = BattleManager.pInstance!.GetStatChangeEffects(StatChangeType.SPEED);
            ShowTextNow(battleScreen._SpeedHitText, FloatingText.Good, statEffects);
            CreateFx(statEffects?._StatChangeFx);
        }
    }

    private void ShowTextNow(LocaleString text, Color color, StatChangeEffects? statEffects = null) =>
        BattleManager.pInstance!.ShowFloatingTip(new FloatingText(pTop, text.GetLocalizedString(), color, statEffects));

    /// <summary>Queues a text above the fighter. The texts appear one after another, so that each can be read.</summary>
    private void Enqueue(string text, Color color, Vector3 position, StatChangeEffects? statEffects = null)
    {
        mFloatingTexts.Enqueue(new FloatingText(position, text, color, statEffects));
        if (!mStatUIChanging && IsActiveAndEnabled)
        {
            StartRoutine(DisplayAllStatChange());
        }
    }

    private IEnumerator DisplayAllStatChange()
    {
        mStatUIChanging = true;
        try
        {
            while (BattleManager.pInstance != null && mFloatingTexts.TryDequeue(out FloatingText? text))
            {
                BattleManager.pInstance.ShowFloatingTip(text);
                yield return Wait.Seconds(BattleManager.pInstance._TimeBetweenFloatingTexts);
            }
        }
        finally
        {
            mStatUIChanging = false;
        }
    }

    /// <summary>Creates an effect at the fighter's position; it destroys itself.</summary>
    private SceneObject? CreateFx(SceneObject? template) =>
        template == null || Transform.Parent == null ? null : Instantiate(template, Transform.Parent);
}
