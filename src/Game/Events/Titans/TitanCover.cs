using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>The large picture of the titan that is hunted.</summary>
public class TitanCover : UIWidget
{
    protected override void OnStarted()
    {
        base.OnStarted();
        string path = BossBattleManager.pInstance == null ? "" : BossBattleManager.pInstance.GetBossBattleCoverImage();
        if (path.Length > 0)
        {
            ItemManager.CreateBundleItemData(path, this, showLoadingItem: false);
        }
    }
}
