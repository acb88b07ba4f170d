using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Analyzers;

/// <summary>
/// A destroyed engine object equals null in == and !=, but "?.", "??", "??=" and patterns don't see that. This analyzer makes
/// them errors on engine objects, and asks for IsGone where an interface or a plain object may hold one. A pattern that
/// asks for a narrower type is no null test.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class EngineNullAnalyzer : DiagnosticAnalyzer
{
    private const string EngineObjectName = "Engine.EngineObject";

    private static readonly DiagnosticDescriptor BlindTest = new(
        "QH0001",
        "Blind null test on an engine object",
        "\"{0}\" does not see that the {1} was destroyed; use == null or != null",
        "House rules",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true);

    private static readonly DiagnosticDescriptor BlindInterfaceTest = new(
        "QH0002",
        "Blind null test on what may be an engine object",
        "\"{0}\" does not see whether the {1} is a destroyed engine object; use IsGone(...)",
        "House rules",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = [BlindTest, BlindInterfaceTest];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(static start =>
        {
            INamedTypeSymbol? engineObject = start.Compilation.GetTypeByMetadataName(EngineObjectName);
            // The engine itself has to tell a destroyed object from none.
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
        if (TestedForNull(context.Operation, context.Compilation) is not { } tested)
        {
            return;
        }
        DiagnosticDescriptor? rule = types.IsEngineObject(tested) ? BlindTest : types.MayHideEngineObject(tested) ? BlindInterfaceTest : null;
        if (rule is not null)
        {
            SyntaxNode place = context.Operation.Syntax;
            context.ReportDiagnostic(Diagnostic.Create(rule, place.GetLocation(), place.ToString(), tested.Name));
        }
    }

    /// <summary>The type of what an operation compares with null by reference; none when it does no such thing.</summary>
    private static ITypeSymbol? TestedForNull(IOperation operation, Compilation compilation)
    {
        return operation switch
        {
            IConditionalAccessOperation access => access.Operation.Type,
            ICoalesceOperation coalesce => coalesce.Value.Type,
            ICoalesceAssignmentOperation assignment => assignment.Target.Type,
            IBinaryOperation { OperatorKind: BinaryOperatorKind.Equals or BinaryOperatorKind.NotEquals, OperatorMethod: null } equality =>
                IsNull(equality.RightOperand) ? Source(equality.LeftOperand).Type : IsNull(equality.LeftOperand) ? Source(equality.RightOperand).Type : null,
            IIsTypeOperation test => IfAlways(Source(test.ValueOperand).Type, test.TypeOperand),
            ISingleValueCaseClauseOperation { Parent.Parent: ISwitchOperation choice } clause when IsNull(clause.Value) => choice.Value.Type,
            IConstantPatternOperation constant when IsNull(constant.Value) => constant.InputType,
            IRecursivePatternOperation pattern => IfAlways(pattern.InputType, pattern.MatchedType),
            IDeclarationPatternOperation { MatchesNull: false } pattern => IfAlways(pattern.InputType, pattern.MatchedType),
            ITypePatternOperation pattern => IfAlways(pattern.InputType, pattern.MatchedType),
            _ => null,
        };

        // A value that always is of the type that is asked for can only fail the question by being null.
        ITypeSymbol? IfAlways(ITypeSymbol? value, ITypeSymbol? wanted) =>
            value is not null && wanted is not null && compilation.ClassifyCommonConversion(value, wanted) is { IsImplicit: true, IsUserDefined: false } ? value : null;
    }

    private static bool IsNull(IOperation operation) => Source(operation).ConstantValue is { HasValue: true, Value: null };

    /// <summary>The operation without the conversions that the compiler added.</summary>
    private static IOperation Source(IOperation operation)
    {
        while (operation is IConversionOperation { IsImplicit: true } conversion)
        {
            operation = conversion.Operand;
        }
        return operation;
    }
}
