using System.Linq;
using Brindlemoor.Creatures;
using Brindlemoor.Events;

namespace Brindlemoor.GameFlow;

/// <summary>
/// Loads the pictures of the hub's screens when its scene opens. Each screen would otherwise load its own, and appear without them on
/// slow computers.
/// </summary>
public class HubPictures : Component
{
    /// <summary>Keeps the pictures of clothes loaded, because most screens show the player's leader.</summary>
    public static void KeepClothes(IEnumerable<ItemData> items)
    {
        foreach (ItemDataTexture picture in items.SelectMany(static item => item.Texture ?? []))
        {
            ResourceManager.KeepInScene(picture.TextureName);
        }
    }

    protected override void OnCreated() => CommonLevelBrm.OnLevelReady += Load;

    protected override void OnDestroyed() => CommonLevelBrm.OnLevelReady -= Load;

    private static void Load(string sceneName)
    {
        ResourceManager.KeepInScene(UIWumbleDisplay.ASSET_PATH);
        UserItemData? leader = CharacterInventoryManager.pInstance == null ? null : CharacterInventoryManager.pInstance.pLeaderInParty;
        KeepClothes(
            CustomizationManager.GetEquippedItems(leader)
                ?? CustomizationManager.GetDefaultEquipment().Select(static id => CommonInventoryData.pInstance.FindItem(id)!.Item));
        if (BossBattleManager.pInstance != null)
        {
            ResourceManager.KeepInScene(BossBattleManager.pInstance.GetBossBattleCoverImage());
        }
        GameData data = GameData.pInstance!;
        Array.ForEach(data._LandData, static land => ResourceManager.KeepInScene(land._LandPreview));
        Array.ForEach(data._ElementData, static element => ResourceManager.KeepInScene(element._CharacterCardDetailsBackgroundPath));
    }
}
