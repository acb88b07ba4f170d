using System.Linq.Expressions;

namespace Engine;

/// <summary>Reads and writes a member of a type as numbers, up to four, so that animations can mix its values. Made once for each member.</summary>
internal sealed class MemberAccess
{
    private static readonly Vector4 AllOfScale = new(1f, 1f, 1f, 0f);

    private static readonly Dictionary<Type, Kind> Kinds = new()
    {
        [typeof(float)] = New(static (float v) => new Vector4(v), static n => n.X, Vector4.UnitX),
        [typeof(int)] = New(static (int v) => new Vector4(v), static n => (int)MathF.Round(n.X), Vector4.UnitX),
        [typeof(bool)] = New(static (bool v) => new Vector4(v ? 1f : 0f), static n => n.X > 0.5f, Vector4.UnitX),
        [typeof(Vector2)] = New(static (Vector2 v) => new Vector4(v, 0f, 0f), static n => new Vector2(n.X, n.Y), Vector4.Zero),
        [typeof(Vector3)] = New(static (Vector3 v) => new Vector4(v, 0f), static n => new Vector3(n.X, n.Y, n.Z), Vector4.Zero),
        [typeof(Color)] = New(static (Color v) => new Vector4(v.R, v.G, v.B, v.A), static n => new Color(n.X, n.Y, n.Z, n.W), Vector4.One),
    };

    private static readonly Dictionary<(Type, string), MemberAccess?> Known = [];

    /// <summary>Whether an object is active.</summary>
    public static readonly MemberAccess Active = new(
        static o => new Vector4(((SceneObject)o).IsActive ? 1f : 0f),
        static (o, n) => ((SceneObject)o).IsActive = n.X > 0.5f,
        Vector4.UnitX);

    /// <summary>Angles as one writes them, about zero: so a way from -10 to 10 degrees doesn't lead all around.</summary>
    private static readonly MemberAccess Rotation = new(
        static o =>
        {
            Vector3 angles = ((Transform)o).LocalEulerAngles;
            return new Vector4(AboutZero(angles.X), AboutZero(angles.Y), AboutZero(angles.Z), 0f);
        },
        static (o, n) => ((Transform)o).LocalEulerAngles = new Vector3(n.X, n.Y, n.Z),
        Vector4.UnitZ);

    private sealed record Kind(Delegate ToNumbers, Delegate FromNumbers, Vector4 Whole);

    private MemberAccess(Func<object, Vector4> get, Action<object, Vector4> set, Vector4 whole)
    {
        Get = get;
        Set = set;
        Whole = whole;
    }

    public Func<object, Vector4> Get { get; }

    public Action<object, Vector4> Set { get; }

    /// <summary>1 for each part that is meant when none is named; zero when one must be named.</summary>
    public Vector4 Whole { get; }

    /// <summary>The access to a member that content can set; none when the type has none of the name, or not one of numbers.</summary>
    public static MemberAccess? Of(Type owner, string name)
    {
        if (!Known.TryGetValue((owner, name), out MemberAccess? access))
        {
            access = AuthoredType.Of(owner).Find(name) is { CanSet: true } member ? Make(member) : null;
            Known.Add((owner, name), access);
        }
        return access;
    }

    private static MemberAccess? Make(AuthoredMember member)
    {
        if (member.Info.Name == nameof(Transform.LocalEulerAngles))
        {
            return Rotation;
        }
        if (!Kinds.TryGetValue(member.Type, out Kind? kind))
        {
            return null;
        }
        ParameterExpression owner = Expression.Parameter(typeof(object));
        ParameterExpression numbers = Expression.Parameter(typeof(Vector4));
        Expression place = Expression.MakeMemberAccess(Expression.Convert(owner, member.Info.DeclaringType!), member.Info);
        return new MemberAccess(
            Expression.Lambda<Func<object, Vector4>>(Expression.Invoke(Expression.Constant(kind.ToNumbers), place), owner).Compile(),
            Expression.Lambda<Action<object, Vector4>>(Expression.Assign(place, Expression.Invoke(Expression.Constant(kind.FromNumbers), numbers)), owner, numbers).Compile(),
            member.Info.Name == nameof(Transform.LocalScale) ? AllOfScale : kind.Whole);
    }

    private static Kind New<T>(Func<T, Vector4> toNumbers, Func<Vector4, T> fromNumbers, Vector4 whole) => new(toNumbers, fromNumbers, whole);

    private static float AboutZero(float degrees) => degrees > 180f ? degrees - 360f : degrees;
}
