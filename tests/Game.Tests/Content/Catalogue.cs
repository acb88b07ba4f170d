using System.IO;
using System.Xml.Linq;

namespace Game.Tests.Content;

/// <summary>The services' tables of items and shops, as they lie in content/server.</summary>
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

    public int[] Sold => Numbers(Stores, "is", "id");

    /// <summary>What the dressing room offers: it is put on without being bought.</summary>
    public int[] Free => Numbers(Stores.Elements("Stores").Single(static store => (int)store.Element("i")! == DressingRoom), "is", "id");

    /// <summary>All that comes, at once or in the end, out of these items, and they themselves.</summary>
    public HashSet<int> Reachable(IEnumerable<int> from)
    {
        HashSet<int> found = [];
        var open = new Stack<int>(from);
        while (open.TryPop(out int id))
        {
            if (found.Add(id) && ById.TryGetValue(id, out CatalogueItem? item))
            {
                item.Relations.ToList().ForEach(relation => open.Push(relation.Item));
            }
        }
        return found;
    }

    public static int[] Numbers(XElement table, string element, string number) => [.. table.Descendants(element).Select(row => (int)row.Element(number)!)];

    private static XElement Table(string name) => XDocument.Load(Path.Combine(AllContent.Folder, "server", name + ".xml")).Root!;
}

internal sealed class CatalogueItem(XElement element)
{
    public int Id { get; } = (int)element.Element("id")!;

    public string Name { get; } = (string?)element.Element("itn") ?? "";

    public string Text { get; } = (string?)element.Element("d") ?? "";

    public string Picture { get; } = (string?)element.Element("icn") ?? "";

    public int Price { get; } = ((int?)element.Element("ct") ?? 0) + ((int?)element.Element("ct2") ?? 0);

    /// <summary>Its model or picture, a second one, and those of its layers; where species differ, the path says so.</summary>
    public string[] Assets { get; } = [.. element.Elements("an").Concat(element.Elements("g")).Concat(element.Elements("t").Elements("n")).Select(static path => path.Value)];

    public int Uses { get; } = (int?)element.Element("u") ?? 0;

    public int[] Categories { get; } = Catalogue.Numbers(element, "c", "cid");

    /// <summary>What it holds, gives or brings along. The parts of an outfit name that one, too, which doesn't count here.</summary>
    public (string Kind, int Item, int Weight, int Quantity)[] Relations { get; } =
        [.. element.Elements("r").Where(static r => (string)r.Element("t")! != "GroupChild").Select(static r => ((string)r.Element("t")!, (int)r.Element("id")!, (int?)r.Element("wt") ?? 0, (int?)r.Element("q") ?? 0))];

    public bool IsBox => Relations.Any(static relation => relation.Kind == "Prize");

    public override string ToString() => $"{Id}, {Name}";
}
