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

/// <summary>Lets the services break many seals of each kind, and compares the heroes that came with the chances that the player is shown.</summary>
internal static class SummonReport
{
    private const int Seals = 100_000;
    private const int SealsPerCall = 1000;

    /// <summary>Standard deviations from the shown chance above which a difference can't be a coincidence.</summary>
    private const double MaxDeviations = 5;

    private static readonly RarityType[] Rarities = [RarityType.COMMON, RarityType.RARE, RarityType.EPIC, RarityType.LEGENDARY];

    /// <summary>Prints the table; returns false if the results don't match the chances that the player is shown.</summary>
    public static bool Write()
    {
        string folder = Directory.CreateTempSubdirectory("quillhaven-seals-").FullName;
        bool isHonest = true;
        using (BackendHost backend =
            BackendHost.Start(new BackendOptions { ContentFolder = AllContent.Folder, UserFolder = folder, ContentTypes = AllContent.GameTypes }))
        {
            Dictionary<int, ItemData> items = ReadItems().ToDictionary(static item => item.ItemID);
            Console.WriteLine($"| {Seals:N0} of each, shown and actual chance |" + string.Concat(Rarities.Select(static rarity => $" {rarity} |")));
            Console.WriteLine("| --- |" + string.Concat(Enumerable.Repeat(" ---: |", Rarities.Length)));
            // The player is shown the chances of the seals that the shop sells.
            foreach (ItemData seal in items.Values.Where(static item => ItemCategory.IsSummonToken(item) && !item.IsFree()))
            {
                isHonest &= Write(seal, items, Break(backend, seal.ItemID));
            }
        }
        Directory.Delete(folder, recursive: true);
        Console.WriteLine(isHonest ? "All seals match the chances shown to the player." : "A SEAL DOES NOT MATCH THE CHANCES SHOWN TO THE PLAYER.");
        return isHonest;
    }

    private static bool Write(ItemData seal, Dictionary<int, ItemData> items, Dictionary<int, int> heroCounts)
    {
        ItemDataRelationship[] groups = [.. seal.Relationship!.Where(static prize => prize.Type == ItemRelationshipType.PRIZE)];
        double weights = groups.Sum(static group => group.Weight);
        bool isHonest = heroCounts.Values.Sum() == Seals;
        var line = new StringBuilder($"| {seal.ItemName} |");
        foreach (RarityType rarity in Rarities)
        {
            ItemDataRelationship[] named = [.. groups.Where(group => items[group.ItemId].ItemName.Contains($"{rarity}", StringComparison.OrdinalIgnoreCase))];
            double shownChance = named.Sum(static group => group.Weight) / weights;
            double actualChance = named.SelectMany(group => items[group.ItemId].GetPrizes()!).Distinct().Sum(heroCounts.GetValueOrDefault) / (double)Seals;
            isHonest &= Math.Abs(actualChance - shownChance) <= MaxDeviations * Math.Sqrt(shownChance * (1 - shownChance) / Seals);
            line.Append(CultureInfo.InvariantCulture, $" {shownChance:0.##%}, {actualChance:0.00%} |");
        }
        Console.WriteLine(line);
        return isHonest;
    }

    /// <summary>Breaks many seals of one kind, and returns how often each hero came.</summary>
    private static Dictionary<int, int> Break(BackendHost backend, int seal)
    {
        Dictionary<int, int> heroCounts = [];
        string request = Utilities.ProcessSendObject(new RedeemRequest { ItemID = [.. Enumerable.Repeat(seal, SealsPerCall)], RedeemItemFetchCount = 1 });
        for (int broken = 0; broken < Seals; broken += SealsPerCall)
        {
            // A player has room for few heroes only, so each call is made by a new player.
            var player = Guid.NewGuid();
            Ledger.Grant(backend.State, player, 0, 0, [new ItemAmount(seal, SealsPerCall)]);
            using var caller = new SignedCaller(backend, player);
            byte[] response = caller.Call(ServiceFamily.ContentV2, "RedeemItems", ("request", request));
            var answer = (CommonInventoryResponse)new XmlSerializer(typeof(CommonInventoryResponse)).Deserialize(new MemoryStream(response))!;
            foreach (PrizeItemResponse prize in answer.PrizeItems)
            {
                heroCounts[prize.PrizeItemID] = heroCounts.GetValueOrDefault(prize.PrizeItemID) + 1;
            }
        }
        return heroCounts;
    }

    private static ItemData[] ReadItems()
    {
        using FileStream table = File.OpenRead(Path.Combine(AllContent.Folder, "server", "Items.xml"));
        return ((ArrayOfItemData)new XmlSerializer(typeof(ArrayOfItemData)).Deserialize(table)!).Items;
    }
}
