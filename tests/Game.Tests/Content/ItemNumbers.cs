/*
 * Collects item IDs by reflection, so that new data classes are covered without being listed here.
 * FindIds takes an asset, or all components below a scene root, and FindIdsInFields walks their
 * public fields, descending through IsRecord into nested records.
 */
using System.Globalization;
using System.Reflection;
using System.Text.RegularExpressions;
using Brindlemoor.Battles;
using Brindlemoor.Events;

namespace Game.Tests.Content;

/// <summary>Finds the item IDs in design data: the values of fields whose names end like "ItemId", and the IDs of power-ups and chests.</summary>
internal static partial class ItemNumbers
{
    private static readonly Type[] TypesWithItemId = [typeof(PowerUp), typeof(DailyRewardLootBoxDetails), typeof(RewardLootBoxDetails)];

    public static IEnumerable<int> FindIds(EngineObject asset) =>
        asset is SceneObject root ? root.GetAllBelow<Component>(includeInactive: true).SelectMany(FindIdsInFields) : FindIdsInFields(asset);

    /// <summary>
    /// A field that counts as an item field has its values converted to numbers; otherwise only
    /// records among its values are searched, recursively. A string is one value, not a sequence of
    /// characters. Null elements convert to 0 and drop out with the other numbers that aren't
    /// positive.
    /// </summary>
    private static IEnumerable<int> FindIdsInFields(object owner) =>
        from field in owner.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public)
        where AllContent.GameTypes.Contains(field.DeclaringType!.Assembly)
        let value = field.GetValue(owner)
        where !EngineObject.IsNullOrDestroyed(value)
        let isItem = ItemFieldName().IsMatch(field.Name) || (field.Name == "_Id" && TypesWithItemId.Any(type => type.IsInstanceOfType(owner)))
        from element in value is IEnumerable collection and not string ? collection.Cast<object?>() : [value]
        from number in isItem ? [Convert.ToInt32(element, CultureInfo.InvariantCulture)] : IsRecord(element) ? FindIdsInFields(element) : []
        where number > 0
        select number;

    /// <summary>Whether a value is a record whose fields are filled by content.</summary>
    public static bool IsRecord(object? value) => !EngineObject.IsNullOrDestroyed(value)
        && value is not (EngineObject or Delegate)
        && value.GetType() is { IsClass: true } type
        && AllContent.GameTypes.Contains(type.Assembly);

    /// <summary>
    /// Ignoring case lets "_ItemID" and "_DropIds" match, while "_ItemIdText" fails at the end
    /// anchor.
    /// </summary>
    [GeneratedRegex("(Item|Drop|Bundle)Ids?$", RegexOptions.IgnoreCase)]
    private static partial Regex ItemFieldName();
}
