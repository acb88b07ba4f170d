/*
 * Shows an ability in a widget and keeps the character and the ability on it, so that other code
 * can read them back from there.
 */
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>A special with its icon, name and description.</summary>
public class WumbleAbilityWidget : UIWidget
{
    public UIWidget? _WumbleSpecialIcon;
    public UIWidget? _WumbleSpecialName;
    public UIWidget? _WumbleSpecialDescription;

    /// <summary>
    /// Null until SetUp has run.
    /// </summary>
    public AbilityData? pAbilityData { get; private set; }

    public void SetUp(CharacterData characterData, int abilityNumber)
    {
        pData = characterData;
        pAbilityData = characterData.pAbilityData[abilityNumber];
        if (_WumbleSpecialName != null)
        {
            _WumbleSpecialName.pText = pAbilityData.pName;
        }
        if (_WumbleSpecialDescription != null)
        {
            _WumbleSpecialDescription.pText = pAbilityData.pDescription;
        }
        string[] icons = characterData.pInfo?._AbilityIconNameList ?? [];
        // Icons come from a separate list, which may be missing or shorter than the abilities; the
        // picture then stays unchanged.
        if (_WumbleSpecialIcon != null && abilityNumber < icons.Length)
        {
            CharacterInfo.SetImage(_WumbleSpecialIcon, icons[abilityNumber]);
        }
    }
}
