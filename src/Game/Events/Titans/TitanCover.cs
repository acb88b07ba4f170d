using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Large image of the current titan.</summary>
public class TitanCover : UIWidget
{
    protected override void OnStarted()
    {
        base.OnStarted();
        // Without its image it would be a white area.
        pVisible = false;
        string path = BossBattleManager.pInstance == null ? "" : BossBattleManager.pInstance.GetBossBattleCoverImage();
        if (path.Length > 0)
        {
            ItemManager.CreateBundleItemData(path, this, showLoadingItem: false);
        }
    }
}
