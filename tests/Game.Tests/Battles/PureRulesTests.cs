using System.Reflection;
using System.Runtime.CompilerServices;
using Brindlemoor.Battles.Rules;

namespace Game.Tests.Battles;

/// <summary>The rules play in the window, in tests and in simulations alike: they know of no scene.</summary>
public sealed class PureRulesTests
{
    private const BindingFlags All = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    [Fact]
    public void The_rules_name_nothing_of_the_engine()
    {
        string[] faults =
        [
            .. from type in typeof(Battle).Assembly.GetTypes()
               where type.Namespace == typeof(Battle).Namespace && !type.IsDefined(typeof(CompilerGeneratedAttribute))
               from member in type.GetMembers(All)
               from named in Named(member).Append(type.BaseType).OfType<Type>().SelectMany(Parts)
               where named.Namespace?.Split('.')[0] == nameof(Engine) || typeof(EngineObject).IsAssignableFrom(named)
               select $"{type.Name}.{member.Name} names {named.Name}",
        ];
        Assert.Empty(faults);
    }

    private static IEnumerable<Type?> Named(MemberInfo member) => member switch
    {
        FieldInfo field => [field.FieldType],
        ConstructorInfo constructor => constructor.GetParameters().Select(parameter => parameter.ParameterType),
        MethodInfo method => method.GetParameters().Select(parameter => parameter.ParameterType).Append(method.ReturnType),
        _ => [],
    };

    private static IEnumerable<Type> Parts(Type type) =>
        type.GetGenericArguments().SelectMany(Parts).Append(type.GetElementType() ?? type);
}
