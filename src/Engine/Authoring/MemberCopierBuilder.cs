using System.Linq.Expressions;
using System.Reflection;

namespace Engine;

/// <summary>Copies the authored members of one instance to another of the same type.</summary>
internal delegate void MemberCopier(object original, object copy, CopyRun run);

/// <summary>Compiles a delegate that copies the authored members of a type.</summary>
internal static class MemberCopierBuilder
{
    // The methods of CopyRun that the compiled delegates call.
    private static readonly MethodInfo CopyValueMethod = typeof(CopyRun).GetMethod(nameof(CopyRun.CopyValue))!;
    private static readonly MethodInfo ResolveReferenceMethod = typeof(CopyRun).GetMethod(nameof(CopyRun.ResolveReference))!;
    private static readonly MethodInfo FillMethod = typeof(CopyRun).GetMethod(nameof(CopyRun.Fill))!;

    public static MemberCopier Build(AuthoredType type)
    {
        ParameterExpression original = Expression.Parameter(typeof(object));
        ParameterExpression copy = Expression.Parameter(typeof(object));
        ParameterExpression run = Expression.Parameter(typeof(CopyRun));
        ParameterExpression typedOriginal = Expression.Variable(type.Type);
        ParameterExpression typedCopy = Expression.Variable(type.Type);
        List<Expression> steps =
        [
            Expression.Assign(typedOriginal, Expression.Convert(original, type.Type)),
            Expression.Assign(typedCopy, Expression.Convert(copy, type.Type)),
        ];
        foreach (AuthoredMember member in type.Members)
        {
            Expression source = CreateAccess(typedOriginal, member.Info);
            Expression target = CreateAccess(typedCopy, member.Info);
            steps.Add(
                !member.CanSet ? Expression.Call(run, FillMethod, source, target)
                : ValueCopier.IsPlain(member.Type) ? Expression.Assign(target, source)
                : Expression.Assign(target, Expression.Convert(
                    Expression.Call(
                        run,
                        typeof(EngineObject).IsAssignableFrom(member.Type) ? ResolveReferenceMethod : CopyValueMethod,
                        Expression.Convert(source, typeof(object))),
                    member.Type)));
        }
        steps.Add(Expression.Empty());
        return Expression.Lambda<MemberCopier>(Expression.Block([typedOriginal, typedCopy], steps), original, copy, run).Compile();
    }

    /// <summary>Accesses a member through the type that declares it, because only there can non-public accessors be used.</summary>
    private static MemberExpression CreateAccess(Expression owner, MemberInfo member) => member is FieldInfo field
        ? Expression.Field(owner, field)
        : Expression.Property(owner, (PropertyInfo)member);
}
