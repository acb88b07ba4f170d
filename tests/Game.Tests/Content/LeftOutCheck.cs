/*
 * Compares the nullable annotations of public fields with what the content has filled in.
 * FindMissingFields starts at an asset or component and follows filled fields into their records,
 * with ItemNumbers deciding what a record is.
 */
using System.Reflection;

namespace Game.Tests.Content;

/// <summary>Checks that every template, and each record in it, fills the fields that are not nullable, since the code relies on them.</summary>
public sealed class LeftOutCheck : IContentCheck
{
    private readonly NullabilityInfoContext nullability = new();

    public IEnumerable<string> Check(EngineObject asset) =>
        from owner in asset is SceneObject root ? root.GetAllBelow<Component>(includeInactive: true) : (EngineObject[])[asset]
        from field in FindMissingFields(owner)
        select $"{owner} leaves out {field.DeclaringType!.Name}.{field.Name}: fill it, or mark the field with a question mark if it may be missing.";

    /// <summary>
    /// An empty field is reported only if its type is annotated as not null; a filled one is
    /// searched for records instead. Value types can't be null and are skipped, as are fields
    /// marked with RunTimeAttribute. Null elements of a collection are passed over.
    /// </summary>
    private IEnumerable<FieldInfo> FindMissingFields(object owner) =>
        from field in owner.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public)
        where !field.FieldType.IsValueType && !field.IsDefined(typeof(RunTimeAttribute))
        let value = field.GetValue(owner)
        from missingField in EngineObject.IsNullOrDestroyed(value)
            ? nullability.Create(field).ReadState == NullabilityState.NotNull ? [field] : []
            : (value is IEnumerable collection ? collection.Cast<object?>() : [value])
                .Where(ItemNumbers.IsRecord)
                .SelectMany(record => FindMissingFields(record!))
        select missingField;
}
