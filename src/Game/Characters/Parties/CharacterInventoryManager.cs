using System.Linq;
using Brindlemoor.Items;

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
        Party.AddRange(CommonInventoryData.GetCharacters().Take(PARTY_SIZE));
    }

    public static void DestroyInstance()
    {
        Party.Clear();
        if (pInstance != null)
        {
            Destroy(pInstance.Owner);
        }
    }

    public void ShowUI() => OpenScreen();

    public void HideUI() => CloseScreen();
}
