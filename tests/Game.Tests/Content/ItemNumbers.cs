using System.Globalization;
using System.Reflection;
using System.Text.RegularExpressions;
using Brindlemoor.Battles;
using Brindlemoor.Events;

namespace Game.Tests.Content;

/// <summary>Finds the items that design data names: whatever a field holds whose name ends like "ItemId", and the ids of power-ups and chests.</summary>
internal static partial class ItemNumbers
{
    private static readonly Type[] NamedByTheirId = [typeof(PowerUp), typeof(DailyRewardLootBoxDetails), typeof(RewardLootBoxDetails)];

    public static IEnumerable<int> In(EngineObject made) =>
        made is SceneObject root ? root.GetAllBelow<Component>(includeInactive: true).SelectMany(InFields) : InFields(made);

    private static IEnumerable<int> InFields(object owner) =>
        from field in owner.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public)
        where AllContent.GameTypes.Contains(field.DeclaringType!.Assembly)
        let value = field.GetValue(owner)
        where !EngineObject.IsGone(value)
        let isItem = ItemField().IsMatch(field.Name) || (field.Name == "_Id" && NamedByTheirId.Any(type => type.IsInstanceOfType(owner)))
        from single in value is IEnumerable several and not string ? several.Cast<object?>() : [value]
        from number in isItem ? [Convert.ToInt32(single, CultureInfo.InvariantCulture)] : IsRecord(single) ? InFields(single) : []
        where number > 0
        select number;

    /// <summary>Whether a value is made of fields that content fills, as the owner of the value is.</summary>
    public static bool IsRecord(object? value) => !EngineObject.IsGone(value) && value is not (EngineObject or Delegate) && value.GetType() is { IsClass: true } type && AllContent.GameTypes.Contains(type.Assembly);

    [GeneratedRegex("(Item|Drop|Bundle)Ids?$", RegexOptions.IgnoreCase)]
    private static partial Regex ItemField();
}
