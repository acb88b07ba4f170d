using System.Linq;
using Brindlemoor.Items;

namespace Brindlemoor.Characters;

/// <summary>The parties of collected characters, and the screen that shows the collection.</summary>
public partial class CharacterInventoryManager : Screens.ScreenManager<CharacterInventoryManager>
{
    private const int FOLLOWERS = 3;

    private static readonly List<UserItemData> Party = [];

    public static bool pIsReady => true;

    /// <summary>The leader comes first.</summary>
    public static IReadOnlyList<UserItemData> pCurrentParty => Party;

    public static int GetCurrentPartySize() => Party.Count;

    /// <summary>Puts the first leader and the first other characters that the player owns together. Without a leader there is no party.</summary>
    public static void FormDefaultParty()
    {
        Party.Clear();
        UserItemData[] owned = CommonInventoryData.pInstance?.GetItems(ItemCategory.CHARACTER_CATEGORYID) ?? [];
        if (Array.Find(owned, IsLeader) is { } leader)
        {
            Party.Add(leader);
            Party.AddRange(owned.Where(static character => !IsLeader(character)).Take(FOLLOWERS));
        }
    }

    public static void Reset() => Party.Clear();

    public static void DestroyInstance()
    {
        if (pInstance != null)
        {
            Destroy(pInstance.Owner);
        }
    }

    public void ShowUI() => OpenScreen();

    public void HideUI() => CloseScreen();

    private static bool IsLeader(UserItemData character) => character.Item.HasCategory(ItemCategory.WUMBLE_LEADER);
}
