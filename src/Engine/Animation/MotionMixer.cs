namespace Engine;

/// <summary>Plays clips on an object and blends their values. The members that a clip animates are looked up when it is first shown.</summary>
internal sealed class MotionMixer(Component player, bool returnsToRest)
{
    private readonly List<PlayedClip> clips = [];
    private readonly List<AnimatedMember> members = [];
    private readonly List<ClipEvent> passedEvents = [];

    /// <summary>What clips do at their end, unless this is set for the played clip. If null, each clip's own setting counts.</summary>
    public ClipWrap? DefaultWrap { get; set; }

    /// <summary>Fades in a clip, and fades out the others on its layer or on all layers.</summary>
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

    /// <summary>Adds a clip to those that are advanced and shown.</summary>
    public void Add(PlayedClip clip)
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
            clip.Advance(seconds, passedEvents);
        }
    }

    /// <summary>Sets everything that the clips animate; does nothing if no clip has changed.</summary>
    public void Apply()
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
        // The highest layer comes first, because the lower ones get the weight that it leaves.
        for (int layer = GetLayerBelow(int.MaxValue); layer > int.MinValue; layer = GetLayerBelow(layer))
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
        // Members that return to their rest values come first: "Scale.X" must not overwrite the new value of "Scale".
        foreach (AnimatedMember member in members)
        {
            if (!member.IsAnimated)
            {
                member.Apply(returnsToRest);
            }
        }
        foreach (AnimatedMember member in members)
        {
            if (member.IsAnimated)
            {
                member.Apply(returnsToRest);
            }
        }
        clips.RemoveAll(static c => !c.Enabled);
    }

    private int GetLayerBelow(int layer)
    {
        int next = int.MinValue;
        foreach (PlayedClip clip in clips)
        {
            next = clip.Layer < layer ? Math.Max(next, clip.Layer) : next;
        }
        return next;
    }

    /// <summary>Calls the methods of the events that the clips have passed. These methods may change what is played.</summary>
    public void InvokeEvents()
    {
        for (int i = 0; i < passedEvents.Count && player.Owner.ActiveInHierarchy; i++)
        {
            player.Owner.Send(passedEvents[i].Method, passedEvents[i], needsReceiver: true);
        }
        passedEvents.Clear();
    }

    private AnimatedMember?[] Bind(MotionClip clip)
    {
        members.RemoveAll(static m => m.Target.IsDestroyed);
        var bound = new AnimatedMember?[clip.Tracks.Count];
        for (int i = 0; i < bound.Length; i++)
        {
            MotionTrack track = clip.Tracks[i].Source;
            AnimatedMember? newMember = MemberFinder.Find(player.Owner, track, out string fault);
            if (newMember is null)
            {
                if (track.IsOptional)
                {
                    continue;
                }
                EngineLog.Error(
                    $"The clip \"{clip.Name}\" can't animate {track.Member} of \"{player.Name}{(track.Path.Length > 0 ? "/" : "")}{track.Path}\": {fault}",
                    player);
                continue;
            }
            bound[i] = members.Find(m => m.Name == newMember.Name && ReferenceEquals(m.Target, newMember.Target));
            if (bound[i] is null)
            {
                members.Add(newMember);
                bound[i] = newMember;
            }
        }
        return bound;
    }
}
