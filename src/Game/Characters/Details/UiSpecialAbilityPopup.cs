/*
 * Shows one ability of a character in a popup that destroys itself when the back button is
 * clicked. SetUpSpecialAbilityDetails reads the character once and copies its values into the
 * widgets, so later changes to the character do not appear by themselves.
 */
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>A popup with the values of one special.</summary>
public class UiSpecialAbilityPopup : UI
{
    public UIWidget? _NameWidget;
    public UIWidget? _IconWidget;
    public UIWidget? _DescriptionWidget;
    public UIWidget? _AbilityPowerLabel;
    public UIWidget? _AbilityPower;
    public UIWidget? _AbilityLevel;
    public UIWidget? _Cooldown;
    public UIWidget? _Target;
    public LocaleString _HealText = new("Heal:");
    public LocaleString _EnemyText = new("Single Enemy");
    public LocaleString _EnemyAOEText = new("All Enemies");
    public LocaleString _AllyText = new("Single Ally");
    public LocaleString _AllyAOEText = new("All Allies");
    public LocaleString _SelfText = new("Self");

    public void SetUpSpecialAbilityDetails(CharacterData characterData, int abilityNumber)
    {
        AbilityData ability = characterData.pAbilityData[abilityNumber];
        SetText(_NameWidget, ability.pName);
        SetText(_DescriptionWidget, ability.pDescription);
        string[] icons = characterData.pInfo?._AbilityIconNameList ?? [];
        // The icon list may be missing or shorter than the ability list; the icon then stays
        // unchanged.
        if (_IconWidget != null && abilityNumber < icons.Length)
        {
            CharacterInfo.SetImage(_IconWidget, icons[abilityNumber]);
        }
        // Only a heal replaces the label; other types keep the text that the widget already has.
        if (ability.pType == AbilityType.HEAL)
        {
            SetText(_AbilityPowerLabel, _HealText.GetLocalizedString());
        }
        // Rounded to a whole number before formatting, with halves going to the even one: 2.5
        // gives 2 and 3.5 gives 4.
        SetText(_AbilityPower, CharacterStrength.FormatNumber(MathF.Round(characterData.GetSpecialAbilityPower(ability.pID), MidpointRounding.ToEven)));
        SetText(_AbilityLevel, $"Lv.{ability.pCurrentLevel}");
        SetText(_Cooldown, $"{ability.pCoolDown}");
        LocaleString? target = ability.pTargetType switch
        {
            TargetType.FRIENDLY => _AllyText,
            TargetType.ENEMY => _EnemyText,
            TargetType.FRIENDLY_AOE => _AllyAOEText,
            TargetType.ENEMY_AOE => _EnemyAOEText,
            TargetType.SELF => _SelfText,
            _ => null,
        };
        // A target type that is not listed gives null, and the widget then keeps its text.
        if (target is not null)
        {
            SetText(_Target, target.GetLocalizedString());
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        SetExclusive();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            Destroy(Owner);
        }
    }
}
