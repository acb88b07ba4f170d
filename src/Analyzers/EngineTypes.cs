/*
 * Answers two questions about a type: whether it derives from the engine's base class, and whether
 * a value of it could hold such an object without its type showing it. The first is answered by
 * walking the base types, the second from a set of interfaces collected once per instance by
 * searching the assemblies that can contain engine classes.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Analyzers;

/// <summary>Determines which types are engine objects, and which other types (object and some interfaces) may hold one.</summary>
internal sealed class EngineTypes
{
    private readonly INamedTypeSymbol engineObject;
    /// <summary>
    /// Lazy because the search visits whole assemblies; it runs at the first question about an
    /// interface, and its default mode lets concurrent callers share one result.
    /// </summary>
    private readonly Lazy<HashSet<ISymbol>> interfaces;

    public EngineTypes(Compilation compilation, INamedTypeSymbol engineObject)
    {
        this.engineObject = engineObject;
        interfaces = new Lazy<HashSet<ISymbol>>(() => FindInterfaces(compilation));
    }

    public bool IsEngineObject(ITypeSymbol type)
    {
        // A type parameter has no useful base type, so its constraints decide. The recursion also
        // follows T : U where U : EngineObject; without such a constraint the answer is false.
        if (type is ITypeParameterSymbol parameter)
        {
            return parameter.ConstraintTypes.Any(IsEngineObject);
        }
        for (ITypeSymbol? current = type; current is not null; current = current.BaseType)
        {
            if (SymbolEqualityComparer.Default.Equals(current.OriginalDefinition, engineObject))
            {
                return true;
            }
        }
        return false;
    }

    public bool CanBeEngineObject(ITypeSymbol type) =>
        type.SpecialType == SpecialType.System_Object
        || (type.TypeKind == TypeKind.Interface && interfaces.Value.Contains(type.OriginalDefinition));

    /// <summary>Finds the interfaces that engine objects implement, except those of .NET.</summary>
    private HashSet<ISymbol> FindInterfaces(Compilation compilation)
    {
        var found = new HashSet<ISymbol>(SymbolEqualityComparer.Default);
        Collect(compilation.Assembly.GlobalNamespace);
        Collect(engineObject.ContainingAssembly.GlobalNamespace);
        foreach (IAssemblySymbol referenced in compilation.SourceModule.ReferencedAssemblySymbols)
        {
            // A class can derive from the engine's base class only if its assembly references the
            // engine, so other references are skipped.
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
                // A type is a container too, so nested classes are found; a class passes both this
                // test and the next.
                if (member is INamespaceOrTypeSymbol inner)
                {
                    Collect(inner);
                }
                if (member is INamedTypeSymbol { TypeKind: TypeKind.Class } type && IsEngineObject(type))
                {
                    // The original definition is stored because CanBeEngineObject looks up that
                    // form: IHolder<int> and IHolder<string> both match IHolder<T>.
                    found.UnionWith(type.AllInterfaces.Where(static i => !IsSystemType(i)).Select(static i => i.OriginalDefinition));
                }
            }
        }
    }

    private static bool IsSystemType(INamedTypeSymbol type) => type.ContainingNamespace.ToDisplayString().StartsWith("System", StringComparison.Ordinal);
}
