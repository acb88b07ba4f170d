using System.Collections.Concurrent;
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Analyzers;

/// <summary>
/// Keeps the folders of a project in layers. A file named Layers.txt beside them lists them, lowest first; code that uses what
/// is declared in a higher one is an error. A class that lies in several folders has its members where their files are. Exceptions are listed there
/// with their number, which must be right: so it can only become smaller without anybody deciding otherwise.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class LayerAnalyzer : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor UpwardReference = new(
        "QH0003",
        "Reference to a higher layer",
        "{0} belongs to {1}, which lies above {2} in Layers.txt",
        "House rules",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true);

    private static readonly DiagnosticDescriptor UnknownFolder = new(
        "QH0004",
        "Folder without a layer",
        "The folder {0} is missing in Layers.txt",
        "House rules",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true);

    private static readonly DiagnosticDescriptor WrongNumber = new(
        "QH0005",
        "Another number of references to a higher layer than listed",
        "{0} refers {2} times to {1}, which lies above it, and Layers.txt has {3}: do without the new ones, or lower the number there",
        "House rules",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true,
        customTags: WellKnownDiagnosticTags.CompilationEnd);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = [UpwardReference, UnknownFolder, WrongNumber];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(static start =>
        {
            AdditionalText? file = start.Options.AdditionalFiles.FirstOrDefault(static f => LayerList.IsList(f.Path));
            if (file?.GetText(start.CancellationToken) is not { } text)
            {
                return;
            }
            var layers = new LayerList(file.Path, text);
            start.RegisterSyntaxTreeAction(c => FindUnknown(c, layers));
            var excepted = new ConcurrentBag<(LayerException Exception, Location Place)>();
            start.RegisterSyntaxNodeAction(c => Examine(c, layers, excepted), SyntaxKind.IdentifierName, SyntaxKind.GenericName);
            start.RegisterCompilationEndAction(c => Count(c, layers, excepted));
        });
    }

    private static void FindUnknown(SyntaxTreeAnalysisContext context, LayerList layers)
    {
        if (layers.FolderOf(context.Tree) is { } folder && layers.Find(folder) is null)
        {
            Location first = context.Tree.GetRoot(context.CancellationToken).GetFirstToken().GetLocation();
            context.ReportDiagnostic(Diagnostic.Create(UnknownFolder, first, folder));
        }
    }

    /// <summary>With too many references each of them is reported, with too few the line of the list.</summary>
    private static void Count(CompilationAnalysisContext context, LayerList layers, ConcurrentBag<(LayerException Exception, Location Place)> excepted)
    {
        foreach (LayerException exception in layers.Exceptions)
        {
            Location[] places = [.. excepted.Where(one => one.Exception == exception).Select(static one => one.Place)];
            if (places.Length != exception.Count)
            {
                foreach (Location place in places.Length > exception.Count ? places : [exception.Line])
                {
                    context.ReportDiagnostic(Diagnostic.Create(WrongNumber, place, exception.Folder, exception.Type, places.Length, exception.Count));
                }
            }
        }
    }

    private static void Examine(SyntaxNodeAnalysisContext context, LayerList layers, ConcurrentBag<(LayerException Exception, Location Place)> excepted)
    {
        // Comments may mention what they like.
        if (context.Node.IsPartOfStructuredTrivia() || layers.Find(layers.FolderOf(context.Node.SyntaxTree)) is not { } own)
        {
            return;
        }
        ISymbol? used = context.SemanticModel.GetSymbolInfo(context.Node, context.CancellationToken).Symbol;
        if (used is IMethodSymbol { ReducedFrom: { } extension })
        {
            used = extension;
        }
        if (used is not (INamedTypeSymbol or IMethodSymbol or IPropertySymbol or IFieldSymbol or IEventSymbol))
        {
            return;
        }
        Layer? lowest = null;
        foreach (SyntaxReference declaration in used.OriginalDefinition.DeclaringSyntaxReferences)
        {
            if (layers.Find(layers.FolderOf(declaration.SyntaxTree)) is { } layer && (lowest is null || layer.Height < lowest.Height))
            {
                lowest = layer;
            }
        }
        if (lowest is not { IsOpen: false } || lowest.Height <= own.Height)
        {
            return;
        }
        string type = (used as INamedTypeSymbol ?? used.ContainingType).Name;
        if (layers.FindException(own.Name, type) is { } exception)
        {
            excepted.Add((exception, context.Node.GetLocation()));
        }
        else
        {
            context.ReportDiagnostic(Diagnostic.Create(UpwardReference, context.Node.GetLocation(), used.Name, lowest.Name, own.Name));
        }
    }
}
