namespace Engine;

/// <summary>Plays clips on an object and mixes what they want of it. What a clip moves is looked up when it is first shown.</summary>
internal sealed class MotionMixer(Component player, bool returnsToRest)
{
    private readonly List<PlayedClip> clips = [];
    private readonly List<AnimatedMember> members = [];
    private readonly List<ClipEvent> passed = [];

    /// <summary>What clips do at their end, unless they were told otherwise; none: what is written in each.</summary>
    public ClipWrap? DefaultWrap { get; set; }

    /// <summary>Fades a clip in, and the others on its layer, or all others, out.</summary>
    public void Play(PlayedClip clip, bool fromStart, float fadeSeconds, bool stopsAll = false)
    {
        foreach (PlayedClip other in clips)
        {
            if (other != clip && (stopsAll || other.Layer == clip.Layer))
            {
                other.End(fadeSeconds);
            }
        }
        clip.Begin(fromStart, fadeSeconds);
    }

    /// <summary>From now on the clip is asked what it wants.</summary>
    public void Include(PlayedClip clip)
    {
        if (!clips.Contains(clip))
        {
            clips.Add(clip);
        }
    }

    public void Stop()
    {
        foreach (PlayedClip clip in clips)
        {
            clip.End(0f);
        }
    }

    public void Advance(float seconds)
    {
        foreach (PlayedClip clip in clips)
        {
            clip.Advance(seconds, passed);
        }
    }

    /// <summary>Sets everything that the clips move; does nothing while they stand still.</summary>
    public void Show()
    {
        bool hasChanged = false;
        foreach (PlayedClip clip in clips)
        {
            hasChanged |= clip.HasChanged;
        }
        if (!hasChanged)
        {
            return;
        }
        foreach (PlayedClip clip in clips)
        {
            clip.Members ??= Bind(clip.Clip);
        }
        // From the highest layer down.
        for (int layer = LayerBelow(int.MaxValue); layer > int.MinValue; layer = LayerBelow(layer))
        {
            foreach (PlayedClip clip in clips)
            {
                if (clip.Layer == layer)
                {
                    clip.Write();
                }
            }
            foreach (AnimatedMember member in members)
            {
                member.EndLayer();
            }
        }
        // What goes back to its rest comes first: "Scale.X" must not undo what is wanted of "Scale" now.
        foreach (AnimatedMember member in members)
        {
            if (!member.IsMoved)
            {
                member.Apply(returnsToRest);
            }
        }
        foreach (AnimatedMember member in members)
        {
            if (member.IsMoved)
            {
                member.Apply(returnsToRest);
            }
        }
        clips.RemoveAll(static c => !c.Enabled);
    }

    private int LayerBelow(int layer)
    {
        int next = int.MinValue;
        foreach (PlayedClip clip in clips)
        {
            next = clip.Layer < layer ? Math.Max(next, clip.Layer) : next;
        }
        return next;
    }

    /// <summary>Makes the calls of the events that were passed; they may change what is played.</summary>
    public void MakeCalls()
    {
        for (int i = 0; i < passed.Count && player.Owner.ActiveInHierarchy; i++)
        {
            player.Owner.Send(passed[i].Method, passed[i], needsReceiver: true);
        }
        passed.Clear();
    }

    private AnimatedMember?[] Bind(MotionClip clip)
    {
        members.RemoveAll(static m => m.Target.IsDestroyed);
        var bound = new AnimatedMember?[clip.Tracks.Count];
        for (int i = 0; i < bound.Length; i++)
        {
            MotionTrack track = clip.Tracks[i].Source;
            AnimatedMember? found = MemberFinder.Find(player.Owner, track, out string fault);
            if (found is null)
            {
                if (track.IsOptional)
                {
                    continue;
                }
                EngineLog.Error($"The clip \"{clip.Name}\" can't move {track.Member} of \"{player.Name}{(track.Path.Length > 0 ? "/" : "")}{track.Path}\": {fault}", player);
                continue;
            }
            bound[i] = members.Find(m => m.Name == found.Name && ReferenceEquals(m.Target, found.Target));
            if (bound[i] is null)
            {
                members.Add(found);
                bound[i] = found;
            }
        }
        return bound;
    }
}
