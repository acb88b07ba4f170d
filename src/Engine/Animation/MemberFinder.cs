/*
 * Resolves a track's path and member name, below a root object, to something that can be animated.
 * Find picks the target object, then splits the name into an optional component type, the member
 * and an optional part, and takes the first component that fits. MemberAccess supplies the reading
 * and writing of numbers, and a mask selects the parts that change.
 */
namespace Engine;

/// <summary>Finds the member that a track animates.</summary>
internal static class MemberFinder
{
    // X, Y, Z, W and R, G, B, A name the same four parts.
    private const string PartNames = "XYZWRGBA";

    /// <summary>
    /// The fault is set ahead of each stage, so it has a meaning only when null is returned.
    /// </summary>
    public static AnimatedMember? Find(SceneObject root, MotionTrack track, out string fault)
    {
        fault = "there is no such object.";
        SceneObject? target = track.Path.Length == 0 ? root : root.Transform.Find(track.Path)?.Owner;
        if (target is null)
        {
            return null;
        }
        if (track is PoseTrack pose)
        {
            return new AnimatedPose(target.Transform, pose.Part);
        }
        string[] words = track.Member.Split('.');
        // In "Light.Color.G" the last word is a part: G has index 5, and 5 % 4 gives 1, the second
        // number. A single letter that stands alone is taken as the member's name.
        int part = words[^1].Length == 1 && words.Length > 1 ? PartNames.IndexOf(words[^1], StringComparison.OrdinalIgnoreCase) : -1;
        ReadOnlySpan<string> names = part < 0 ? words : words.AsSpan(..^1);
        if (names is ["Active"] && track is CurveTrack)
        {
            return new AnimatedNumbers(target, track.Member, MemberAccess.Active, Vector4.UnitX);
        }
        fault = $"no component has a member of that name that a {track.GetType().Name} can animate.";
        foreach (Component component in target.Components)
        {
            // With two names, the first must be the component's type or one of its base types.
            if (component.IsDestroyed || names.Length > 2 || (names.Length == 2 && !IsNamed(component.GetType(), names[0])))
            {
                continue;
            }
            if (track is SpriteTrack)
            {
                if (AuthoredType.Get(component.GetType()).Find(names[^1]) is { } member && member.Type == typeof(Sprite))
                {
                    return new AnimatedSprite(component, track.Member, member);
                }
            }
            else if (MemberAccess.Find(component.GetType(), names[^1]) is { } access && (track is CurveTrack || access.DefaultPartMask == Vector4.One))
            {
                // A track that is no CurveTrack is a ColorTrack, which needs a colour: only colours have four parts.
                Vector4 partMask = part < 0 ? access.DefaultPartMask : CreatePartMask(part % 4);
                if (partMask != Vector4.Zero)
                {
                    return new AnimatedNumbers(component, track.Member, access, partMask);
                }
                // The search goes on, as a later component may still fit; this fault remains if
                // none does.
                fault = "it has several parts: add .X or .Y.";
            }
        }
        return null;
    }

    private static Vector4 CreatePartMask(int index)
    {
        Vector4 part = Vector4.Zero;
        part[index] = 1f;
        return part;
    }

    private static bool IsNamed(Type? type, string name) =>
        type is not null && (type.Name.Equals(name, StringComparison.OrdinalIgnoreCase) || IsNamed(type.BaseType, name));
}
