using System.Linq;

namespace Engine;

/// <summary>Several clips that are blended and played as one. All are stretched to the same length, and a parameter decides the weight of each.</summary>
internal sealed class ClipMix
{
    private readonly MixedClip[] parts;

    public ClipMix(MotionState state)
    {
        // The clips of a damaged model are null.
        parts = [.. state.Mix.Where(static part => part.Clip != null).OrderBy(static part => part.At)];
        Parameter = state.MixBy;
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
                Clip.Tracks.Add(new Part(this, i, track));
            }
        }
    }

    public string Parameter { get; }

    public MotionClip Clip { get; }

    public float Value { get; set; }

    private float WeightOf(int part)
    {
        float fullWeightValue = parts[part].At;
        int neighbour = Value < fullWeightValue ? part - 1 : part + 1;
        if (neighbour < 0 || neighbour == parts.Length || Value == fullWeightValue)
        {
            return 1f;
        }
        return Math.Clamp(1f - ((Value - fullWeightValue) / (parts[neighbour].At - fullWeightValue)), 0f, 1f);
    }

    private sealed class Part(ClipMix mix, int index, MotionTrack track) : MotionTrack
    {
        internal override float End => track.End;

        internal override MotionTrack Source => track;

        internal override void Write(AnimatedMember member, float time, float weight)
        {
            float share = mix.WeightOf(index);
            if (share > 0f)
            {
                track.Write(member, time * mix.parts[index].Clip.Duration / mix.Clip.Duration, weight * share);
            }
        }
    }
}
