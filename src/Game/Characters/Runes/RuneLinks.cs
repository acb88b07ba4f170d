using System.Globalization;
using System.Linq;

namespace Brindlemoor.Characters;

/// <summary>
/// Links between characters and their runes. Both store the link: a slot of the character has the rune's ID, and the rune has the
/// character's. A link that only one side has stored does not count, so a rune never counts for two characters.
/// </summary>
public static partial class RuneLinks
{
    public const string RUNESLOT_KEY_TEMPLATE = "RuneSlot_";

    private const int NONE = -1;

    private static int pSlotCount => DataManager.pInstance._MaxRuneSlots;

    /// <summary>Returns the rune in a slot, or null. If several slots have the same rune because a request was lost, only the first one counts.</summary>
    public static UserItemData? GetRune(UserItemData character, int slot) =>
        FindLinkedEntry(character, KeyOf(slot)) is { } rune
        && RefersTo(rune, DataManager.RUNE_EQUIPPED_CHARACTER, character)
        && FindSlot(other => RefersTo(character, KeyOf(other), rune)) == slot ? rune : null;

    /// <summary>Returns the runes of a character in the order of their slots.</summary>
    public static List<UserItemData> GetRunes(UserItemData character) =>
        [.. Enumerable.Range(0, pSlotCount).Select(slot => GetRune(character, slot)).OfType<UserItemData>()];

    /// <summary>Returns the first slot without a rune, or -1.</summary>
    public static int GetFreeSlot(UserItemData character) => FindSlot(slot => GetRune(character, slot) is null);

    /// <summary>Returns the slot of a rune, or -1.</summary>
    public static int GetSlot(UserItemData character, UserItemData rune) => FindSlot(slot => GetRune(character, slot) == rune);

    /// <summary>Returns the character that has a rune, or null.</summary>
    public static UserItemData? GetCharacter(UserItemData rune) =>
        FindLinkedEntry(rune, DataManager.RUNE_EQUIPPED_CHARACTER) is { } character && GetSlot(character, rune) != NONE ? character : null;

    public static void Link(UserItemData character, int slot, UserItemData rune) => Write(
        new Side(character, KeyOf(slot), Text(rune.UserInventoryID)),
        new Side(rune, DataManager.RUNE_EQUIPPED_CHARACTER, Text(character.UserInventoryID)));

    public static void Unlink(UserItemData character, int slot, UserItemData rune) =>
        Write(new Side(character, KeyOf(slot), ""), new Side(rune, DataManager.RUNE_EQUIPPED_CHARACTER, ""));

    /// <summary>Removes the links of characters and runes that are no longer in the inventory.</summary>
    public static void Release(IEnumerable<UserItemData> gone)
    {
        foreach (UserItemData entry in gone)
        {
            for (int slot = 0; slot < pSlotCount; slot++)
            {
                if (GetRune(entry, slot) is { } rune)
                {
                    Write(new Side(rune, DataManager.RUNE_EQUIPPED_CHARACTER, ""));
                }
            }
            if (FindLinkedEntry(entry, DataManager.RUNE_EQUIPPED_CHARACTER) is { } character
                && FindSlot(slot => RefersTo(character, KeyOf(slot), entry)) is >= 0 and var occupiedSlot)
            {
                Write(new Side(character, KeyOf(occupiedSlot), ""));
            }
        }
    }

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    private static string KeyOf(int slot) => RUNESLOT_KEY_TEMPLATE + Text(slot);

    private static int FindSlot(Func<int, bool> isWanted) => Enumerable.Range(0, pSlotCount).Where(isWanted).FirstOrDefault(NONE);

    private static bool RefersTo(UserItemData entry, string key, UserItemData other) =>
        DataManager.GetPairDataIntAttribute(entry.UserItemAttributes, key, 0) == other.UserInventoryID;

    /// <summary>Returns the inventory entry whose ID is stored in an attribute, or null.</summary>
    private static UserItemData? FindLinkedEntry(UserItemData entry, string key) =>
        DataManager.GetPairDataIntAttribute(entry.UserItemAttributes, key, 0) is > 0 and var id
            ? CommonInventoryData.pInstance.FindItemByUserInventoryID(id)
            : null;
}
