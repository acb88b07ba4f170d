/*
 * Checks what ItemData works out from its own fields, without any request: prices and sales at a
 * given time, typed attribute values, prizes and texture names. The tests build items in memory
 * and compare the getters' results with fixed values. Where a time is needed, they pass in the
 * same fixed date, so the results don't depend on the clock.
 */
using System.Globalization;
using Veltrix.Store;

namespace Framework.Tests.Items;

public sealed class ItemDataTests
{
    private static readonly DateTime Now = new(2021, 6, 15);

    /// <summary>
    /// Modifiers are applied one after the other, not added up: 150 × 0.8 × 0.75 = 90, while a sum
    /// of 45% would give 82.5. 25 less 10% is 22.5, which becomes 23. A negative modifier leaves
    /// the price at 100 but still counts as a current sale.
    /// </summary>
    [Theory]
    [InlineData(25, 23, 0.1f)]
    [InlineData(150, 90, 0.2f, 0.25f)]
    [InlineData(150, 150)]
    [InlineData(100, 100, -0.5f)]
    [InlineData(100, 0, 1f)]
    public void Current_sales_lower_the_price_together(int cost, int price, params float[] sales)
    {
        var item = new ItemData { Cost = cost };
        item.AddSale(new ItemsInStoreDataSale { PriceChangeId = -1, Modifier = 0.5f, StartDate = Now.AddDays(1) });
        for (int i = 0; i < sales.Length; i++)
        {
            // Starting and ending at this very moment is enough for a sale to be current, so both
            // limits are inclusive.
            item.AddSale(new ItemsInStoreDataSale { PriceChangeId = i, Modifier = sales[i], StartDate = Now, EndDate = Now });
            // A second sale with the same PriceChangeId must have no effect; otherwise its 90%
            // would bring the first case down to about 2.
            item.AddSale(new ItemsInStoreDataSale { PriceChangeId = i, Modifier = 0.9f });
        }
        Assert.Equal(price, item.GetFinalCost(Now));
        Assert.Equal(sales.Length > 0, item.GetCurrentSale(Now) is not null);
    }

    [Fact]
    public void A_sale_ends_when_the_item_is_no_longer_available()
    {
        var item = new ItemData { CashCost = 10, Availability = [new() { EndDate = Now }, new() { StartDate = Now, EndDate = Now.AddDays(2) }] };
        item.AddSale(new ItemsInStoreDataSale { Modifier = 0.5f, EndDate = Now.AddDays(3), Icon = "half" });
        Assert.Equal((5, ItemPurchaseType.CashCurrency), (item.GetFinalCost(Now), item.GetPurchaseType()));
        // The sale itself would run until day 3, but the later of the two availability windows
        // closes on day 2, so that date is reported.
        Assert.Equal((Now.AddDays(2), "half"), (item.GetCurrentSale(Now)!.mEndDate, item.GetCurrentSale(Now)!.mIcon));
    }

    [Fact]
    public void Attributes_are_parsed_in_English_format_in_any_culture()
    {
        CultureInfo previousCulture = CultureInfo.CurrentCulture;
        // German uses a decimal comma and puts the day before the month, so parsing by the current
        // culture would misread 0.5 and 4/3/2021.
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("de-DE");
        try
        {
            var item = new ItemData
            {
                Attribute =
                [
                    new() { Key = "Speed", Value = "0.5" },
                    new() { Key = "New", Value = "yes" },
                    new() { Key = "New", Value = "T" },
                    new() { Key = "Since", Value = "4/3/2021" },
                ],
            };
            // Keys are case-sensitive: "speed" isn't found, so the default 8 comes back.
            Assert.Equal(
                (0.5f, true, new DateTime(2021, 4, 3), 8),
                (item.GetAttribute("Speed", 0f), item.GetAttribute("New", false), item.GetAttribute("Since", Now), item.GetAttribute("speed", 8)));
            // A value that exists but doesn't fit the requested type throws instead of giving the
            // default.
            Assert.Throws<FormatException>(() => item.GetAttribute("New", 1));
        }
        finally
        {
            CultureInfo.CurrentCulture = previousCulture;
        }
    }

    [Fact]
    public void Prizes_are_sorted_by_rarity()
    {
        var box = new ItemData
        {
            Relationship =
            [
                new() { Type = "Prize", ItemId = 1, Weight = 9 },
                new() { Type = "Bundle", ItemId = 2, Quantity = 3 },
                new() { Type = "Prize", ItemId = 3, Weight = 2 },
            ],
        };
        Assert.Equal([1, 3], box.GetPrizes());
        // A lower weight means a rarer prize, so item 3 with weight 2 comes before item 1 with
        // weight 9.
        Assert.Equal([3, 1], box.GetPrizesSorted());
        Assert.Equal((3, 3), (box.GetRarestPrize(), box.GetRelationshipItemQuantity(2)));
        Assert.Equal((null, -1), (new ItemData().GetPrizes(), new ItemData().GetRarestPrize()));
    }

    [Theory]
    [InlineData("a/b/c", "b/c")]
    [InlineData("a/b", "")]
    [InlineData("a/b/c/d", "")]
    public void A_texture_name_is_returned_without_its_data_folder(string name, string expected) =>
        Assert.Equal(expected, new ItemData { Texture = [new() { TextureTypeName = "Style", TextureName = name }] }.GetTextureNameNoPath("Style"));
}
