using System;
using System.Collections.Generic;
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Analyzers;

/// <summary>
/// A destroyed engine object equals null in == and !=, but "is null", "?.", "??" and "??=" don't see that. This analyzer
/// makes them errors on engine objects, and asks for IsGone where an interface or a plain object may hold one.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class EngineNullAnalyzer : DiagnosticAnalyzer
{
    private const string EngineObjectName = "Engine.EngineObject";

    private static readonly DiagnosticDescriptor BlindTest = new(
        "QH0001",
        "Blind null test on an engine object",
        "\"{0}\" does not see that {1} was destroyed; use == null or != null",
        "House rules",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true);

    private static readonly DiagnosticDescriptor BlindInterfaceTest = new(
        "QH0002",
        "Blind null test on what may be an engine object",
        "{0} may be a destroyed engine object, which == does not see here; use IsGone(...)",
        "House rules",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = [BlindTest, BlindInterfaceTest];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(start =>
        {
            INamedTypeSymbol? engineObject = start.Compilation.GetTypeByMetadataName(EngineObjectName);
            // The engine itself has to tell a destroyed object from none.
            if (engineObject is null || SymbolEqualityComparer.Default.Equals(engineObject.ContainingAssembly, start.Compilation.Assembly))
            {
                return;
            }
            var interfaces = new Lazy<HashSet<ISymbol>>(() => InterfacesOfEngineObjects(start.Compilation, engineObject));
            start.RegisterSyntaxNodeAction(c => Examine(c, ((ConditionalAccessExpressionSyntax)c.Node).Expression, "?.", engineObject, interfaces), SyntaxKind.ConditionalAccessExpression);
            start.RegisterSyntaxNodeAction(c => Examine(c, ((BinaryExpressionSyntax)c.Node).Left, "??", engineObject, interfaces), SyntaxKind.CoalesceExpression);
            start.RegisterSyntaxNodeAction(c => Examine(c, ((AssignmentExpressionSyntax)c.Node).Left, "??=", engineObject, interfaces), SyntaxKind.CoalesceAssignmentExpression);
            start.RegisterSyntaxNodeAction(
                c =>
                {
                    var node = (IsPatternExpressionSyntax)c.Node;
                    if (TestsNull(node.Pattern))
                    {
                        Examine(c, node.Expression, node.Pattern.ToString() == "null" ? "is null" : "is " + node.Pattern, engineObject, interfaces);
                    }
                },
                SyntaxKind.IsPatternExpression);
            start.RegisterSyntaxNodeAction(
                c =>
                {
                    var node = (BinaryExpressionSyntax)c.Node;
                    ExpressionSyntax? tested = node.Right.IsKind(SyntaxKind.NullLiteralExpression) ? node.Left
                        : node.Left.IsKind(SyntaxKind.NullLiteralExpression) ? node.Right
                        : null;
                    if (tested is not null && c.SemanticModel.GetTypeInfo(tested).Type is { } type && MayHideEngineObject(type, interfaces))
                    {
                        c.ReportDiagnostic(Diagnostic.Create(BlindInterfaceTest, node.GetLocation(), tested.ToString()));
                    }
                },
                SyntaxKind.EqualsExpression,
                SyntaxKind.NotEqualsExpression);
        });
    }

    private static void Examine(SyntaxNodeAnalysisContext context, ExpressionSyntax tested, string test, INamedTypeSymbol engineObject, Lazy<HashSet<ISymbol>> interfaces)
    {
        if (context.SemanticModel.GetTypeInfo(tested).Type is not { } type)
        {
            return;
        }
        if (IsEngineObject(type, engineObject))
        {
            context.ReportDiagnostic(Diagnostic.Create(BlindTest, context.Node.GetLocation(), test, tested.ToString()));
        }
        else if (MayHideEngineObject(type, interfaces))
        {
            context.ReportDiagnostic(Diagnostic.Create(BlindInterfaceTest, context.Node.GetLocation(), tested.ToString()));
        }
    }

    private static bool TestsNull(PatternSyntax pattern) => pattern switch
    {
        ConstantPatternSyntax constant => constant.Expression.IsKind(SyntaxKind.NullLiteralExpression),
        UnaryPatternSyntax not => TestsNull(not.Pattern),
        RecursivePatternSyntax recursive => recursive.Type is null,
        ParenthesizedPatternSyntax inner => TestsNull(inner.Pattern),
        _ => false,
    };

    private static bool IsEngineObject(ITypeSymbol type, INamedTypeSymbol engineObject)
    {
        if (type is ITypeParameterSymbol parameter)
        {
            foreach (ITypeSymbol constraint in parameter.ConstraintTypes)
            {
                if (IsEngineObject(constraint, engineObject))
                {
                    return true;
                }
            }
            return false;
        }
        for (ITypeSymbol? at = type; at is not null; at = at.BaseType)
        {
            if (SymbolEqualityComparer.Default.Equals(at.OriginalDefinition, engineObject))
            {
                return true;
            }
        }
        return false;
    }

    private static bool MayHideEngineObject(ITypeSymbol type, Lazy<HashSet<ISymbol>> interfaces) =>
        type.SpecialType == SpecialType.System_Object
        || (type.TypeKind == TypeKind.Interface && interfaces.Value.Contains(type.OriginalDefinition));

    /// <summary>The interfaces, other than the platform's, that engine objects implement.</summary>
    private static HashSet<ISymbol> InterfacesOfEngineObjects(Compilation compilation, INamedTypeSymbol engineObject)
    {
        var found = new HashSet<ISymbol>(SymbolEqualityComparer.Default);
        Collect(compilation.Assembly.GlobalNamespace);
        Collect(engineObject.ContainingAssembly.GlobalNamespace);
        foreach (IAssemblySymbol referenced in compilation.SourceModule.ReferencedAssemblySymbols)
        {
            if (referenced.Modules.Any(m => m.ReferencedAssemblySymbols.Contains(engineObject.ContainingAssembly, SymbolEqualityComparer.Default)))
            {
                Collect(referenced.GlobalNamespace);
            }
        }
        return found;

        void Collect(INamespaceOrTypeSymbol container)
        {
            foreach (ISymbol member in container.GetMembers())
            {
                if (member is INamespaceOrTypeSymbol inner)
                {
                    Collect(inner);
                }
                if (member is INamedTypeSymbol { TypeKind: TypeKind.Class } type && IsEngineObject(type, engineObject))
                {
                    foreach (INamedTypeSymbol implemented in type.AllInterfaces)
                    {
                        if (!implemented.ContainingNamespace.ToDisplayString().StartsWith("System", StringComparison.Ordinal))
                        {
                            found.Add(implemented.OriginalDefinition);
                        }
                    }
                }
            }
        }
    }
}
