/*
 * Adds two console commands when the component starts: one changes the shared inventory, the other
 * switches the display of item ids. The inventory command takes the first pattern that fits its
 * list of arguments, so a line that starts with no known word is read as an item id, or a range of
 * ids, to add. Numbers are read with a fallback value for text that can't be read.
 */
namespace Veltrix.Items;

/// <summary>Provides the console commands that change the inventory and show item ids.</summary>
public class InventoryConsole : Component
{
    protected override void OnStarted()
    {
        VlxConsole.AddCommand(new Inventory());
        VlxConsole.AddCommand(new ItemID());
    }

    public class Inventory() : VlxConsole.Command("Inventory")
    {
        private const string FAILED = "- inventory failed.";
        private const string QUANTITY = "quantity";

        public override string Help() => "Inventory <clear | save | objectid | remove objectid>";

        public override void Execute(List<string> args)
        {
            if (args is [])
            {
                WriteLine(FAILED);
                return;
            }
            // The word "parent" and its beginnings have no effect.
            if ("parent".StartsWith(args[0], StringComparison.OrdinalIgnoreCase))
            {
                return;
            }
            // Checked before the instance is fetched, so that no case below works on an inventory
            // that isn't ready.
            if (!CommonInventoryData.pIsReady)
            {
                WriteLine(FAILED);
                return;
            }
            CommonInventoryData inventory = CommonInventoryData.pInstance;
            switch (args)
            {
                case ["clear", ..]:
                    inventory.Clear();
                    WriteLine("- inventory cleared.");
                    break;
                case ["save", ..]:
                    inventory.Save((success, _, _) => WriteLine("CommonInventory Save " + (success ? "successful" : "failed")));
                    break;
                // Does nothing without an id. If this case were missing, the word would reach
                // AddAll, be read as 0 and print the failure message.
                case ["remove"]:
                    break;
                case ["remove", var item, ..]:
                    int id = StringUtil.Parse(item, 0);
                    WriteLine($"--- Item = {id} removed quantity = {inventory.RemoveItem(id, updateServer: false)}");
                    break;
                // "7 quantity3" adds three of item 7. The number must follow the lower-case word
                // directly. This has to come before the default case, which would take the second
                // argument as the last id of a range.
                case [var item, var amount, ..] when amount.StartsWith(QUANTITY, StringComparison.Ordinal):
                    Add(inventory, StringUtil.Parse(item, 0), StringUtil.Parse(amount[QUANTITY.Length..], 0));
                    break;
                default:
                    AddAll(inventory, args);
                    break;
            }
        }

        private void AddAll(CommonInventoryData inventory, List<string> args)
        {
            int first = StringUtil.Parse(args[0], 0);
            // "5 8" adds one each of items 5, 6, 7 and 8; "5" alone adds only item 5.
            int last = args.Count > 1 ? StringUtil.Parse(args[1], 1) : first;
            if (first <= 0)
            {
                WriteLine(FAILED);
                return;
            }
            WriteLine($"--- Added item = {first} thru = {last}");
            for (int id = first; id <= last; id++)
            {
                Add(inventory, id, 1);
            }
        }

        private void Add(CommonInventoryData inventory, int itemID, int quantity) =>
            inventory.AddItemAt(
                itemID, 0, callback: (entry, _) => WriteLine($"Item [{entry.Item.ItemName}] added quantity = {entry.Quantity}"), quantity: quantity);
    }

    public class ItemID() : VlxConsole.Command("ItemID")
    {
        public override string Help() => "ItemID < 0 | 1 >  Show/Hide Item Ids on the menu.";

        public override void Execute(List<string> args)
        {
            // A number other than 0 shows the ids; no argument, or one that can't be read, hides
            // them.
            CommonInventoryData.pShowItemID = args.Count > 0 && StringUtil.Parse(args[0], 0) != 0;
            WriteLine("--- Show ItemID = " + CommonInventoryData.pShowItemID);
        }
    }
}
