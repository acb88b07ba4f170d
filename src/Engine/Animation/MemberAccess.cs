using System.Linq.Expressions;

namespace Engine;

/// <summary>Reads and writes a member of a type as up to four numbers, so that animations can blend its values. Created once for each member.</summary>
internal sealed class MemberAccess
{
    private static readonly Vector4 ScalePartMask = new(1f, 1f, 1f, 0f);

    private static readonly Dictionary<Type, Conversion> Conversions = new()
    {
        [typeof(float)] = CreateConversion(static (float v) => new Vector4(v), static n => n.X, Vector4.UnitX),
        [typeof(int)] = CreateConversion(static (int v) => new Vector4(v), static n => (int)MathF.Round(n.X), Vector4.UnitX),
        [typeof(bool)] = CreateConversion(static (bool v) => new Vector4(v ? 1f : 0f), static n => n.X > 0.5f, Vector4.UnitX),
        [typeof(Vector2)] = CreateConversion(static (Vector2 v) => new Vector4(v, 0f, 0f), static n => new Vector2(n.X, n.Y), Vector4.Zero),
        [typeof(Vector3)] = CreateConversion(static (Vector3 v) => new Vector4(v, 0f), static n => new Vector3(n.X, n.Y, n.Z), Vector4.Zero),
        [typeof(Color)] = CreateConversion(static (Color v) => new Vector4(v.R, v.G, v.B, v.A), static n => new Color(n.X, n.Y, n.Z, n.W), Vector4.One),
    };

    private static readonly Dictionary<(Type, string), MemberAccess?> Cache = [];

    /// <summary>Access to whether an object is active.</summary>
    public static readonly MemberAccess Active = new(
        static o => new Vector4(((SceneObject)o).IsActive ? 1f : 0f),
        static (o, n) => ((SceneObject)o).IsActive = n.X > 0.5f,
        Vector4.UnitX);

    /// <summary>Access to the rotation in degrees from -180 to 180, so that a change from -10 to 10 degrees doesn't go all the way round.</summary>
    private static readonly MemberAccess Rotation = new(
        static o =>
        {
            Vector3 angles = ((Transform)o).LocalEulerAngles;
            return new Vector4(ToSignedAngle(angles.X), ToSignedAngle(angles.Y), ToSignedAngle(angles.Z), 0f);
        },
        static (o, n) => ((Transform)o).LocalEulerAngles = new Vector3(n.X, n.Y, n.Z),
        Vector4.UnitZ);

    private sealed record Conversion(Delegate ToNumbers, Delegate FromNumbers, Vector4 DefaultPartMask);

    private MemberAccess(Func<object, Vector4> get, Action<object, Vector4> set, Vector4 defaultPartMask)
    {
        Get = get;
        Set = set;
        DefaultPartMask = defaultPartMask;
    }

    public Func<object, Vector4> Get { get; }

    public Action<object, Vector4> Set { get; }

    /// <summary>The parts that are animated if the track names none: 1 for each of them, 0 for the others. If all are 0, the track must name one.</summary>
    public Vector4 DefaultPartMask { get; }

    /// <summary>Returns the access to a member that content can set; null if the type has no such member or it can't be expressed in numbers.</summary>
    public static MemberAccess? Find(Type owner, string name)
    {
        if (!Cache.TryGetValue((owner, name), out MemberAccess? access))
        {
            access = AuthoredType.Get(owner).Find(name) is { CanSet: true } member ? Create(member) : null;
            Cache.Add((owner, name), access);
        }
        return access;
    }

    private static MemberAccess? Create(AuthoredMember member)
    {
        if (member.Info.Name == nameof(Transform.LocalEulerAngles))
        {
            return Rotation;
        }
        if (!Conversions.TryGetValue(member.Type, out Conversion? conversion))
        {
            return null;
        }
        ParameterExpression owner = Expression.Parameter(typeof(object));
        ParameterExpression numbers = Expression.Parameter(typeof(Vector4));
        Expression memberExpression = Expression.MakeMemberAccess(Expression.Convert(owner, member.Info.DeclaringType!), member.Info);
        return new MemberAccess(
            Expression.Lambda<Func<object, Vector4>>(Expression.Invoke(Expression.Constant(conversion.ToNumbers), memberExpression), owner).Compile(),
            Expression.Lambda<Action<object, Vector4>>(
                Expression.Assign(memberExpression, Expression.Invoke(Expression.Constant(conversion.FromNumbers), numbers)), owner, numbers).Compile(),
            member.Info.Name == nameof(Transform.LocalScale) ? ScalePartMask : conversion.DefaultPartMask);
    }

    private static Conversion CreateConversion<T>(Func<T, Vector4> toNumbers, Func<Vector4, T> fromNumbers, Vector4 defaultPartMask) =>
        new(toNumbers, fromNumbers, defaultPartMask);

    private static float ToSignedAngle(float degrees) => degrees > 180f ? degrees - 360f : degrees;
}
