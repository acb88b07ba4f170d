using System.Globalization;
using System.Linq;

namespace Brindlemoor.Characters;

/// <summary>
/// Who carries which rune. It stands at both: a slot of the character names the rune, and the rune names the character. A link
/// of which one side is missing is none, so a rune never serves two characters.
/// </summary>
public static partial class RuneLinks
{
    public const string RUNESLOT_KEY_TEMPLATE = "RuneSlot_";

    private const int NONE = -1;

    private static int pSlotCount => DataManager.pInstance._MaxRuneSlots;

    /// <summary>A rune that several slots name, since a call was lost, is in the first of them.</summary>
    public static UserItemData? GetRune(UserItemData character, int slot) =>
        Find(character, KeyOf(slot)) is { } rune
        && Names(rune, DataManager.RUNE_EQUIPPED_CHARACTER, character)
        && FindSlot(other => Names(character, KeyOf(other), rune)) == slot ? rune : null;

    /// <summary>The runes that a character carries, in the order of their slots.</summary>
    public static List<UserItemData> GetRunes(UserItemData character) => [.. Enumerable.Range(0, pSlotCount).Select(slot => GetRune(character, slot)).OfType<UserItemData>()];

    /// <summary>The first slot without a rune, or -1.</summary>
    public static int GetFreeSlot(UserItemData character) => FindSlot(slot => GetRune(character, slot) is null);

    /// <summary>The slot that holds a rune, or -1.</summary>
    public static int GetSlot(UserItemData character, UserItemData rune) => FindSlot(slot => GetRune(character, slot) == rune);

    /// <summary>Who carries a rune; none for a free one.</summary>
    public static UserItemData? GetCharacter(UserItemData rune) =>
        Find(rune, DataManager.RUNE_EQUIPPED_CHARACTER) is { } character && GetSlot(character, rune) != NONE ? character : null;

    public static void Link(UserItemData character, int slot, UserItemData rune) => Write(
        new Side(character, KeyOf(slot), Text(rune.UserInventoryID)),
        new Side(rune, DataManager.RUNE_EQUIPPED_CHARACTER, Text(character.UserInventoryID)));

    public static void Unlink(UserItemData character, int slot, UserItemData rune) =>
        Write(new Side(character, KeyOf(slot), ""), new Side(rune, DataManager.RUNE_EQUIPPED_CHARACTER, ""));

    /// <summary>Frees what was linked to characters and runes that have left the inventory.</summary>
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
            if (Find(entry, DataManager.RUNE_EQUIPPED_CHARACTER) is { } character && FindSlot(slot => Names(character, KeyOf(slot), entry)) is >= 0 and var held)
            {
                Write(new Side(character, KeyOf(held), ""));
            }
        }
    }

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    private static string KeyOf(int slot) => RUNESLOT_KEY_TEMPLATE + Text(slot);

    private static int FindSlot(Func<int, bool> isWanted) => Enumerable.Range(0, pSlotCount).Where(isWanted).FirstOrDefault(NONE);

    private static bool Names(UserItemData entry, string key, UserItemData other) =>
        DataManager.GetPairDataIntAttribute(entry.UserItemAttributes, key, 0) == other.UserInventoryID;

    /// <summary>The held entry that an attribute names.</summary>
    private static UserItemData? Find(UserItemData entry, string key) =>
        DataManager.GetPairDataIntAttribute(entry.UserItemAttributes, key, 0) is > 0 and var id ? CommonInventoryData.pInstance.FindItemByUserInventoryID(id) : null;
}
