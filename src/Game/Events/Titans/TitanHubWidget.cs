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

    private float mRefreshTime;
    private string mPortraitName = "";

    protected override void OnFrame()
    {
        base.OnFrame();
        if ((mRefreshTime -= Runtime.Current.Time.Delta) <= 0f)
        {
            mRefreshTime = 1f;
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
        _Timer.pText = isAwake
            ? events.GetBossBattleTimeLeft() ?? ""
            : GameUtilities.GetTimerString(events.GetNextEventStartTime().TotalSeconds, useFullFormat: true, showDays: true);
    }
}
