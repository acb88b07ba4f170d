using System.Linq;
using Brindlemoor.Items;

namespace Brindlemoor.Events;

/// <summary>The characters that a ladder may bring, for a first impression.</summary>
internal static class LadderFriends
{
    /// <summary>Looks into the rungs' bundles. Whoever asks gets an answer, be it an empty one.</summary>
    /// <param name="count">How many are wanted; all that are epic or legendary come anyway.</param>
    public static void Load(List<BossEvent.EventReward> ladder, int count, Action<List<Friend>> onLoaded)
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
            _ => onLoaded([.. Choose(found, static entry => entry.Row._RarityType, count).Select(static entry => Make(entry.Item, entry.Bundle)).OfType<Friend>()]),
            opens: static item => item.IsBundleItem())
            .Look(ladder.Select(static rung => (rung._RewardBundleID, rung._RewardBundleID)));
    }

    /// <summary>The rarest first: all epic and legendary ones, and of the others as many as there is room for. Common ones only take up room.</summary>
    public static IEnumerable<T> Choose<T>(IEnumerable<T> found, Func<T, RarityType> rarityOf, int count) => found
        .OrderByDescending(rarityOf)
        .Where((entry, place) => place < count || rarityOf(entry) >= RarityType.EPIC)
        .Where(entry => rarityOf(entry) >= RarityType.RARE);

    private static Friend? Make(ItemData item, int bundle)
    {
        (int star, float level) = (1, 1f);
        ItemData? parent = null;
        ItemData.Load(bundle, (_, known, _) => parent = known);
        ItemManager.GetStarLevelStat(ref star, ref level, item, parent);
        return CharacterData.GetDataForItemId(item.ItemID, Math.Max((int)level, 1), (StarLevel)Math.Max(star, 1)) is { } character ? new Friend(character, item) : null;
    }

    public sealed record Friend(CharacterData Character, ItemData Item);
}
