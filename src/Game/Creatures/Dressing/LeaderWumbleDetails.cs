using System.Globalization;
using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Tells what a species is good at.</summary>
public class LeaderWumbleDetails : UI
{
    /// <summary>How far the screen lies above the others while more is told.</summary>
    private const int RAISED = 2;

    public UIWidget? _LeaderNameWidget;
    public UIWidget? _HealthWidget;
    public UIWidget? _AttackWidget;
    public UIWidget? _DefenceWidget;
    public UIWidget? _PowerStats;
    public UIStatsMenu? _SecondaryStatsMenu;
    public SpecialAbilityDetails[] _SpecialAbilityDetails = [];
    public UIWidget? _ToggleCollaplseWidget;

    /// <summary>Slides up to tell more.</summary>
    public ElementRect? _PullupMenu;

    /// <summary>The seconds that this takes.</summary>
    public float _PullUpDelay = 1f;

    private bool mIsExpanded;
    private float mDisplacement;
    private int mSortingOrder;

    public void Setup(ItemData itemData)
    {
        if (CharacterData.GetDataForItemId(itemData.ItemID, 1, StarLevel.STAR_1) is not { } character)
        {
            return;
        }
        if (_LeaderNameWidget != null)
        {
            _LeaderNameWidget.pText = character.pName;
            _LeaderNameWidget.pSprite = GameData.pInstance!.GetCharacterElementIconSprite(character.pElementType);
        }
        SetText(_HealthWidget, Number(character.pStats._Health.pCurrentValue));
        SetText(_AttackWidget, Number(character.pStats._Attack.pCurrentValue));
        SetText(_DefenceWidget, Number(character.pStats._Armor.pCurrentValue));
        SetText(_PowerStats, Number(character.GetTotalPower()));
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
        mDisplacement = _PullupMenu == null ? 0f : _PullupMenu.LocalPosition.Y;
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

    private static string Number(float value) => MathF.Round(value).ToString("N0", CultureInfo.InvariantCulture);

    private static void SetUp(WumbleAbilityWidget? widget, CharacterData character)
    {
        if (widget != null)
        {
            widget.SetUp(character, 0);
        }
    }

    /// <summary>However quickly one taps, the sheet ends where it belongs.</summary>
    private void Toggle(ElementRect sheet)
    {
        mIsExpanded = !mIsExpanded;
        Vector3 end = sheet.LocalPosition with { Y = mIsExpanded ? 0f : mDisplacement };
        Tween.Stop(sheet.Owner);
        pCanvas.SortingOrder = mSortingOrder;
        Tween.MoveLocalFromHere(sheet.Owner, end, _PullUpDelay, onComplete: _ => pCanvas.SortingOrder = mSortingOrder + (mIsExpanded ? RAISED : 0));
    }
}

/// <summary>A special in short and at length.</summary>
public class SpecialAbilityDetails
{
    public WumbleAbilityWidget? _UiSpecialAbilityIcon;
    public WumbleAbilityWidget? _UiSpecialAbilityGroup;
}
