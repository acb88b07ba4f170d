using System.Reflection;

namespace Game.Tests.Content;

/// <summary>Code trusts the fields that are not marked with a question mark, so every template and each record in it must fill them.</summary>
public sealed class LeftOutCheck : IContentCheck
{
    private readonly NullabilityInfoContext marks = new();

    public IEnumerable<string> Check(EngineObject made) =>
        from owner in made is SceneObject root ? root.GetAllBelow<Component>(includeInactive: true) : (EngineObject[])[made]
        from field in FindLeftOut(owner)
        select $"{owner} leaves out {field.DeclaringType!.Name}.{field.Name}: fill it, or mark the field with a question mark if it may be missing.";

    private IEnumerable<FieldInfo> FindLeftOut(object owner) =>
        from field in owner.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public)
        where !field.FieldType.IsValueType && !field.IsDefined(typeof(RunTimeAttribute))
        let value = field.GetValue(owner)
        from found in EngineObject.IsGone(value)
            ? marks.Create(field).ReadState == NullabilityState.NotNull ? [field] : []
            : (value is IEnumerable several ? several.Cast<object?>() : [value]).Where(ItemNumbers.IsRecord).SelectMany(record => FindLeftOut(record!))
        select found;
}
