using Veltrix.Ui;
using ScoreRow = Veltrix.HighScore.GameData;

namespace Brindlemoor.Events;

/// <summary>The list of the best. Its rows are used again while it scrolls.</summary>
public class UISoloTitanEventLBMenu : UiScrollMenu
{
    private bool mIsListening;

    /// <summary>Whether the titan is the one that is hunted now.</summary>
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
            pInitializeEvent.Add(OnRow);
        }
        pSource = dataSummary;
    }

    private void OnRow(UIWidget row)
    {
        if (row.pData is ScoreRow data)
        {
            ((UISoloTitanLBWidget)row).SetUpWidget(data, pUseCurrentBossEvent);
        }
    }
}
