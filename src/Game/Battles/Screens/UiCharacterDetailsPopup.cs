/*
 * Fills the popup's widgets from a Character and listens for touches while it is open.
 * SetUpDetails shows the popup and subscribes to the static touch event; OnFingerDown calls Close
 * when a touch misses both content areas. Close only hides and unsubscribes, so the same popup can
 * be opened again with another fighter.
 */
using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>Shows the details of a fighter until the player touches the screen outside of them.</summary>
public partial class UiCharacterDetailsPopup : UI
{
    public ElementRect? _ContentArea;
    public ElementRect? _AdditionalContentArea;
    public UIWidget? _NameWidget;
    public UIWidget? _LevelWidget;
    public UIWidget? _ElementWidget;
    public List<UIWidget> _StarWidgets = [];
    public UIStatsMenu? _StatsMenu;
    public UiSpecialAbilityDetails[] _UiSpecialAbilityDetails = [];
    public UiCharacterDetailsActiveStatusEffects? _UiActiveStatusEffects;

    public void SetUpDetails(Character character)
    {
        pVisible = true;
        // Removing a handler that is not there does nothing, so opening the popup twice in a row
        // still leaves one subscription.
        TouchManager.OnFingerDownEvent -= OnFingerDown;
        TouchManager.OnFingerDownEvent += OnFingerDown;
        CharacterData data = character.pCharacterData;
        SetText(_LevelWidget, $"{data.pLevel}");
        SetText(_NameWidget, data.pName);
        if (_ElementWidget != null && GameData.pInstance != null)
        {
            _ElementWidget.pSprite = GameData.pInstance.GetCharacterElementIconSprite(data.pElementType);
        }
        // The star level can exceed the table's maximum or the table row can be missing; the
        // larger value keeps every star the fighter has visible.
        int maxStars = Math.Max((int)data.pStarLevel, DataManager.pInstance.GetCharacterStatsByIndex(data.pIndex)?._MaxStarLevel ?? 0);
        for (int i = 0; i < _StarWidgets.Count; i++)
        {
            // With five widgets, a maximum of 4 and a star level of 2, widgets 0 and 1 are
            // interactive, 2 and 3 disabled, and 4 is inactive.
            _StarWidgets[i].Owner.IsActive = i < maxStars;
            _StarWidgets[i].pState = i < (int)data.pStarLevel ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
        }
        if (_StatsMenu != null)
        {
            _StatsMenu.SetupStats(data.pStats, StatFilter.ALL);
        }
        for (int i = 0; i < _UiSpecialAbilityDetails.Length; i++)
        {
            // The index is checked first, as there can be more widgets than abilities. An ability
            // with an ID below 1 is hidden as well.
            bool isShown = i < data.pAbilityData.Count && data.pAbilityData[i].pID >= 1;
            _UiSpecialAbilityDetails[i].Owner.IsActive = isShown;
            if (isShown)
            {
                _UiSpecialAbilityDetails[i].SetUpSpecialAbilityDetails(data, i);
            }
        }
        if (_UiActiveStatusEffects != null)
        {
            _UiActiveStatusEffects.SetDetails(character.pFighter.Effects);
        }
    }

    public void Close()
    {
        pVisible = false;
        TouchManager.OnFingerDownEvent -= OnFingerDown;
    }

    protected override void OnDestroyed()
    {
        // The event is static and would otherwise keep calling a destroyed popup.
        TouchManager.OnFingerDownEvent -= OnFingerDown;
        base.OnDestroyed();
    }

    /// <summary>
    /// An area that is unset or inactive contains no point, so touches there count as outside.
    /// </summary>
    private static bool Contains(ElementRect? area, Vector2 point) => area != null && area.Owner.ActiveInHierarchy && area.WorldRect.Contains(point);

    private void OnFingerDown(int finger, Vector2 position)
    {
        Vector2 point = TouchManager.ConvertToScreenPoint(position);
        if (!Contains(_ContentArea, point) && !Contains(_AdditionalContentArea, point))
        {
            Close();
        }
    }
}
