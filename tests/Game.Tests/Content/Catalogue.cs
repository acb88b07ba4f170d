using System.IO;
using System.Xml.Linq;

namespace Game.Tests.Content;

/// <summary>The services' tables of items and shops in content/server.</summary>
internal sealed class Catalogue
{
    private const int DressingRoom = 96;

    public Catalogue()
    {
        Items = Table("Items").Elements("Items").Select(static element => new CatalogueItem(element)).ToArray();
        ById = Items.ToDictionary(static item => item.Id);
    }

    public CatalogueItem[] Items { get; }

    public Dictionary<int, CatalogueItem> ById { get; }

    public XElement Stores { get; } = Table("Stores");

    public XElement Sales { get; } = Table("Sales");

    public XElement Starter { get; } = Table("Starter");

    public XElement Rules { get; } = Table("ItemRules");

    public XElement Rewards { get; } = Table("LevelRewards");

    public XElement RankGifts { get; } = Table("RankGifts");

    public int[] Sold => Numbers(Stores, "is", "id");

    /// <summary>Items of the dressing room, which can be worn without being bought.</summary>
    public int[] Free => Numbers(Stores.Elements("Stores").Single(static store => (int)store.Element("i")! == DressingRoom), "is", "id");

    /// <summary>Returns these items and everything that can come out of them, directly or in several steps.</summary>
    public HashSet<int> GetWithContents(IEnumerable<int> itemIds)
    {
        HashSet<int> found = [];
        var pending = new Stack<int>(itemIds);
        while (pending.TryPop(out int id))
        {
            if (found.Add(id) && ById.TryGetValue(id, out CatalogueItem? item))
            {
                item.Relations.ToList().ForEach(relation => pending.Push(relation.Item));
            }
        }
        return found;
    }

    public static int[] Numbers(XElement table, string element, string idElement) =>
        [.. table.Descendants(element).Select(row => (int)row.Element(idElement)!)];

    private static XElement Table(string name) => XDocument.Load(Path.Combine(AllContent.Folder, "server", name + ".xml")).Root!;
}

internal sealed class CatalogueItem(XElement element)
{
    public int Id { get; } = (int)element.Element("id")!;

    /// <summary>How many a player can own; null if there is no limit.</summary>
    public int? Limit { get; } = (int?)element.Element("im");

    /// <summary>The player's rank from which it is sold.</summary>
    public int Rank { get; } = (int?)element.Element("rid") ?? 1;

    public string Name { get; } = (string?)element.Element("itn") ?? "";

    public string Text { get; } = (string?)element.Element("d") ?? "";

    public string Picture { get; } = (string?)element.Element("icn") ?? "";

    public int Price { get; } = ((int?)element.Element("ct") ?? 0) + ((int?)element.Element("ct2") ?? 0);

    /// <summary>
    /// Paths of its model or picture, of a second one, and of those of its layers. A path that depends on the species has a
    /// placeholder for it.
    /// </summary>
    public string[] Assets { get; } = [.. element.Elements("an")
        .Concat(element.Elements("g"))
        .Concat(element.Elements("t").Elements("n"))
        .Select(static path => path.Value)];

    public int Uses { get; } = (int?)element.Element("u") ?? 0;

    public int[] Categories { get; } = Catalogue.Numbers(element, "c", "cid");

    /// <summary>Items that it contains, gives or brings with it. The parts of an outfit also name the outfit, which is left out here.</summary>
    public (string Kind, int Item, int Weight, int Quantity)[] Relations { get; } =
        [.. element.Elements("r")
            .Where(static r => (string)r.Element("t")! != "GroupChild")
            .Select(static r => ((string)r.Element("t")!, (int)r.Element("id")!, (int?)r.Element("wt") ?? 0, (int?)r.Element("q") ?? 0))];

    public bool IsBox => Relations.Any(static relation => relation.Kind == "Prize");

    public override string ToString() => $"{Id}, {Name}";
}
