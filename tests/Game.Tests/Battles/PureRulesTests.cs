using System.Reflection;
using System.Reflection.Emit;
using Brindlemoor.Battles.Rules;

namespace Game.Tests.Battles;

/// <summary>The rules play in the window, in tests and in simulations alike: they know of no scene.</summary>
public sealed class PureRulesTests
{
    private const BindingFlags All = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    private static readonly Dictionary<int, OpCode> Codes = typeof(OpCodes).GetFields().Select(static field => (OpCode)field.GetValue(null)!).ToDictionary(static code => (int)(ushort)code.Value);

    [Fact]
    public void The_rules_name_nothing_of_the_engine_and_ask_nothing_that_exists_once()
    {
        string[] faults =
        [
            .. from type in typeof(Battle).Assembly.GetTypes()
               where type.Namespace == typeof(Battle).Namespace
               from member in type.GetMembers(All)
               from used in Named(member).Append(type.BaseType).Concat(UsedBy(member)).OfType<MemberInfo>()
               where IsOfTheScene(used)
               select $"{type.Name}.{member.Name} uses {used.DeclaringType?.Name}.{used.Name}",
        ];
        Assert.Empty(faults.Distinct());
    }

    private static bool IsOfTheScene(MemberInfo used) =>
        used.Name.EndsWith("pInstance", StringComparison.Ordinal)
        || (used as Type ?? used.DeclaringType!) is var type && Parts(type).Any(static part => part.Namespace?.Split('.')[0] == nameof(Engine) || typeof(EngineObject).IsAssignableFrom(part));

    private static IEnumerable<Type?> Named(MemberInfo member) => member switch
    {
        FieldInfo field => [field.FieldType],
        ConstructorInfo constructor => constructor.GetParameters().Select(static parameter => parameter.ParameterType),
        MethodInfo method => method.GetParameters().Select(static parameter => parameter.ParameterType).Append(method.ReturnType),
        _ => [],
    };

    private static IEnumerable<Type> Parts(Type type) =>
        type.GetGenericArguments().SelectMany(Parts).Append(type.GetElementType() ?? type);

    /// <summary>The types, methods and fields that a method's code names.</summary>
    private static IEnumerable<MemberInfo?> UsedBy(MemberInfo member)
    {
        if (member is not MethodBase method || method.GetMethodBody()?.GetILAsByteArray() is not { } code)
        {
            yield break;
        }
        Type[] ofMethod = method.IsGenericMethod ? method.GetGenericArguments() : [];
        for (int at = 0; at < code.Length;)
        {
            OpCode step = code[at] == 0xFE ? Codes[0xFE00 | code[at + 1]] : Codes[code[at]];
            at += step.Size;
            if (step.OperandType is OperandType.InlineMethod or OperandType.InlineField or OperandType.InlineType or OperandType.InlineTok)
            {
                yield return method.Module.ResolveMember(BitConverter.ToInt32(code, at), method.DeclaringType!.GetGenericArguments(), ofMethod);
            }
            at += step.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + (4 * BitConverter.ToInt32(code, at)),
                _ => 4,
            };
        }
    }
}
