/*
 * Builds a MotionClip from a glTF animation. Read sets the name, length and wrap first, then sends
 * each translation, rotation and scale channel through the local function AddTrack, which adds one
 * PoseTrack to the clip. Keys of all three kinds are stored as Vector4, with positions and
 * rotations mirrored by ModelReader on the way. An unknown wrap or a key that isn't finite ends
 * the whole conversion with an InvalidDataException.
 */
using System.IO;
using System.Linq;
using System.Text.Json.Nodes;
using SharpGLTF.Schema2;

namespace Engine;

/// <summary>Converts a model's animation to a clip. Its "extras" can say what it does at its end: "wrap": "Loop".</summary>
internal static class ClipReader
{
    public static MotionClip Read(Animation source, Func<Node, string> getPath)
    {
        var clip = new MotionClip { Name = source.Name ?? $"Clip{source.LogicalIndex}", Length = source.Duration };
        // If "extras" is missing, isn't an object or has no "wrap", the clip keeps the wrap that a
        // new MotionClip has.
        if ((source.Extras as JsonObject)?["wrap"]?.ToString() is { } wrap)
        {
            clip.Wrap = Enum.TryParse(wrap, ignoreCase: true, out ClipWrap parsedWrap)
                ? parsedWrap
                : throw new InvalidDataException(
                    $"The clip \"{clip.Name}\" has an unknown wrap \"{wrap}\"; there are {string.Join(", ", Enum.GetNames<ClipWrap>())}.");
        }
        foreach (AnimationChannel channel in source.Channels)
        {
            if (channel.TargetNode is not { } node)
            {
                continue;
            }
            // Channels with another target, such as morph weights, match no case and add no track.
            switch (channel.TargetNodePath)
            {
                case PropertyPath.translation:
                    AddTrack(PosePart.Position, channel.GetTranslationSampler(), static position => new Vector4(ModelReader.MirrorVector(position), 0f));
                    break;
                case PropertyPath.rotation:
                    AddTrack(PosePart.Rotation, channel.GetRotationSampler(), static rotation => ToVector(ModelReader.MirrorRotation(rotation)));
                    break;
                case PropertyPath.scale:
                    AddTrack(PosePart.Scale, channel.GetScaleSampler(), static scale => new Vector4(scale, 0f));
                    break;
            }

            // Of a cubic key only the value is kept; its two tangents are dropped.
            void AddTrack<T>(PosePart part, IAnimationSampler<T> sampler, Func<T, Vector4> convert)
            {
                (float Time, T Value)[] keys = sampler.InterpolationMode == AnimationInterpolationMode.CUBICSPLINE
                    ? [.. sampler.GetCubicKeys().Select(static key => (key.Key, key.Value.Value))]
                    : [.. sampler.GetLinearKeys()];
                if (sampler.InterpolationMode == AnimationInterpolationMode.STEP)
                {
                    // Keys (0, A), (1, B), (2, C) become (0, A), (just before 1, A), (1, B), (just
                    // before 2, B), (2, C), so interpolating between neighbours still holds each
                    // value. A single key stays as it is.
                    keys = AddStepKeys(keys);
                }
                var track = new PoseTrack
                {
                    Path = getPath(node),
                    Member = part.ToString(),
                    Part = part,
                    Times = Array.ConvertAll(keys, static key => key.Time),
                    Keys = Array.ConvertAll(keys, key => convert(key.Value)),
                    IsOptional = true,
                };
                // Otherwise a bone would stay at an invalid position, even after the clip.
                if (!Array.TrueForAll(track.Times, float.IsFinite) || !Array.TrueForAll(track.Keys, static key => float.IsFinite(key.LengthSquared())))
                {
                    // LengthSquared isn't finite as soon as one component isn't, so one test
                    // covers all four; it also rejects finite components whose square overflows,
                    // from about 1.8e19.
                    throw new InvalidDataException($"The clip \"{clip.Name}\" has times or values for \"{node.Name}\" that are not numbers.");
                }
                clip.Tracks.Add(track);
            }
        }
        return clip;
    }

    /// <summary>Repeats each value just before the next one, so that it stays until then.</summary>
    private static (float Time, T Value)[] AddStepKeys<T>((float Time, T Value)[] keys) =>
        [.. keys.Take(1), .. keys.Zip(keys.Skip(1)).SelectMany(static pair => new[] { (MathF.BitDecrement(pair.Second.Time), pair.First.Value), pair.Second })];

    private static Vector4 ToVector(Quaternion rotation) => new(rotation.X, rotation.Y, rotation.Z, rotation.W);
}
