using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Leads from the hub to the titan, and counts down to its end, or in a pause to the next one.</summary>
public class TitanHubWidget : UIWidget
{
    public UIWidget _Timer;

    /// <summary>Shows who is there.</summary>
    public UIWidget _Portrait;

    /// <summary>Seen in the pauses between the titans.</summary>
    public UIWidget _Asleep;

    /// <summary>Seen until the player has come far enough.</summary>
    public UIWidget _Locked;

    private float mNextLook;
    private string mShown = "";

    protected override void OnFrame()
    {
        base.OnFrame();
        if ((mNextLook -= Runtime.Current.Time.Delta) <= 0f)
        {
            mNextLook = 1f;
            Look();
        }
    }

    private void ShowPortrait(WaveCharacterInfo? titan)
    {
        string name = (titan is null ? null : GameData.pInstance!.GetCharacterInfoByIndex(titan._Id)?._IconName) ?? "";
        if (name != mShown)
        {
            mShown = name;
            _Portrait.pVisible = name.Length > 0;
            CharacterInfo.SetImage(_Portrait, name);
        }
    }

    private void Look()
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
        _Timer.pText = isAwake ? events.GetBossBattleTimeLeft() ?? "" : GameUtilities.GetTimerString(events.GetNextEventStartTime().TotalSeconds, useFullFormat: true, showDays: true);
    }
}
