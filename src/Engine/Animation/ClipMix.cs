/*
 * Builds one combined clip whose tracks wrap those of the source clips, so that the mix can be
 * played like a single clip. Each wrapper keeps its part's index and asks the mix for the weight
 * at every write. A change of ParameterValue therefore takes effect at the next write, without
 * rebuilding the tracks.
 */
using System.Linq;

namespace Engine;

/// <summary>Several clips that are blended and played as one. All are stretched to the same length, and a parameter decides the weight of each.</summary>
internal sealed class ClipMix
{
    /// <summary>
    /// Sorted by At, since GetWeight takes adjacent indices as neighbouring values.
    /// </summary>
    private readonly MixedClip[] parts;

    public ClipMix(MotionState state)
    {
        // The clips of a damaged model are null.
        parts = [.. state.Mix.Where(static part => part.Clip != null).OrderBy(static part => part.At)];
        Parameter = state.MixBy;
        // Without a positive length in the state, the longest part decides; DefaultIfEmpty makes
        // that 0 if there are no parts.
        Clip = new MotionClip
        {
            Name = state.Name,
            Length = state.Length > 0f ? state.Length : parts.Select(static part => part.Clip.Duration).DefaultIfEmpty().Max(),
            Wrap = state.Wrap,
            Events = state.Events,
        };
        for (int i = 0; i < parts.Length; i++)
        {
            foreach (MotionTrack track in parts[i].Clip.Tracks)
            {
                Clip.Tracks.Add(new MixedTrack(this, i, track));
            }
        }
    }

    public string Parameter { get; }

    public MotionClip Clip { get; }

    public float ParameterValue { get; set; }

    /// <summary>
    /// Falls linearly from 1 at the part's own value to 0 at its neighbour's: with parts at 0 and
    /// 2, a parameter of 0.5 gives 0.75 and 0.25. Beyond the outermost parts, the nearest keeps 1.
    /// </summary>
    private float GetWeight(int part)
    {
        float fullWeightValue = parts[part].At;
        int neighbour = ParameterValue < fullWeightValue ? part - 1 : part + 1;
        if (neighbour < 0 || neighbour == parts.Length || ParameterValue == fullWeightValue)
        {
            return 1f;
        }
        return Math.Clamp(1f - ((ParameterValue - fullWeightValue) / (parts[neighbour].At - fullWeightValue)), 0f, 1f);
    }

    private sealed class MixedTrack(ClipMix mix, int index, MotionTrack track) : MotionTrack
    {
        internal override float End => track.End;

        internal override MotionTrack Source => track;

        internal override void Write(AnimatedMember member, float time, float weight)
        {
            float mixWeight = mix.GetWeight(index);
            if (mixWeight > 0f)
            {
                // Converts mix time to the part's own: 0.5 s into a 1 s mix reads a 2 s clip at 1
                // s.
                track.Write(member, time * mix.parts[index].Clip.Duration / mix.Clip.Duration, weight * mixWeight);
            }
        }
    }
}
