using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Hub widget that leads to the titan event, with a countdown to its end or to the next titan.</summary>
public class TitanHubWidget : UIWidget
{
    public UIWidget _Timer;

    /// <summary>Shows the current titan.</summary>
    public UIWidget _Portrait;

    /// <summary>Shown during the pause between two titans.</summary>
    public UIWidget _Asleep;

    /// <summary>Shown until the player has completed the required level.</summary>
    public UIWidget _Locked;

    /// <summary>Seconds that the widget showed at the last update; -1 before the first one.</summary>
    private double mSecondsLeft = -1.0;
    private string mPortraitName = "";

    protected override void OnFrame()
    {
        base.OnFrame();
        BossBattleManager? events = BossBattleManager.pInstance;
        double secondsLeft = events == null ? 0.0 : events.GetSecondsToNextChange();
        if (secondsLeft != mSecondsLeft)
        {
            mSecondsLeft = secondsLeft;
            UpdateDisplay();
        }
    }

    private void ShowPortrait(WaveCharacterInfo? titan)
    {
        string name = (titan is null ? null : GameData.pInstance!.GetCharacterInfoByIndex(titan._Id)?._IconName) ?? "";
        if (name != mPortraitName)
        {
            mPortraitName = name;
            _Portrait.pVisible = name.Length > 0;
            CharacterInfo.SetImage(_Portrait, name);
        }
    }

    private void UpdateDisplay()
    {
        BossBattleManager? events = BossBattleManager.pInstance;
        pVisible = events != null && events.pHasTitans;
        if (!pVisible)
        {
            return;
        }
        if (!events!.IsBossBattleEventActive())
        {
            events.GetNewBossBattleEvent();
        }
        bool isOpen = events.IsPlayerQualifiedForEvent();
        bool isAwake = events.IsBossBattleEventActive();
        _Locked.pVisible = !isOpen;
        _Asleep.pVisible = isOpen && !isAwake;
        ShowPortrait(isAwake ? BossBattleManager.GetBoss(events.pActiveBossBattleEvent!.pLevelData) : null);
        _Timer.pVisible = isOpen;
        _Timer.pText = GameUtilities.GetTimerString(events.GetSecondsToNextChange(), useFullFormat: true, showDays: true);
    }
}
