using System.Linq;
using Brindlemoor.Items;

namespace Brindlemoor.Characters;

/// <summary>The parties of collected characters, and the screen that shows the collection.</summary>
public class CharacterInventoryManager : Singleton<CharacterInventoryManager>
{
    private const int PARTY_SIZE = 4;

    public string _ScreenPath = "";

    private static readonly List<UserItemData> Party = [];

    private SceneObject? mScreen;
    private bool mIsWanted;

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

    public void ShowUI()
    {
        mIsWanted = true;
        ResourceManager.LoadAssetFromBundle(
            _ScreenPath,
            (_, _, _, loaded, _) =>
            {
                if (mIsWanted && mScreen == null && loaded is SceneObject template)
                {
                    mScreen = Instantiate(template);
                }
            },
            typeof(SceneObject));
    }

    public void HideUI()
    {
        mIsWanted = false;
        Destroy(mScreen);
        mScreen = null;
    }
}
