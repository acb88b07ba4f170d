/*
 * Compares the game's content with the tables that Catalogue reads. A test queries for faulty
 * entries, Report adds them to a shared list, and AssertNoFaults at the end fails with the whole
 * list, so one run shows everything that has to be corrected. A test that leaves out this last
 * call would pass in spite of its reports. The list starts empty for each test, because the test
 * framework creates a new instance every time.
 */
using System.Globalization;
using System.IO;
using System.Xml.Linq;
using Brindlemoor;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Veltrix.Avatars;
using Veltrix.Store;

namespace Game.Tests.Content;

/// <summary>Checks that the game's design data and the services' tables agree about items.</summary>
public sealed class CatalogueTests : IDisposable
{
    private const int Characters = 603, SummonTokens = 592, Runes = 691;

    private readonly Runtime game = new(new RuntimeOptions { BuiltInContentFolder = AllContent.BuiltIn });
    private readonly Catalogue catalogue = new();
    private readonly List<string> faults = [];

    /// <summary>
    /// The content names types of the game's code, so they have to be known before a test loads an
    /// asset.
    /// </summary>
    public CatalogueTests() => game.Assets.Types.Add(AllContent.GameTypes);

    public void Dispose() => game.Dispose();

    [Fact]
    public void Every_referenced_item_exists_and_every_item_can_be_obtained()
    {
        // Loaded into an array because several queries below go through it, and each new
        // enumeration of Load would load the content again.
        EngineObject[] all = [.. AllContent.Load(game).SelectMany(static item => item.Objects)];
        int[] referenced = [.. all.SelectMany(ItemNumbers.FindIds).Distinct()];
        int[] starterItems = Catalogue.Numbers(catalogue.Starter, "CommonInventoryRequest", "iid");
        int[] itemsWithRules = [.. catalogue.Rules.Elements().Select(static rule => (int)rule.Attribute("ID")!)];
        int[] popular = Catalogue.Numbers(catalogue.Stores, "pitem", "id");
        // Whatever comes out of an obtainable box is obtainable, too.
        HashSet<int> obtainable = catalogue.GetWithContents([.. referenced, .. catalogue.Sold, .. starterItems]);
        // GetWithContents keeps ids that the catalogue lacks, which is how a missing item inside a
        // box is found here. Items with rules and popular items must exist as well, but being
        // named there doesn't make an item obtainable.
        Report("is referenced, but isn't in the catalogue", obtainable.Concat(itemsWithRules).Concat(popular).Where(id => !catalogue.ById.ContainsKey(id)));
        Report("is in the catalogue, but is neither sold nor given nor referenced", catalogue.Items.Where(item => !obtainable.Contains(item.Id)));

        // Some items are sold where they are needed, not on a shelf. The drop table names items, too, but doesn't sell them.
        int[] soldElsewhere = [.. all.Where(static asset => asset is not DropsConfigImport).SelectMany(ItemNumbers.FindIds)];
        Report("is sold, but no shelf of the shop shows it", FindHidden().Except(soldElsewhere).Select(id => catalogue.ById[id]));

        // Single demands that exactly one asset of the content holds the GameData.
        GameData world = all.OfType<SceneObject>().Select(static asset => asset.Get<GameData>()).Single(static data => data != null)!;
        Report("is a power-up without an effect: _PowerUps of GameData lacks it", GetItemsIn(ItemCategory.POWER_UP).Where(item =>
            !Array.Exists(world._PowerUps, powerUp => powerUp._Id == item.Id)));
        int[] categories =
        [
            world._WumblesCategoryId,
            world._DefaultPaintBrushCatID,
            .. catalogue.Sales.Descendants("cids").Select(static category => (int)category),
        ];
        Report("is a category without items", categories.Where(category => !catalogue.Items.Any(item => item.Categories.Contains(category))));
        IEnumerable<int> stores = catalogue.Stores.Elements().Select(static store => (int)store.Element("i")!);
        Report("has a sale, but no store", catalogue.Sales.Elements().Select(static sale => (int)sale.Attribute("Store")!).Except(stores));
        // Both sides write a level as the same text, such as "7, 1, 3, 2": the land's id, the
        // difficulty and the level, both counted from 1, and the value of LRT. Each level needs a
        // reward for 1, 2 and 4.
        Report("gives no reward", LevelsOf(world).SelectMany(static level => new[] { level + ", 1", level + ", 2", level + ", 4" }).Except(RewardedLevels()));
        AssertNoFaults();
    }

