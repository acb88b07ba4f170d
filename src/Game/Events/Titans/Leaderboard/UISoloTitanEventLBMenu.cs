using Veltrix.Ui;
using ScoreRow = Veltrix.HighScore.GameData;

namespace Brindlemoor.Events;

/// <summary>List of the best players, whose rows are reused while it scrolls.</summary>
public class UISoloTitanEventLBMenu : UiScrollMenu
{
    private bool mIsListening;

    /// <summary>Whether the list belongs to the current event, not to the last one in which the player fought.</summary>
    public bool pUseCurrentBossEvent { get; set; } = true;

    public void SetMenuData(List<ScoreRow>? dataSummary)
    {
        if (dataSummary is null)
        {
            return;
        }
        if (!mIsListening)
        {
            mIsListening = true;
            pInitializeEvent.Add(OnRowInitialized);
        }
        pSource = dataSummary;
    }

    private void OnRowInitialized(UIWidget row)
    {
        if (row.pData is ScoreRow data)
        {
            ((UISoloTitanLBWidget)row).SetUpWidget(data, pUseCurrentBossEvent);
        }
    }
}
