namespace Veltrix.Ui;

/// <summary>Plays sprite animations on images. Uses real time, so they also run while the game is paused.</summary>
public class UIAnim2D : VlxBehaviour
{
    public UIAnimInfo[] _Anims = [];

    /// <summary>Index of the animation that plays at the start; -1 for none.</summary>
    public int _StartUpIndex = -1;

    private UIWidget? mWidget;
    private float mLastTime;
    private float mNextDuration;
    private int mLoopCount;

    /// <summary>Raised each time a frame is shown.</summary>
    public event Action<UIAnim2D>? OnUpdate;

    public bool mIsPlaying { get; private set; }

    public UIAnimInfo? pCurrentAnimInfo { get; private set; }

    /// <summary>Index of the frame that is shown next.</summary>
    public int pSpriteIndex { get; private set; }

    public void Play(int index, bool randomStart = false)
    {
        if (index >= 0 && index < _Anims.Length)
        {
            Start(_Anims[index], _Anims[index]._LoopCount, randomStart);
        }
    }

    /// <summary>Plays an animation once and then repeats it <paramref name="loopCount"/> times; for ever if this is negative.</summary>
    public void Play(int index, int loopCount)
    {
        if (index >= 0 && index < _Anims.Length)
        {
            Start(_Anims[index], loopCount, randomStart: false);
        }
    }

    public void Play(string name) => Play(GetIndex(name));

    public void Play(string name, int loopCount) => Play(GetIndex(name), loopCount);

    public void Stop()
    {
        mIsPlaying = false;
        if (mWidget == null || pCurrentAnimInfo is null)
        {
            return;
        }
        if (pCurrentAnimInfo._Image != null)
        {
            pCurrentAnimInfo._Image.Sprite = pCurrentAnimInfo.mOriginalSprite;
        }
        mWidget.Anim2DAnimEnded(GetIndex(pCurrentAnimInfo._Name));
    }

    public void Stop(string name)
    {
        if (mIsPlaying && pCurrentAnimInfo?._Name == name)
        {
            Stop();
        }
    }

    public int GetIndex(string name) => Array.FindIndex(_Anims, anim => anim._Name == name);

    protected override void OnCreated()
    {
        mWidget = Get<UIWidget>();
        if (mWidget != null)
        {
            mWidget.SetAnim2D(this);
        }
        foreach (UIAnimInfo anim in _Anims)
        {
            anim.mOriginalSprite = anim._Image == null ? null : anim._Image.Sprite;
        }
        Play(_StartUpIndex);
    }

    protected override void OnFrame()
    {
        if (!mIsPlaying || Runtime.Current.Time.RealSecondsSinceStart - mLastTime <= mNextDuration)
        {
            return;
        }
        if (pSpriteIndex == pCurrentAnimInfo!._SpriteInfo.Length)
        {
            pSpriteIndex = 0;
            if (mLoopCount == pCurrentAnimInfo.pLoopCount)
            {
                Stop();
                return;
            }
            mLoopCount++;
        }
        ShowFrame();
    }

    private void Start(UIAnimInfo anim, int loopCount, bool randomStart)
    {
        int frames = anim._SpriteInfo.Length;
        pCurrentAnimInfo = anim;
        anim.pLoopCount = loopCount;
        mIsPlaying = true;
        pSpriteIndex = randomStart ? Runtime.Current.Random.Range(0, frames) : 0;
        mLoopCount = 0;
        mLastTime = 0f;
        mNextDuration = anim._Length > 0f && frames > 0 ? anim._Length / frames : 0f;
        ShowFrame();
        if (anim._ClipName.Length > 0 && TryGet(out ClipPlayer? player) && player.Has(anim._ClipName))
        {
            player.Play(anim._ClipName);
        }
    }

    private void ShowFrame()
    {
        UIAnimInfo anim = pCurrentAnimInfo!;
        if (anim._Image == null || anim._SpriteInfo.Length == 0)
        {
            return;
        }
        UIAnimSpriteInfo frame = anim._SpriteInfo[pSpriteIndex];
        anim._Image.Sprite = frame._Sprite;
        mLastTime = Runtime.Current.Time.RealSecondsSinceStart;
        if (anim._Length <= 0f)
        {
            mNextDuration = frame._Time;
        }
        OnUpdate?.Invoke(this);
        pSpriteIndex++;
    }
}

/// <summary>One sprite animation.</summary>
public class UIAnimInfo
{
    public string _Name = "";
    public UIAnimSpriteInfo[] _SpriteInfo = [];

    /// <summary>Total length in seconds; if it is not above 0, each frame has its own time.</summary>
    public float _Length;

    public int _LoopCount;
    public ImageElement? _Image;

    /// <summary>Clip that the object's clip player starts together with the sprites.</summary>
    public string _ClipName = "";

    internal Sprite? mOriginalSprite;

    public int pLoopCount { get; set; }
}

public class UIAnimSpriteInfo
{
    public Sprite? _Sprite;
    public float _Time;
}
