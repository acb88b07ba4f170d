/*
 * Fills a temporary GameData with the sample values and hands it to GameData as if it had been
 * loaded.
 */
namespace Brindlemoor.Workbench;

/// <summary>Provides sample design data while its page is open, if the game's own data isn't loaded.</summary>
public class SampleDesignData : Component
{
    public CharactersConfig _Characters;
    public ElementData[] _Elements = [];
    public List<GameData.RarityColor> _Rarities = [];
    public List<GameData.RaritySprites> _Chests = [];

    /// <summary>
    /// Null if the game's data was ready first, so that closing the page doesn't destroy data it
    /// didn't create.
    /// </summary>
    private SceneObject? mData;

    protected override void OnCreated()
    {
        if (GameData.pIsReady)
        {
            return;
        }
        GameData looks = new SceneObject("Looks").Add<GameData>();
        (looks._CharactersConfig, looks._ElementData, looks._RarityColorData, looks._GameplayLootBoxSprites) = (_Characters, _Elements, _Rarities, _Chests);
        GameData.OnGameDataLoaded("", ResourceLoadEvent.COMPLETE, 1f, looks.Owner, null);
        Destroy(looks.Owner);
        // Taken from pInstance, because the temporary object is destroyed above.
        mData = GameData.pInstance!.Owner;
    }

    protected override void OnDestroyed() => Destroy(mData);
}
