/*
 * Steps the battle through a list of speeds and switches autoplay. Each click on the speed button
 * picks the next entry of the sorted list and writes its factor to the global time scale.
 * OnBattleEnd and OnBattleRevived swap subscriptions with each other, so between creation and
 * destruction one of the two is attached.
 */
using System.Globalization;
using System.Linq;
using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>The buttons for the speed of the battle and for autoplay.</summary>
public class UIGameplayControl : UI
{
    /// <summary>
    /// Slower entries are left out of the list; a factor of 0 would stop scaled time altogether.
    /// </summary>
    private const float MIN_SPEED = 0.1f;

    public UIToggleButton _AutoplayToggle;
    public UIButton _GameplaySpeedButton;

    private List<GameData.GameplaySpeed> mGameplaySpeeds = [];
    private GameData.GameplaySpeed mCurrentGameplaySpeed = new() { _ActualSpeed = 1f, _DisplayValue = 1f };

    /// <summary>Enables or disables the buttons. They are disabled while the player drags a tile.</summary>
    public void SetGameplayControls(bool active)
    {
        WidgetState state = active ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
        _AutoplayToggle.pState = state;
        _GameplaySpeedButton.pState = state;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (!GameData.pIsFirstBattleDone)
        {
            pVisible = false;
        }
        BattleManager.BattleEnded += OnBattleEnd;
        // The initial 1x entry is added after the filter, so the list has at least one element and
        // index 0 stays valid.
        mGameplaySpeeds = [.. GameData.pInstance!._GameplaySpeeds
            .Where(speed => speed._ActualSpeed >= MIN_SPEED)
            .Distinct()
            .Prepend(mCurrentGameplaySpeed)
            .OrderBy(speed => speed._ActualSpeed)];
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The time scale is global and would otherwise outlast this screen.
        Runtime.Current.Time.Scale = 1f;
        // Either handler may be attached at this point; removing one that isn't attached does
        // nothing.
        BattleManager.BattleEnded -= OnBattleEnd;
        BattleManager.BattleRevived -= OnBattleRevived;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _AutoplayToggle)
        {
            ScrabbleManager.pInstance!.SetAutoplay(_AutoplayToggle.pChecked);
        }
        else if (widget == _GameplaySpeedButton)
        {
            // Wraps around: with three speeds, index 2 gives 3 % 3 = 0, the slowest.
            SelectSpeed(mGameplaySpeeds[(mGameplaySpeeds.IndexOf(mCurrentGameplaySpeed) + 1) % mGameplaySpeeds.Count]);
            Runtime.Current.Time.Scale = mCurrentGameplaySpeed._ActualSpeed;
        }
    }

    private void SelectSpeed(GameData.GameplaySpeed speed)
    {
        mCurrentGameplaySpeed = speed;
        _GameplaySpeedButton.pText = speed._DisplayValue.ToString(CultureInfo.CurrentCulture) + "x";
    }

    private void OnBattleEnd(bool won)
    {
        Runtime.Current.Time.Scale = 1f;
        BattleManager.BattleEnded -= OnBattleEnd;
        BattleManager.BattleRevived += OnBattleRevived;
    }

    private void OnBattleRevived()
    {
        SetGameplayControls(true);
        _AutoplayToggle.pChecked = false;
        SelectSpeed(mGameplaySpeeds[0]);
        BattleManager.BattleEnded += OnBattleEnd;
        BattleManager.BattleRevived -= OnBattleRevived;
    }
}
