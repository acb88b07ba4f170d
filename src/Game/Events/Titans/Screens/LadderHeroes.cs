using System.Linq;
using Brindlemoor.Items;

namespace Brindlemoor.Events;

/// <summary>Finds the heroes that the player can win on a ladder of rewards, for a preview.</summary>
internal static class LadderHeroes
{
    /// <summary>Loads the heroes from the bundles of all tiers. The callback is always called, if necessary with an empty list.</summary>
    /// <param name="count">Number of heroes wanted; all epic and legendary ones are included anyway.</param>
    public static void Load(List<BossEvent.EventReward> ladder, int count, Action<List<Hero>> onLoaded)
    {
        List<(ItemData Item, int Bundle, CharacterStatsImportData Row)> found = [];
        new BoxContents<int>(
            (item, bundle) =>
            {
                if (ItemCategory.IsCharacter(item) && DataManager.pInstance.GetCharacterStats(item.ItemID) is { } row)
                {
                    found.Add((item, bundle, row));
                }
            },
            _ => onLoaded([.. Choose(found, static entry => entry.Row._RarityType, count)
                .Select(static entry => CreateHero(entry.Item, entry.Bundle))
                .OfType<Hero>()]),
            opens: static item => item.IsBundleItem())
            .Search(ladder.Select(static tier => (tier._RewardBundleID, tier._RewardBundleID)));
    }

    /// <summary>
    /// Returns the rarest first: all epic and legendary ones, and rare ones as long as there are fewer than <paramref name="count"/>.
    /// Common ones are left out.
    /// </summary>
    public static IEnumerable<T> Choose<T>(IEnumerable<T> found, Func<T, RarityType> rarityOf, int count) => found
        .OrderByDescending(rarityOf)
        .Where((entry, index) => index < count || rarityOf(entry) >= RarityType.EPIC)
        .Where(entry => rarityOf(entry) >= RarityType.RARE);

    private static Hero? CreateHero(ItemData item, int bundle)
    {
        (int star, float level) = (1, 1f);
        ItemData? parent = null;
        ItemData.Load(bundle, (_, bundleItem, _) => parent = bundleItem);
        ItemManager.GetStarLevelStat(ref star, ref level, item, parent);
        return CharacterData.GetDataForItemId(item.ItemID, Math.Max((int)level, 1), (StarLevel)Math.Max(star, 1)) is { } character
            ? new Hero(character, item)
            : null;
    }

    public sealed record Hero(CharacterData Character, ItemData Item);
}
