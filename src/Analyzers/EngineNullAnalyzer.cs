using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Analyzers;

/// <summary>
/// Reports "?.", "??", "??=" and null patterns on engine objects as errors: a destroyed engine object equals null in == and !=, but
/// these operators don't detect that. For interfaces and plain objects that may hold an engine object, it suggests IsNullOrDestroyed
/// instead. A pattern that tests for a narrower type is not a null test.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class EngineNullAnalyzer : DiagnosticAnalyzer
{
    private const string EngineObjectName = "Engine.EngineObject";

    private static readonly DiagnosticDescriptor UnsafeNullCheck = new(
        "QH0001",
        "Null test does not detect destroyed engine objects",
        "\"{0}\" does not detect that the {1} was destroyed; use == null or != null",
        "House rules",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true);

    private static readonly DiagnosticDescriptor UnsafeInterfaceNullCheck = new(
        "QH0002",
        "Null test may not detect a destroyed engine object",
        "\"{0}\" does not detect whether the {1} is a destroyed engine object; use IsNullOrDestroyed(...)",
        "House rules",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = [UnsafeNullCheck, UnsafeInterfaceNullCheck];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(static start =>
        {
            INamedTypeSymbol? engineObject = start.Compilation.GetTypeByMetadataName(EngineObjectName);
            // The engine itself must be able to distinguish a destroyed object from null.
            if (engineObject is null || SymbolEqualityComparer.Default.Equals(engineObject.ContainingAssembly, start.Compilation.Assembly))
            {
                return;
            }
            var types = new EngineTypes(start.Compilation, engineObject);
            start.RegisterOperationAction(
                c => Examine(c, types),
                OperationKind.ConditionalAccess,
                OperationKind.Coalesce,
                OperationKind.CoalesceAssignment,
                OperationKind.Binary,
                OperationKind.IsType,
                OperationKind.CaseClause,
                OperationKind.ConstantPattern,
                OperationKind.RecursivePattern,
                OperationKind.DeclarationPattern,
                OperationKind.TypePattern);
        });
    }

    private static void Examine(OperationAnalysisContext context, EngineTypes types)
    {
        if (GetNullCheckedType(context.Operation, context.Compilation) is not { } tested)
        {
            return;
        }
        DiagnosticDescriptor? rule = types.IsEngineObject(tested) ? UnsafeNullCheck : types.CanBeEngineObject(tested) ? UnsafeInterfaceNullCheck : null;
        if (rule is not null)
        {
            SyntaxNode syntax = context.Operation.Syntax;
            context.ReportDiagnostic(Diagnostic.Create(rule, syntax.GetLocation(), syntax.ToString(), tested.Name));
        }
    }

    /// <summary>Returns the type of the value that an operation compares with null by reference, or null if the operation is no null test.</summary>
    private static ITypeSymbol? GetNullCheckedType(IOperation operation, Compilation compilation)
    {
        return operation switch
        {
            IConditionalAccessOperation access => access.Operation.Type,
            ICoalesceOperation coalesce => coalesce.Value.Type,
            ICoalesceAssignmentOperation assignment => assignment.Target.Type,
            IBinaryOperation { OperatorKind: BinaryOperatorKind.Equals or BinaryOperatorKind.NotEquals, OperatorMethod: null } equality =>
                IsNull(equality.RightOperand)
                    ? SkipImplicitConversions(equality.LeftOperand).Type
                    : IsNull(equality.LeftOperand) ? SkipImplicitConversions(equality.RightOperand).Type : null,
            IIsTypeOperation test => IfAlwaysMatches(SkipImplicitConversions(test.ValueOperand).Type, test.TypeOperand),
            ISingleValueCaseClauseOperation { Parent.Parent: ISwitchOperation choice } clause when IsNull(clause.Value) => choice.Value.Type,
            IConstantPatternOperation constant when IsNull(constant.Value) => constant.InputType,
            IRecursivePatternOperation pattern => IfAlwaysMatches(pattern.InputType, pattern.MatchedType),
            IDeclarationPatternOperation { MatchesNull: false } pattern => IfAlwaysMatches(pattern.InputType, pattern.MatchedType),
            ITypePatternOperation pattern => IfAlwaysMatches(pattern.InputType, pattern.MatchedType),
            _ => null,
        };

        // If the value always has the tested type, the type test only fails for null, so it is a null test.
        ITypeSymbol? IfAlwaysMatches(ITypeSymbol? value, ITypeSymbol? matchedType) =>
            value is not null
                && matchedType is not null
                && compilation.ClassifyCommonConversion(value, matchedType) is { IsImplicit: true, IsUserDefined: false }
                ? value
                : null;
    }

    private static bool IsNull(IOperation operation) => SkipImplicitConversions(operation).ConstantValue is { HasValue: true, Value: null };

    /// <summary>Returns the operation inside the conversions that the compiler added.</summary>
    private static IOperation SkipImplicitConversions(IOperation operation)
    {
        while (operation is IConversionOperation { IsImplicit: true } conversion)
        {
            operation = conversion.Operand;
        }
        return operation;
    }
}
