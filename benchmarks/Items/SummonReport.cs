using System.Globalization;
using System.Text;
using System.Xml.Serialization;
using Backend;
using Backend.Services;
using Backend.State;
using Benchmarks.Services;
using Brindlemoor.Characters;
using Brindlemoor.Items;
using Veltrix.Items;
using Veltrix.Util;

namespace Benchmarks.Items;

/// <summary>Has the services break many seals of each kind, and compares who came with what the player is told.</summary>
internal static class SummonReport
{
    private const int Seals = 100_000;
    private const int SealsACall = 1000;

    /// <summary>So many standard deviations from the told chance are no accident any more.</summary>
    private const double MostDeviations = 5;

    private static readonly RarityType[] Rarities = [RarityType.COMMON, RarityType.RARE, RarityType.EPIC, RarityType.LEGENDARY];

    /// <summary>Prints the table; false when the seals don't keep what they promise.</summary>
    public static bool Write()
    {
        string folder = Directory.CreateTempSubdirectory("quillhaven-seals-").FullName;
        bool isHonest = true;
        using (BackendHost backend = BackendHost.Start(new BackendOptions { ContentFolder = AllContent.Folder, UserFolder = folder, ContentTypes = AllContent.GameTypes }))
        {
            Dictionary<int, ItemData> items = ReadItems().ToDictionary(static item => item.ItemID);
            Console.WriteLine($"| {Seals:N0} of each, told and drawn |" + string.Concat(Rarities.Select(static rarity => $" {rarity} |")));
            Console.WriteLine("| --- |" + string.Concat(Enumerable.Repeat(" ---: |", Rarities.Length)));
            foreach (ItemData seal in items.Values.Where(ItemCategory.IsSummonToken))
            {
                isHonest &= Write(seal, items, Break(backend, seal.ItemID));
            }
        }
        Directory.Delete(folder, recursive: true);
        Console.WriteLine(isHonest ? "All seals keep what they promise." : "A SEAL DOES NOT KEEP WHAT IT PROMISES.");
        return isHonest;
    }

    private static bool Write(ItemData seal, Dictionary<int, ItemData> items, Dictionary<int, int> drawn)
    {
        ItemDataRelationship[] groups = [.. seal.Relationship!.Where(static prize => prize.Type == ItemRelationshipType.PRIZE)];
        double weights = groups.Sum(static group => group.Weight);
        bool isHonest = drawn.Values.Sum() == Seals;
        var line = new StringBuilder($"| {seal.ItemName} |");
        foreach (RarityType rarity in Rarities)
        {
            ItemDataRelationship[] named = [.. groups.Where(group => items[group.ItemId].ItemName.Contains($"{rarity}", StringComparison.OrdinalIgnoreCase))];
            double told = named.Sum(static group => group.Weight) / weights;
            double found = named.SelectMany(group => items[group.ItemId].GetPrizes()!).Distinct().Sum(drawn.GetValueOrDefault) / (double)Seals;
            isHonest &= Math.Abs(found - told) <= MostDeviations * Math.Sqrt(told * (1 - told) / Seals);
            line.Append(CultureInfo.InvariantCulture, $" {told:0.##%}, {found:0.00%} |");
        }
        Console.WriteLine(line);
        return isHonest;
    }

    /// <summary>Who came, and how often.</summary>
    private static Dictionary<int, int> Break(BackendHost backend, int seal)
    {
        Dictionary<int, int> drawn = [];
        string request = Utilities.ProcessSendObject(new RedeemRequest { ItemID = [.. Enumerable.Repeat(seal, SealsACall)], RedeemItemFetchCount = 1 });
        for (int broken = 0; broken < Seals; broken += SealsACall)
        {
            // Each player has room for few friends only.
            var player = Guid.NewGuid();
            Ledger.Grant(backend.State, player, 0, 0, [new ItemAmount(seal, SealsACall)]);
            using var caller = new SignedCaller(backend, player);
            var answer = (CommonInventoryResponse)new XmlSerializer(typeof(CommonInventoryResponse)).Deserialize(new MemoryStream(caller.Call(ServiceFamily.ContentV2, "RedeemItems", ("request", request))))!;
            foreach (PrizeItemResponse prize in answer.PrizeItems)
            {
                drawn[prize.PrizeItemID] = drawn.GetValueOrDefault(prize.PrizeItemID) + 1;
            }
        }
        return drawn;
    }

    private static ItemData[] ReadItems()
    {
        using FileStream table = File.OpenRead(Path.Combine(AllContent.Folder, "server", "Items.xml"));
        return ((ArrayOfItemData)new XmlSerializer(typeof(ArrayOfItemData)).Deserialize(table)!).Items;
    }
}
