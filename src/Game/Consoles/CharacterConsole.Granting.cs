/*
 * Turns the word after the console's add command into a list of gifts and hands them to Gift.Give,
 * together with one callback that prepares new leaders and one that reports the outcome. The
 * loading gear appears just before the giving starts and is removed in ReportResult, so the giving
 * has to end there for the player to go on.
 */
using System.Linq;
using Brindlemoor.Creatures;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Consoles;

public partial class CharacterConsole
{
    private sealed partial class CharacterCommand
    {
        private const string FAILED = Gift.FAILED;

        /// <summary>
        /// Gives the player the character with this item id, or for "all" every character that isn't a leader, with the inventory
        /// slots for them.
        /// </summary>
        private void Add(string word)
        {
            if (!CommonInventoryData.pIsReady || CharacterInventoryManager.pInstance == null)
            {
                WriteLine(FAILED);
                return;
            }
            Gift[] gifts;
            if (word.Equals("all", StringComparison.OrdinalIgnoreCase))
            {
                // Leaders are still among these rows and count for the slots below. With 10 rows,
                // 2 of them leaders, the player gets 8 characters and 11 slots.
                CharacterStatsImportData[] rows = Array.FindAll(DataManager.GetRows(DataManager.pInstance._CharacterStatData), static row => row._ItemID > 0);
                gifts =
                [
                    .. rows.Where(static row => !row._IsLeader).Select(static row => new Gift(row._ItemID, 1)),
                    new Gift(CharacterInventoryManager.pInstance._InventorySlotItemID, rows.Length + 1),
                ];
            }
            else
            {
                // The fallback of -1 fails the same test as zero and negative ids.
                int id = StringUtil.Parse(word, -1);
                if (id < 1 || DataManager.pInstance.GetCharacterStats(id) is null)
                {
                    WriteLine("Invalid character id " + word);
                    return;
                }
                gifts = [new Gift(id, 1)];
            }
            // Shown only after all checks, because the early returns don't remove it.
            UICursorManager.ShowExclusiveLoadingGear(true);
            Give(CommonInventoryData.pInstance, gifts);
        }

        private void Give(CommonInventoryData inventory, Gift[] gifts) =>
            Gift.Give(inventory, gifts, CreateWumbleData, isDone => ReportResult(isDone ? "Character(s) Added" : FAILED));

        /// <summary>Gives a new leader the record with name and clothes that a creature needs.</summary>
        private static void CreateWumbleData(UserItemData creature)
        {
            if (!creature.Item.HasCategory(ItemCategory.WUMBLE_LEADER))
            {
                return;
            }
            int species = creature.Item.ItemID;
            // Linked to this one creature by its inventory id, while _Id holds the item id that
            // creatures of a kind share. Item 7 is named "TestPet7".
            var wumble = new WumbleData
            {
                _Id = species,
                _InventoryID = creature.UserInventoryID,
                _Name = "TestPet" + species,
                _EquippedItems = CustomizationManager.GetDefaultEquipment(),
            };
            ItemManager.UpdateItemPairData(
                creature,
                new Dictionary<string, string>
                {
                    [DataManager.DROP_TIME] = ServerTime.pCurrentTime.ToString(Utilities.pEnglish),
                    [DataManager.WUMBLE_DATA] = wumble.ToJson(),
                },
                syncWithServer: true);
            // The record is kept in two places, with the item and in the player's list, and both
            // are synced with the server.
            PlayerWumbles wumbles = PlayerWumbles.GetPlayerWumbles();
            wumbles.AddWumble(wumble);
            wumbles.SavePlayerWumbles(syncServer: true);
        }

        private void ReportResult(string message)
        {
            UICursorManager.ShowExclusiveLoadingGear(false);
            WriteLine(message);
        }
    }
}
