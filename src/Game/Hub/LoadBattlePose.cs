/*
 * Collects the image names of both sides from the state parameters, starts one bundle load per
 * name, and has the player's leader dressed separately through mClothes. A routine then waits for
 * both kinds of load and sets the ObjectStatus on the same object to ready. Destroying the
 * component releases the clothes and unloads the bundles.
 */
using System.Linq;
using Brindlemoor.Battles;
using Brindlemoor.Creatures;

namespace Brindlemoor.GameFlow;

/// <summary>Loads the images of a battle's fighters, and releases them with the battle's scene.</summary>
[Requires(typeof(ObjectStatus))]
public class LoadBattlePose : Component
{
    /// <summary>
    /// Kept for the component's lifetime, because OnDestroyed takes the bundle names to unload from
    /// it.
    /// </summary>
    private List<BundleItemData> mAllBundleItemData = [];

    /// <summary>Clothes of the player's leader, which must be loaded before it appears.</summary>
    private readonly FigureOutfit mClothes = new();

    protected override void OnStarted()
    {
        // Without both a selected level and a battle configuration there are no images to load,
        // and the status becomes ready once the clothes are too.
        IEnumerable<string?> names = StateManager.FindParam<SelectedLevelInfo>() is { } selected && StateManager.FindParam<BattleConfig>() is { } config
            ? GetImageNames(config).Concat(GetImageNames(selected._Level!))
            : [];
        // Drops nulls and names without a slash. Distinct makes three enemies with the same pose
        // cause one load, not three.
        mAllBundleItemData = [.. names.OfType<string>().Where(name => name.Contains('/', StringComparison.Ordinal)).Distinct().Select(name =>
        {
            VlxDebug.Log("Loading bundles for Battle game: " + name);
            return ItemManager.CreateBundleItemData(name, null, showLoadingItem: false);
        })];
        // Matches only if the leader is the first party member and has item data; otherwise no
        // clothes are loaded.
        if (StateManager.FindParam<BattleConfig>() is { _PartyMembers: [{ pIsLeader: true, pCharacterItemData: { } leader }, ..] })
        {
            mClothes.WearSameAs(leader);
        }
        StartRoutine(CheckDownloadedBundles());
    }

    protected override void OnDestroyed()
    {
        mClothes.Release();
        foreach (string name in mAllBundleItemData.SelectMany(item => item._BundleNames))
        {
            ResourceManager.Unload(name, splitURL: true);
        }
    }

    /// <summary>
    /// The leader yields null instead of a battle pose, because its figure is dressed by mClothes,
    /// but its card icon is still loaded. The additional member may be null, and OfType removes it.
    /// </summary>
    private static IEnumerable<string?> GetImageNames(BattleConfig config) => config._PartyMembers
        .Append(config._AdditionalMember)
        .OfType<CharacterData>()
        .SelectMany(member => new[] { member.pIsLeader ? null : member.pInfo?._BattlePoseName, member.GetCardIconName() });

    /// <summary>
    /// Enemies of all waves are loaded up front; an unknown index gives null, which the caller
    /// filters out.
    /// </summary>
    private static IEnumerable<string?> GetImageNames(LevelData level) => level._Waves
        .SelectMany(wave => wave._Characters)
        .Select(enemy => GameData.pInstance!.GetCharacterInfoByIndex(enemy._Id)?._BattlePoseName);

    /// <summary>Sets the status to ready when all loads have ended, successfully or not.</summary>
    private IEnumerator CheckDownloadedBundles()
    {
        // Checks pIsEnded rather than success, so one missing image can't hold up the battle. An
        // empty list counts as ended.
        while (mClothes.pIsLoading || !mAllBundleItemData.TrueForAll(item => item.pIsEnded))
        {
            yield return null;
        }
        Get<ObjectStatus>()!.pIsReady = true;
    }
}
