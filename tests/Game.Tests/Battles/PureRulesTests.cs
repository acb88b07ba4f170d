/*
 * Searches the compiled battle rules for anything that ties them to a scene. For the members of
 * each type in the rules' namespace, it collects the types in the signature, the base type and
 * whatever the method body refers to, which ReferencedMembers reads from the IL bytes.
 * DependsOnScene judges each find, and the test lists the offenders by name.
 */
using System.Reflection;
using System.Reflection.Emit;
using Brindlemoor.Battles.Rules;

namespace Game.Tests.Battles;

/// <summary>Checks that the battle rules don't depend on a scene, since they run in the game, in tests and in simulations.</summary>
public sealed class PureRulesTests
{
    /// <summary>
    /// DeclaredOnly leaves out inherited members, which would otherwise be reported again for each
    /// derived type.
    /// </summary>
    private const BindingFlags All = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    /// <summary>
    /// The value is a signed short, so the cast to ushort keeps two-byte codes positive: 0xFE01
    /// stays 65025 instead of becoming -511, and the lookup by raw bytes finds it.
    /// </summary>
    private static readonly Dictionary<int, OpCode> OpCodesByValue = typeof(OpCodes).GetFields()
        .Select(static field => (OpCode)field.GetValue(null)!)
        .ToDictionary(static code => (int)(ushort)code.Value);

    [Fact]
    public void Battle_rules_use_no_engine_types_and_no_singletons()
    {
        string[] faults =
        [
            .. from type in typeof(Battle).Assembly.GetTypes()
               where type.Namespace == typeof(Battle).Namespace
               from member in type.GetMembers(All)
               from used in TypesInSignature(member).Append(type.BaseType).Concat(ReferencedMembers(member)).OfType<MemberInfo>()
               where DependsOnScene(used)
               select $"{type.Name}.{member.Name} uses {used.DeclaringType?.Name}.{used.Name}",
        ];
        Assert.Empty(faults.Distinct());
    }

    private static bool DependsOnScene(MemberInfo used)
    {
        Type type = used as Type ?? used.DeclaringType!;
        // EndsWith also catches the accessor get_pInstance, which is what a method body refers to.
        return used.Name.EndsWith("pInstance", StringComparison.Ordinal)
            || Parts(type).Any(static part => part.Namespace?.Split('.')[0] == nameof(Engine) || typeof(EngineObject).IsAssignableFrom(part));
    }

    /// <summary>
    /// Properties and events give nothing here, because their accessors are listed as methods of
    /// their own.
    /// </summary>
    private static IEnumerable<Type?> TypesInSignature(MemberInfo member) => member switch
    {
        FieldInfo field => [field.FieldType],
        ConstructorInfo constructor => constructor.GetParameters().Select(static parameter => parameter.ParameterType),
        MethodInfo method => method.GetParameters().Select(static parameter => parameter.ParameterType).Append(method.ReturnType),
        _ => [],
    };

    /// <summary>
    /// Takes a type apart, so an engine type can't hide in an array or a generic:
    /// Dictionary&lt;string, Fighter[]&gt; gives string, Fighter and the dictionary itself.
    /// </summary>
    private static IEnumerable<Type> Parts(Type type) =>
        type.GetGenericArguments().SelectMany(Parts).Append(type.GetElementType() ?? type);

    /// <summary>Returns the types, methods and fields that a method's code refers to.</summary>
    private static IEnumerable<MemberInfo?> ReferencedMembers(MemberInfo member)
    {
        // Abstract and interface methods have no body and so refer to nothing.
        if (member is not MethodBase method || method.GetMethodBody()?.GetILAsByteArray() is not { } code)
        {
            yield break;
        }
        // Constructors don't support GetGenericArguments, hence the test first.
        Type[] methodArguments = method.IsGenericMethod ? method.GetGenericArguments() : [];
        for (int offset = 0; offset < code.Length;)
        {
            OpCode opCode = code[offset] == 0xFE ? OpCodesByValue[0xFE00 | code[offset + 1]] : OpCodesByValue[code[offset]];
            offset += opCode.Size;
            if (opCode.OperandType is OperandType.InlineMethod or OperandType.InlineField or OperandType.InlineType or OperandType.InlineTok)
            {
                // The operand is a metadata token. Inside generic code it can be resolved only
                // with the type and method arguments.
                yield return method.Module.ResolveMember(BitConverter.ToInt32(code, offset), method.DeclaringType!.GetGenericArguments(), methodArguments);
            }
            // Skips the operand. A wrong size would make the loop read operand bytes as
            // instructions. A switch holds a count and that many 4-byte targets, so three targets
            // take 4 + 4 * 3 = 16 bytes.
            offset += opCode.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + (4 * BitConverter.ToInt32(code, offset)),
                _ => 4,
            };
        }
    }
}