    [Fact]
    public void Every_item_has_a_text_and_a_picture_and_every_priced_item_is_sold()
    {
        Report("lacks a name, a text or a category", catalogue.Items.Where(static item =>
            item.Name.Length == 0 || item.Text.Length == 0 || item.Categories.Length == 0));
        Report("has no picture", catalogue.Items.Where(item => game.Assets.LoadBuiltIn<Sprite>(item.Picture) == null));
        Report("has no badge", catalogue.Sales.Descendants("ic").Select(static badge => badge.Value).Where(badge =>
            game.Assets.LoadBuiltIn<Sprite>(badge) == null));
        // The comparison with 0 is made first, so this finds items for which only one of the two
        // is true: having a price and being sold. Items of the dressing room don't count as sold,
        // so a price on one that is sold nowhere else is reported.
        Report("is sold for nothing, or has a price and isn't sold", catalogue.Items.Where(item =>
            !item.Categories.Contains(Characters) && item.Price > 0 != catalogue.Sold.Except(catalogue.Free).Contains(item.Id)));
        // Uses is also 0 if the table doesn't give a number.
        Report("has no uses, so it would be stacked with equal items", catalogue.Items.Where(static item =>
            item.Categories.Any(static category => category is Characters or Runes) && item.Uses == 0));
        // A shop opens boxes at once when it sells them, and only heroes from a seal have a screen for that.
        Report("is a chest that is sold closed", catalogue.Items.Where(item =>
            item.IsBox && catalogue.Sold.Contains(item.Id) && !item.Categories.Contains(SummonTokens)));
        AssertNoFaults();
    }

    [Fact]
    public void Every_food_token_and_rune_has_an_effect()
    {
        DataManager tables = game.Assets.LoadBuiltIn<SceneObject>("PfDataManager")!.Get<DataManager>()!;
        Report("is food without an effect: _EnergyFeedData of PfDataManager lacks it", GetItemsIn(ItemCategory.FOOD).Where(item =>
            tables.GetEnergyUnitsByItemID(item.Id) <= 0));
        Report("is a token without an effect: _SoloTokensData of PfDataManager lacks it", GetItemsIn(ItemCategory.BOSS_TOKENS).Where(item =>
            tables.GetSoloTokenUnitsByItemID(item.Id) <= 0));
        Report("is a rune without an effect: Runes.asset.xml lacks it", GetItemsIn(Runes).Where(item => tables.GetImportedRuneData(item.Id) is null));
        AssertNoFaults();
    }

    [Fact]
    public void Every_model_is_in_a_bundle_and_the_dressing_room_offers_only_wearable_items()
    {
        Report(
            "names a model or picture that isn't there",
            from item in catalogue.Items
            from path in item.Assets
            where path != AvatarDataPart.REMOVED && !BundlePathCheck.Exists(path)
            select $"{item}, {path}");
        // One category that belongs to a part of the avatar is enough. An item without categories
        // is reported, too, as All is true for an empty list.
        Report("can't be put on", catalogue.Items.Where(item =>
            catalogue.Free.Contains(item.Id) && item.Categories.All(static category => AvatarData.GetPartType(category).Length == 0)));
        AssertNoFaults();
    }

