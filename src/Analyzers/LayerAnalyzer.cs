/*
 * Checks each name in the source against the folder order read from Layers.txt. When a compilation
 * starts, the list is parsed once and shared by all actions. Examine resolves a name to its
 * declaration and either reports an upward reference at once or, if the list has an exemption for
 * it, adds it to a shared bag. Only when the whole compilation has been examined does
 * ReportWrongCounts compare the bag with the listed numbers.
 */
using System.Collections.Concurrent;
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Analyzers;

/// <summary>
/// Enforces layers between the folders of a project. Layers.txt in the project lists the folders, lowest first; using a declaration
/// from a higher folder is an error. The members of a partial class belong to the folders of their files. Layers.txt also lists
/// exceptions with their number of references; the number must be exact, so that no reference is added unnoticed.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class LayerAnalyzer : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor UpwardReference = new(
        "QH0003",
        "Reference to a higher layer",
        "{0} belongs to {1}, which is a higher layer than {2} in Layers.txt",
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

    /// <summary>
    /// The tag tells the compiler and editors that this rule is reported by a compilation end
    /// action, because the count is known only then.
    /// </summary>
    private static readonly DiagnosticDescriptor WrongReferenceCount = new(
        "QH0005",
        "Number of references to a higher layer differs from Layers.txt",
        "{0} has {2} references to {1} in a higher layer, but Layers.txt lists {3}: remove the new ones, or lower the number there",
        "House rules",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true,
        customTags: WellKnownDiagnosticTags.CompilationEnd);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics { get; } = [UpwardReference, UnknownFolder, WrongReferenceCount];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(static start =>
        {
            AdditionalText? file = start.Options.AdditionalFiles.FirstOrDefault(static f => LayerList.IsLayerFile(f.Path));
            // A project without a Layers.txt among its additional files gets no layer checks at
            // all.
            if (file?.GetText(start.CancellationToken) is not { } text)
            {
                return;
            }
            var layers = new LayerList(file.Path, text);
            start.RegisterSyntaxTreeAction(c => ReportUnknownFolder(c, layers));
            // Node actions may run on several threads at once, so the references are gathered in a
            // concurrent collection.
            var references = new ConcurrentBag<(LayerExemption Exemption, Location Location)>();
            // Each simple name is examined by itself. Thing.Run() therefore counts as two
            // references to Thing: one for the type's name and one for its method.
            start.RegisterSyntaxNodeAction(c => Examine(c, layers, references), SyntaxKind.IdentifierName, SyntaxKind.GenericName);
            start.RegisterCompilationEndAction(c => ReportWrongCounts(c, layers, references));
        });
    }

    private static void ReportUnknownFolder(SyntaxTreeAnalysisContext context, LayerList layers)
    {
        // GetFolder returns null for files outside the folders beside Layers.txt, and those are
        // not reported.
        if (layers.GetFolder(context.Tree) is { } folder && layers.Find(folder) is null)
        {
            Location first = context.Tree.GetRoot(context.CancellationToken).GetFirstToken().GetLocation();
            context.ReportDiagnostic(Diagnostic.Create(UnknownFolder, first, folder));
        }
    }

    /// <summary>Reports every reference if there are more than Layers.txt says, or the line in Layers.txt if there are fewer.</summary>
    private static void ReportWrongCounts(
        CompilationAnalysisContext context, LayerList layers, ConcurrentBag<(LayerExemption Exemption, Location Location)> references)
    {
        // Going through the exemptions rather than the collected references also catches an
        // exemption that is no longer used, with a count of 0.
        foreach (LayerExemption exemption in layers.Exemptions)
        {
            Location[] locations = [.. references.Where(reference => reference.Exemption == exemption).Select(static reference => reference.Location)];
            if (locations.Length != exemption.Count)
            {
                foreach (Location location in locations.Length > exemption.Count ? locations : [exemption.Line])
                {
                    // The arguments follow the numbers in the message format: {2} is the count
                    // found and {3} the count listed.
                    context.ReportDiagnostic(
                        Diagnostic.Create(WrongReferenceCount, location, exemption.Folder, exemption.Type, locations.Length, exemption.Count));
                }
            }
        }
    }

    /// <summary>
    /// Compares the layer of the file that contains a name with the layer of what the name refers
    /// to. Names in files without a known layer are skipped here; ReportUnknownFolder deals with
    /// unlisted folders.
    /// </summary>
    private static void Examine(SyntaxNodeAnalysisContext context, LayerList layers, ConcurrentBag<(LayerExemption Exemption, Location Location)> references)
    {
        // References in XML comments are allowed.
        if (context.Node.IsPartOfStructuredTrivia() || layers.Find(layers.GetFolder(context.Node.SyntaxTree)) is not { } ownLayer)
        {
            return;
        }
        ISymbol? symbol = context.SemanticModel.GetSymbolInfo(context.Node, context.CancellationToken).Symbol;
        // An extension method called as x.Run() appears in a reduced form; ReducedFrom gives the
        // static method as it was declared.
        if (symbol is IMethodSymbol { ReducedFrom: { } extension })
        {
            symbol = extension;
        }
        // Namespaces, locals, parameters and type parameters belong to no layer, and a name that
        // could not be resolved is null here; all of them end the check.
        if (symbol is not (INamedTypeSymbol or IMethodSymbol or IPropertySymbol or IFieldSymbol or IEventSymbol))
        {
            return;
        }
        // A partial type can be declared in several folders, and the lowest one counts: with parts
        // at heights 1 and 4, a file at height 2 may name the type. A member usually has one
        // declaration, so one from the part at height 4 is still an upward reference.
        Layer? lowest = null;
        foreach (SyntaxReference declaration in symbol.OriginalDefinition.DeclaringSyntaxReferences)
        {
            if (layers.Find(layers.GetFolder(declaration.SyntaxTree)) is { } layer && (lowest is null || layer.Height < lowest.Height))
            {
                lowest = layer;
            }
        }
        // The first test covers both null, as for symbols from referenced assemblies, which have
        // no source here, and open layers. Equal heights mean the same folder.
        if (lowest is not { IsOpen: false } || lowest.Height <= ownLayer.Height)
        {
            return;
        }
        // Exemptions name types, so a member is looked up under its containing type. The name has
        // no namespace or type arguments.
        string type = (symbol as INamedTypeSymbol ?? symbol.ContainingType).Name;
        if (layers.FindExemption(ownLayer.Name, type) is { } exemption)
        {
            // An exempt reference is only recorded; whether it is one too many is decided at the
            // end of the compilation.
            references.Add((exemption, context.Node.GetLocation()));
        }
        else
        {
            context.ReportDiagnostic(Diagnostic.Create(UpwardReference, context.Node.GetLocation(), symbol.Name, lowest.Name, ownLayer.Name));
        }
    }
}
