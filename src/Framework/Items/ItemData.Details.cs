/*
 * Reads an item's expiry from its attributes and writes its definition to the log as text. The
 * expiry is stored as one attribute that holds a date and a whole number, separated by a comma.
 * The dump collects its lines in one StringBuilder, which the local functions share, and logs them
 * in a single call at the end.
 */
using System.Globalization;
using System.Text;

namespace Veltrix.Items;

public partial class ItemData
{
    private const string EXPIRE_DATE = "ExpireDate";
    private const string NO_EXPIRY = "1/1/3000,0";

    /// <summary>Returns when the item expires, or null if it doesn't.</summary>
    public ExpireData? GetExpireData()
    {
        // Without this check, an item that lacks the attribute would get the fallback text, and so
        // a date in the year 3000 instead of null.
        if (!HasAttribute(EXPIRE_DATE))
        {
            return null;
        }
        // "1/1/3000,0" gives 1 January 3000 and frequency 0. Text without a comma yields one part
        // and throws below; parts after the second are ignored.
        string[] parts = GetAttribute(EXPIRE_DATE, NO_EXPIRY).Split(',');
        return parts.Length < 2
            ? throw new FormatException($"The attribute {EXPIRE_DATE} of item {ItemID} has no frequency.")
            : new ExpireData { mExpireDate = DateTime.Parse(parts[0], Utilities.pEnglish), mFrequency = int.Parse(parts[1], CultureInfo.InvariantCulture) };
    }

    /// <summary>Writes the whole definition to the log.</summary>
    public void DumpData()
    {
        var text = new StringBuilder("\nGET_ITEM RECEIVED:\n");
        AppendLine("ItemName", ItemName);
        AppendLine("AssetName", AssetName);
        AppendLine("IconName", IconName);
        if (Rollover is null)
        {
            text.AppendLine("NULL Rollover");
        }
        else
        {
            AppendLine("Rollover.DialogName", Rollover.DialogName);
            AppendLine("Rollover.Bundle", Rollover.Bundle);
        }
        AppendOptional("Description", Description);
        AppendOptional("Geometry2", Geometry2);
        AppendEntries("Texture", Texture, texture => $"{texture.TextureName}, {texture.TextureTypeName}, {texture.OffsetX}, {texture.OffsetY}");
        AppendEntries("Category", Category, category => $"{category.CategoryId}, {category.CategoryName}, {category.IconName}");
        AppendEntries("Relationship", Relationship, related => $"{related.Type}, {related.ItemId}");
        if (RankId is not null)
        {
            AppendLine("RankId", RankId);
        }
        AppendLine("Locked", Locked);
        AppendLine("Cost", Cost);
        AppendLine("Uses", Uses);
        AppendLine("InventoryMax", InventoryMax);
        AppendLine("CreativePoints", CreativePoints);
        VlxDebug.LogError(text.ToString());

        // The invariant culture keeps numbers the same on every device. A null value leaves
        // nothing after the colon.
        void AppendLine(string label, object? value) => text.AppendLine(CultureInfo.InvariantCulture, $"{label} : {value}");

        void AppendOptional(string label, string? value)
        {
            if (string.IsNullOrEmpty(value))
            {
                text.AppendLine("NULL " + label);
            }
            else
            {
                AppendLine(label, value);
            }
        }

        // The entries are described as FormattableString, not string, so that the culture is still
        // open when Invariant formats them; otherwise an offset of 0.5 could appear as "0,5".
        void AppendEntries<T>(string label, T[]? entries, Func<T, FormattableString> describe)
        {
            // Null and empty differ in the log: an empty array gives a count of 0.
            if (entries is null)
            {
                text.AppendLine("No " + label + " in Item");
                return;
            }
            AppendLine(label + " Count", entries.Length);
            foreach (T entry in entries)
            {
                AppendLine(label, FormattableString.Invariant(describe(entry)));
            }
        }
    }

    /// <summary>When an item expires, and how often.</summary>
    public class ExpireData
    {
        public int mFrequency;
        public DateTime mExpireDate;
    }
}
