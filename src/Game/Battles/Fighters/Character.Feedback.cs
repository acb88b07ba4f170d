using Veltrix.Ui;

namespace Brindlemoor.Battles;

public partial class Character
{
    private readonly Queue<FloatingText> mFloatingTexts = new();
    private bool mStatUIChanging;

    /// <summary>The battle screen, where it shows this fighter.</summary>
    private UiBattle? pField
    {
        get
        {
            UiBattle? screen = BattleManager.pInstance == null ? null : BattleManager.pInstance._UiBattle;
            return screen != null && _UiCharacterBattle != null && _UiCharacterBattle._Doll != null ? screen : null;
        }
    }

    /// <summary>The upper edge of the figure.</summary>
    private Vector3 pTop
    {
        get
        {
            UIWidget doll = _UiCharacterBattle!._Doll!;
            return doll.pPosition with { Y = doll.pRectTransform.GetEdgeWorldPosition(RectTransformExtensions.Edge.TOP) };
        }
    }

    /// <summary>Shows that the fighter strikes a second time.</summary>
    public void ApplySpeedEffects()
    {
        UiBattle? field = pField;
        if (field != null)
        {
            StatChangeEffects? look = BattleManager.pInstance!.GetStatChangeEffects(StatChangeType.SPEED);
            ShowAtOnce(field._SpeedHitText, FloatingText.Good, look);
            CreateFx(look?._StatChangeFx);
        }
    }

    private void ShowAtOnce(LocaleString text, Color color, StatChangeEffects? look = null) =>
        BattleManager.pInstance!.ShowFloatingTip(new FloatingText(pTop, text.GetLocalizedString(), color, look));

    /// <summary>The texts of a fighter appear one after another, so that each can be read.</summary>
    private void Enqueue(string text, Color color, Vector3 position, StatChangeEffects? look = null)
    {
        mFloatingTexts.Enqueue(new FloatingText(position, text, color, look));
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

    /// <summary>Puts an effect where the fighter stands; it removes itself.</summary>
    private SceneObject? CreateFx(SceneObject? template) =>
        template == null || Transform.Parent == null ? null : Instantiate(template, Transform.Parent);
}
