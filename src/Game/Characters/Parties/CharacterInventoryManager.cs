using System.Linq;

namespace Brindlemoor.Characters;

/// <summary>The parties of collected characters, and the screen that shows the collection.</summary>
public class CharacterInventoryManager : Screens.ScreenManager<CharacterInventoryManager>
{
    private const int PARTY_SIZE = 4;

    private static readonly List<UserItemData> Party = [];

    public static bool pIsReady => true;

    public static IReadOnlyList<UserItemData> pCurrentParty => Party;

    public static int GetCurrentPartySize() => Party.Count;

    /// <summary>Puts the first characters that the player owns together.</summary>
    public static void FormDefaultParty()
    {
        Party.Clear();
        Party.AddRange(FindOrGiveHeroes().Take(PARTY_SIZE));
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

    /// <summary>The characters among the player's items. A new player gets one card of each hero.</summary>
    private static List<UserItemData> FindOrGiveHeroes()
    {
        if (DataManager.pInstance == null || DataManager.pInstance._CharacterStatData == null)
        {
            return [];
        }
        HashSet<int> characters = [.. DataManager.pInstance._CharacterStatData.dataArray.Where(row => row is { _ItemID: > 0, _EnableCodex: true }).Select(row => row._ItemID)];
        if (CommonInventoryData.pInstance!.FindItems(characters).Count == 0)
        {
            foreach (int id in characters)
            {
                CommonInventoryData.pInstance!.AddItem(id, 1);
            }
        }
        return CommonInventoryData.pInstance!.FindItems(characters);
    }
}