    [Fact]
    public void Every_box_has_prizes_and_no_box_contains_itself()
    {
        DataManager tables = game.Assets.LoadBuiltIn<SceneObject>("PfDataManager")!.Get<DataManager>()!;
        // Two rules for the same item would make this throw, so the test also demands unique IDs.
        Dictionary<int, XElement> rules = catalogue.Rules.Elements().ToDictionary(static rule => (int)rule.Attribute("ID")!);
        // The search starts from the item's contents, not from the item, because the result
        // includes what it starts from. If A holds B and B holds A, both are reported.
        Report("contains itself", catalogue.Items.Where(item =>
            catalogue.GetWithContents(item.Relations.Select(static relation => relation.Item)).Contains(item.Id)));
        // A quantity or weight that the table leaves out is read as 0, and so is reported.
        Report("contains an item without a quantity, or a prize without a chance", catalogue.Items.Where(static item =>
            item.Relations.Any(static relation => relation.Quantity < 1 || (relation.Kind == "Prize" && relation.Weight < 1))));
        // Two relations to one item count as a repetition even if their kinds differ.
        Report("contains the same item twice", catalogue.Items.Where(static item =>
            item.Relations.DistinctBy(static relation => relation.Item).Count() < item.Relations.Length));
        foreach (CatalogueItem item in catalogue.Items)
        {
            XElement? rule = rules.GetValueOrDefault(item.Id);
            // The mere presence of DrawThrough counts, whatever its value, while Draws has to be
            // above 0.
            bool isDrawnThrough = rule?.Attribute("DrawThrough") is not null;
            bool isDrawn = ((int?)rule?.Attribute("Draws") ?? 0) > 0;
            // Prizes and a draw need each other: prizes without a rule are a fault, and so is a
            // rule that draws from an item without prizes.
            if (item.IsBox != (isDrawn || isDrawnThrough))
            {
                faults.Add($"{item}: has prizes without a draw, or draws without prizes.");
            }
            if (isDrawn && !DataManager.GetRows(tables._DropsConfigData).Any(row => row._DropID == $"{item.Id}"))
            {
                faults.Add($"{item}: no row of Drops.asset.xml gives the levels of its characters.");
            }
            // The odds are shown by the rarity in the item's name.
            if (isDrawnThrough
                && item.Relations.Any(prize => !item.Name.Contains($"{tables.GetCharacterStats(prize.Item)?._RarityType}", StringComparison.OrdinalIgnoreCase)))
            {
                faults.Add($"{item}: contains a character of another rarity.");
            }
        }
        AssertNoFaults();
    }

    [Fact]
    public void Ads_reward_only_seals_that_the_server_grants()
    {
        XElement ads = XDocument.Load(Path.Combine(AllContent.Folder, "files", "data", "AdData.xml")).Root!;
        // Single fails unless exactly one entry of the ads is for SUMMONS.
        string rewards = ads.Elements("EventsData").Single(static adEvent => adEvent.Element("AdEventType")!.Value == "SUMMONS").Element("RewardData")!.Value;
        int[] seals = [.. rewards.Split(',').Select(static id => int.Parse(id, CultureInfo.InvariantCulture))];
        Report("is no seal", seals.Where(id => !catalogue.ById[id].Categories.Contains(SummonTokens)));
        // A rule must name the seal and have ClientGrant set to true; without the attribute the
        // comparison is false, and the seal is reported.
        Report("is refused by the services", seals.Where(id =>
            !catalogue.Rules.Elements().Any(rule => (int)rule.Attribute("ID")! == id && (bool?)rule.Attribute("ClientGrant") == true)));
        AssertNoFaults();
    }

    /// <summary>The gift comes only with the next victory, so a player who has just reached the rank could buy the same thing before.</summary>
    [Fact]
    public void What_players_can_own_once_is_not_sold_at_the_rank_that_brings_it_as_a_gift()
    {
        foreach (XElement gift in catalogue.RankGifts.Elements())
        {
            int[] items = [.. gift.Descendants("ii").Select(static id => (int)id)];
            // If the gift comes at rank 5, an item sold from rank 5 or lower is reported, and one
            // sold from rank 6 is fine. Items without a rank in the table count as rank 1.
            Report("is sold too early", items.Where(id => catalogue.Sold.Contains(id)
                && catalogue.ById[id] is { Limit: 1 } item
                && item.Rank <= (int)gift.Attribute("Rank")!));
        }
        AssertNoFaults();
    }

