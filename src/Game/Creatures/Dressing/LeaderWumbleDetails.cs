using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Tells what a species is good at.</summary>
public class LeaderWumbleDetails : UI
{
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

    public void Setup(ItemData itemData)
    {
    }
}

/// <summary>A special in short and at length.</summary>
public class SpecialAbilityDetails
{
    public WumbleAbilityWidget? _UiSpecialAbilityIcon;
    public WumbleAbilityWidget? _UiSpecialAbilityGroup;
}
