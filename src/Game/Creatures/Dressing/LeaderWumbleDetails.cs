/*
 * Fills a sheet with the name, stats and special abilities of a species, and slides its pull-up
 * part open or shut when the toggle is clicked. Setup can be called for one species after another
 * and overwrites the widgets. The slide depends on the collapsed height and sorting order that
 * OnInitialize records, so that must run before the first click.
 */
using System.Globalization;
using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Shows the stats and abilities of a species.</summary>
public class LeaderWumbleDetails : UI
{
    /// <summary>Added to the canvas's sorting order while the sheet is expanded.</summary>
    private const int EXPANDED_ORDER_OFFSET = 2;

    public UIWidget? _LeaderNameWidget;
    public UIWidget? _HealthWidget;
    public UIWidget? _AttackWidget;
    public UIWidget? _DefenceWidget;
    public UIWidget? _PowerStats;
    public UIStatsMenu? _SecondaryStatsMenu;
    public SpecialAbilityDetails[] _SpecialAbilityDetails = [];
    public UIWidget? _ToggleCollaplseWidget;

    /// <summary>Sheet that slides up to show more details.</summary>
    public ElementRect? _PullupMenu;

    /// <summary>Duration of the slide in seconds.</summary>
    public float _PullUpDelay = 1f;

    private bool mIsExpanded;
    private float mCollapsedY;
    private int mSortingOrder;

    public void Setup(ItemData itemData)
    {
        // The stats shown are those of level 1 with one star. An item without character data
        // leaves the previous contents in place.
        if (CharacterData.GetDataForItemId(itemData.ItemID, 1, StarLevel.STAR_1) is not { } character)
        {
            return;
        }
        if (_LeaderNameWidget != null)
        {
            _LeaderNameWidget.pText = character.pName;
            _LeaderNameWidget.pSprite = GameData.pInstance!.GetCharacterElementIconSprite(character.pElementType);
        }
        SetText(_HealthWidget, FormatStat(character.pStats._Health.pCurrentValue));
        SetText(_AttackWidget, FormatStat(character.pStats._Attack.pCurrentValue));
        SetText(_DefenceWidget, FormatStat(character.pStats._Armor.pCurrentValue));
        SetText(_PowerStats, FormatStat(character.GetTotalPower()));
        if (_SecondaryStatsMenu != null)
        {
            _SecondaryStatsMenu.SetupStats(character.pStats, StatFilter.SECONDARY);
        }
        foreach (SpecialAbilityDetails special in _SpecialAbilityDetails)
        {
            SetUp(special._UiSpecialAbilityIcon, character);
            SetUp(special._UiSpecialAbilityGroup, character);
        }
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // The sheet must be in its collapsed position here, because collapsing later returns it to
        // this height.
        mCollapsedY = _PullupMenu == null ? 0f : _PullupMenu.LocalPosition.Y;
        mSortingOrder = pCanvas.SortingOrder;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _ToggleCollaplseWidget && _PullupMenu != null)
        {
            Toggle(_PullupMenu);
        }
    }

    /// <summary>
    /// Rounds to a whole number and groups thousands with commas in every language, so 1234.6
    /// becomes "1,235". A half goes to the even neighbour: 2.5 gives "2".
    /// </summary>
    private static string FormatStat(float value) => MathF.Round(value).ToString("N0", CultureInfo.InvariantCulture);

    private static void SetUp(WumbleAbilityWidget? widget, CharacterData character)
    {
        if (widget != null)
        {
            widget.SetUp(character, 0);
        }
    }

    /// <summary>Expands or collapses the sheet. A slide that is still running is stopped first.</summary>
    private void Toggle(ElementRect sheet)
    {
        mIsExpanded = !mIsExpanded;
        // Only the height changes: expanded is local Y 0, collapsed is the recorded height.
        Vector3 end = sheet.LocalPosition with { Y = mIsExpanded ? 0f : mCollapsedY };
        Tween.Stop(sheet.Owner);
        // The canvas has its initial order during a slide in either direction and is raised only
        // once the sheet is fully open. With an initial order of 10, it stays 10 while moving,
        // becomes 12 when expanded, and returns to 10 as soon as collapsing starts.
        pCanvas.SortingOrder = mSortingOrder;
        Tween.MoveLocalFromHere(sheet.Owner, end, _PullUpDelay, onComplete: _ =>
            pCanvas.SortingOrder = mSortingOrder + (mIsExpanded ? EXPANDED_ORDER_OFFSET : 0));
    }
}

/// <summary>The short and the detailed widget of a special ability.</summary>
public class SpecialAbilityDetails
{
    public WumbleAbilityWidget? _UiSpecialAbilityIcon;
    public WumbleAbilityWidget? _UiSpecialAbilityGroup;
}
