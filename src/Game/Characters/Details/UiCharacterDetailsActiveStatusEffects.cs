/*
 * Rebuilds a menu with one row for each active effect that has condition data and a matching row
 * widget. The wording for stat effects comes from the row itself, whose placeholders Describe
 * replaces with the effect's values; other effects share one general text.
 */
using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>Lists the status effects on a fighter with their remaining turns.</summary>
public class UiCharacterDetailsActiveStatusEffects : UI
{
    public string _TotalAmountReplaceString = "{totalAmount}";
    public string _AffectedStatReplaceString = "{affectedStat}";
    public string _TickTypeReplaceString = "{tickType}";
    public string _DurationReplaceString = "{duration}";
    public string _NameReplaceString = "{name}";
    public LocaleString _TickText = new("for each turn");

    /// <summary>Text for effects that change no stat.</summary>
    public LocaleString _OtherEffectText = new("{name}, turns: {duration}");
    public UIMenu? _Menu;

    public void SetDetails(StatusEffectsController? controller)
    {
        // Without a controller or menu, the rows and the active state stay as they were.
        if (controller is null || _Menu == null)
        {
            return;
        }
        _Menu.ClearChildren();
        foreach (StatusEffect effect in controller.pActiveEffects)
        {
            StatusConditionData? condition = DataManager.pInstance.GetStatusConditionData(effect.pCategoryId);
            // The raw, unlocalized name of the condition selects the widget to add, so the menu's
            // widgets must be named after it.
            UIWidget? row = condition is null ? null : _Menu.AddWidget(condition._Name._Text);
            if (row != null)
            {
                row.pSprite = condition!._Icon;
                row.pText = Describe(row.pText, effect, condition);
            }
        }
        // This counts effects, not rows, so an effect that got no row still keeps the list active.
        Owner.IsActive = controller.pActiveEffects.Count > 0;
    }

    private string Describe(string text, StatusEffect effect, StatusConditionData condition)
    {
        if (effect is not StatEffect stat)
        {
            return _OtherEffectText.GetLocalizedString()
                .Replace(_NameReplaceString, condition._Name.GetLocalizedString(), StringComparison.Ordinal)
                .Replace(_DurationReplaceString, $"{effect.pDuration}", StringComparison.Ordinal);
        }
        string name = DataManager.pInstance.GetStatConfig(stat.pStatChanger.pAffectedStat)?._Name.GetLocalizedString() ?? "";
        // The amount carries its sign: 15 becomes "+15", -15 becomes "-15" and 0 stays "0". The
        // tick placeholder is emptied unless the effect is an OverTimeEffect.
        return text
            .Replace(_AffectedStatReplaceString, name, StringComparison.Ordinal)
            .Replace(_TotalAmountReplaceString, $"{stat.pAmount:+0;-0;0}", StringComparison.Ordinal)
            .Replace(_TickTypeReplaceString, stat is OverTimeEffect ? _TickText._Text : "", StringComparison.Ordinal)
            .Replace(_DurationReplaceString, $"{stat.pDuration}", StringComparison.Ordinal);
    }
}