    /// <summary>In the stories of the first two lands, these heroes are the player's friends.</summary>
    [Fact]
    public void The_first_heroes_and_the_allies_are_no_enemies_in_the_first_two_lands()
    {
        GameData world = AllContent.Load(game).SelectMany(static item => item.Objects).OfType<SceneObject>()
            .Select(static asset => asset.Get<GameData>()).Single(static data => data != null)!;
        DataManager tables = game.Assets.LoadBuiltIn<SceneObject>("PfDataManager")!.Get<DataManager>()!;
        int[] firstHeroes = Catalogue.Numbers(catalogue.Starter, "CommonInventoryRequest", "iid");
        LevelData[] levels = [.. world._LandData.Take(2).SelectMany(static land => land.AllLevels)];
        // The starter table has item ids, but the waves name characters by index, so the ids are
        // translated first. Starter items that are no characters give 0 and drop out.
        HashSet<int> friends =
        [
            .. firstHeroes.Select(id => tables.GetCharacterStats(id)?._Index ?? 0).Where(static index => index > 0),
            .. levels.SelectMany(static level => level._PlayableStoryCharacters._CharacterIds),
        ];
        // Guards the check below: if the lookups found no friends, no enemy could match and the
        // test would pass without having compared anything.
        Assert.InRange(friends.Count, 6, 12);
        Report("is an enemy", from level in levels
                              from wave in level._Waves
                              from enemy in wave._Characters
                              where friends.Contains(enemy._Id)
                              select $"{enemy._Name} in {level._Name}");
        AssertNoFaults();
    }

    /// <summary>
    /// Writes the levels in the form that RewardedLevels uses; the order of the parts and the
    /// separator must stay the same in both, or every level would seem to lack its reward.
    /// </summary>
    private static IEnumerable<string> LevelsOf(GameData world) =>
        from land in world._LandData
        from difficulty in land._DifficultyLevels.Index()
        from level in Enumerable.Range(1, difficulty.Item._Levels.Length)
        select $"{land._ApplyRewardGameId}, {difficulty.Index + 1}, {level}";

    /// <summary>
    /// A reward without an ARS element gives nothing and doesn't count, so its level is reported as
    /// missing.
    /// </summary>
    private IEnumerable<string> RewardedLevels() =>
        from reward in catalogue.Rewards.Elements()
        where reward.Elements("ARS").Any()
        select string.Join(", ", new[] { "GID", "LDID", "LID", "LRT" }.Select(part => reward.Element(part)!.Value));

    /// <summary>Returns the items in the shop's stores that none of its shelves shows.</summary>
    private IEnumerable<int> FindHidden()
    {
        // Only stores that the shop shows can have visible shelves.
        StoreInfo[] shop = Array.FindAll(game.Assets.LoadBuiltIn<StoreDataConfig>("StoreConfig")!._StoreData, static store => store._Show);
        // A store of the catalogue may belong to several sellers, so their shelves are joined, and
        // one shelf that accepts the item is enough. Stores without shelves are left out, and
        // their items aren't reported here.
        return from store in catalogue.Stores.Elements("Stores")
               let shelves = shop.Where(seller => seller._IDs.Contains((int)store.Element("i")!)).SelectMany(static seller => seller._MenuData).ToArray()
               where shelves.Length > 0
               from id in Catalogue.Numbers(store, "is", "id")
               let item = new ItemData
               {
                   // The shelves filter by category, so the item made for the question carries
                   // nothing else.
                   Category = Array.ConvertAll(catalogue.ById[id].Categories, static category => new ItemDataCategory { CategoryId = category }),
               }
               where !Array.Exists(shelves, shelf => shelf._Filter.CanFilter(item))
               select id;
    }

    private IEnumerable<CatalogueItem> GetItemsIn(int category) => catalogue.Items.Where(item => item.Categories.Contains(category));

    /// <summary>
    /// AddRange runs the query at once, so the faults are those at the time of the call. Distinct
    /// keeps an id that several tables name from being listed twice.
    /// </summary>
    private void Report<T>(string fault, IEnumerable<T> faulty) => faults.AddRange(faulty.Distinct().Select(item => $"{item}: {fault}."));

    private void AssertNoFaults() => Assert.True(faults.Count == 0, string.Join("\n", faults));
}
