/*
 * Plays animation clips on this object and those below it in answer to messages, and shows a
 * running time for debugging. The child variants first split their text and find the child, then
 * join the others in TransformPlayAnimRecursively, which calls ObjectPlayAnimation for each player
 * it finds. Fade time and speed are read when a clip is started, so the two setters affect later
 * starts only.
 */
namespace Veltrix.Scenery;

// Animations of the object and its children.
public partial class AnimController
{
    private float mTimer;

    /// <summary>The animation whose time is displayed.</summary>
    private PlayedClip? mAState;

    public virtual void OnSetCrossFade(float seconds) => _CrossFade = seconds;

    public virtual void OnSetAnimSpeed(float speed) => _AnimSpeed = speed;

    /// <summary>Plays an animation of a child in a loop; the text has the form "child/animation".</summary>
    public virtual void OnPlayAnimChild(string childAndAnimation) => PlayChildAnimation(childAndAnimation, ClipWrap.Loop);

    public virtual void OnPlayAnimChildOnce(string childAndAnimation) => PlayChildAnimation(childAndAnimation, ClipWrap.Once);

    public virtual void ObjectPlayAnimation(SceneObject obj, string aname, ClipWrap wrap)
    {
        // An object without a player or without this clip is skipped silently. The recursive
        // method relies on that, because it passes on each player without looking for the clip.
        if (!obj.TryGet(out ClipPlayer? player) || player[aname] is not { } clip)
        {
            return;
        }
        clip.Wrap = wrap;
        clip.Speed = _AnimSpeed;
        player.CrossFade(aname, Math.Max(_CrossFade, 0f));
    }

    /// <summary>Plays an animation on an object and on all active objects below it that have the animation.</summary>
    public virtual void TransformPlayAnimRecursively(Transform trans, string aname, ClipWrap wrap)
    {
        foreach (ClipPlayer player in trans.Owner.GetAllBelow<ClipPlayer>())
        {
            ObjectPlayAnimation(player.Owner, aname, wrap);
        }
    }

    public virtual void OnPlayAnimOnce(string aname) => TransformPlayAnimRecursively(transform, aname, ClipWrap.Once);

    public virtual void OnPlayAnim(string aname) => TransformPlayAnimRecursively(transform, aname, ClipWrap.Loop);

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!_DisplayTime)
        {
            return;
        }
        mTimer += Runtime.Current.Time.Delta;
        // Searches on each frame until a clip is playing, then takes over its time: a clip first
        // noticed at 0.4 seconds sets the timer to 0.4.
        if (mAState is null && animation != null)
        {
            foreach (PlayedClip clip in animation.States)
            {
                // The loop runs on after a hit, so the null check makes the first playing clip
                // win.
                if (mAState is null && clip.IsPlaying)
                {
                    mAState = clip;
                    mTimer = clip.Time;
                }
            }
        }
    }

    protected override void OnDebugGui()
    {
        base.OnDebugGui();
        if (_DisplayTime)
        {
            DebugGui.Label(new Rect(_TimePos.X, _TimePos.Y, 400f, 20f), $"{Name} : {mTimer.ToString(Utilities.pEnglish)}");
        }
    }

    private void PlayChildAnimation(string childAndAnimation, ClipWrap wrap)
    {
        string[] parts = childAndAnimation.Split('/');
        // Exactly one slash is accepted: "door/open" plays open on door, while "door" or
        // "a/b/open" is ignored without a log entry.
        if (parts.Length != 2)
        {
            return;
        }
        Transform? child = transform.Find(parts[0]);
        if (child == null)
        {
            EngineLog.Error("GameObject not found : " + parts[0], this);
            return;
        }
        TransformPlayAnimRecursively(child, parts[1], wrap);
    }
}
