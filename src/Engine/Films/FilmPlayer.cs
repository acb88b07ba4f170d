namespace Engine;

/// <summary>
/// Plays a film of the content, or one from a file or an address. It is seen behind the canvases that cover the screen and
/// before all that cameras show, and heard through an <see cref="AudioSource"/>. A film goes on while the game's time stands still.
/// </summary>
public sealed class FilmPlayer : AnimatedComponent
{
    /// <summary>How long a film may stay away without anything of it arriving.</summary>
    private const float LongestSilence = 30f;

    private NetRequest? request;
    private float silence;
    private float arrived;
    private Film? film;
    private FilmReel? reel;
    private FilmScreen? screen;
    private float time;
    private bool isPreparing;

    public FilmPlayer() => IsUnscaled = true;

    /// <summary>The film can be played now.</summary>
    public event Action? Prepared;

    /// <summary>The film has come to its end, by itself or by a jump there.</summary>
    public event Action? Ended;

    /// <summary>The film can't be had or read; told with the reason.</summary>
    public event Action<string>? Failed;

    /// <summary>The film to play, unless there is an address.</summary>
    [Authored]
    public Film? Film { get; set; }

    /// <summary>Where to get the film: an address, or a file's path.</summary>
    [Authored]
    public string Address { get; set; } = "";

    /// <summary>What plays the film's sound; silent without one.</summary>
    [Authored]
    public AudioSource? SoundSource { get; set; }

    public bool IsPrepared { get; private set; }

    public bool IsPlaying { get; private set; }

    /// <summary>The number of pictures; 0 until the film is prepared.</summary>
    public int FrameCount => IsPrepared ? film!.FrameCount : 0;

    /// <summary>The picture that is due, counted from 0. The number of pictures is the end.</summary>
    public int Frame
    {
        get => IsPrepared ? (int)Math.Min((time * film!.Rate) + 0.001f, FrameCount) : 0;
        set => Time = IsPrepared ? value / film!.Rate : 0f;
    }

    /// <summary>Seconds from the beginning.</summary>
    public float Time
    {
        get => time;
        set
        {
            if (IsPrepared)
            {
                time = Math.Clamp(value, 0f, film!.Length);
                SoundSource?.Position = time;
                if (IsPlaying)
                {
                    PlaySound();
                }
            }
        }
    }

    /// <summary>Gets the film and its first picture ready; <see cref="Prepared"/> or <see cref="Failed"/> follows.</summary>
    public void Prepare()
    {
        Stop();
        isPreparing = true;
        if (Address.Length > 0)
        {
            request = NetRequest.Get(Address.Contains("://", StringComparison.Ordinal) ? Address : new Uri(System.IO.Path.GetFullPath(Address)).AbsoluteUri);
            request.Send();
        }
        else
        {
            film = Film;
        }
    }

    /// <summary>Plays a prepared film, or plays on after a pause.</summary>
    public void Play()
    {
        if (!IsPrepared || IsPlaying)
        {
            return;
        }
        IsPlaying = true;
        PlaySound();
    }

    public void Pause()
    {
        IsPlaying = false;
        SoundSource?.Pause();
    }

    /// <summary>Ends the film and lets go of it, also while it is being prepared.</summary>
    public void Stop()
    {
        if (film != null && SoundSource != null && SoundSource!.Clip == film.Sound)
        {
            SoundSource.Stop();
        }
        request?.Dispose();
        screen?.Dispose();
        if (request is not null)
        {
            Destroy(film);
        }
        (request, film, reel, screen) = (null, null, null, null);
        (time, silence, arrived) = (0f, 0f, 0f);
        (isPreparing, IsPrepared, IsPlaying) = (false, false, false);
    }

    internal override void Advance(float seconds)
    {
        if (isPreparing)
        {
            GoOnPreparing(seconds);
        }
        else if (IsPrepared)
        {
            if (IsPlaying)
            {
                time += seconds;
            }
            ShowPicture();
            if (time >= film!.Length)
            {
                Pause();
                time = film.Length;
                IsPrepared = false;
                Ended?.Invoke();
            }
        }
    }

    private protected override void Begin()
    {
    }

    private protected override void Rest() => Stop();

    private void GoOnPreparing(float seconds)
    {
        if (request is not null && film == null && !Arrive(seconds))
        {
            return;
        }
        if (film == null)
        {
            Fail("there is no film to play");
            return;
        }
        reel ??= new FilmReel(film);
        if (reel.HasFailed)
        {
            Fail($"the first picture of \"{film.Name}\" can't be read");
        }
        else if (reel.Take(0) is { } first)
        {
            screen = new FilmScreen();
            screen.Show(first);
            (isPreparing, IsPrepared) = (false, true);
            Prepared?.Invoke();
        }
    }

    /// <summary>Whether the file is there and can be read.</summary>
    private bool Arrive(float seconds)
    {
        silence = request!.DownloadProgress > arrived ? 0f : silence + seconds;
        arrived = request.DownloadProgress;
        if (!request.IsDone)
        {
            if (silence > LongestSilence)
            {
                Fail($"{request.Url} does not answer");
            }
            return false;
        }
        if (request.Error.Length > 0)
        {
            Fail(request.Error);
            return false;
        }
        try
        {
            film = Film.Read(System.IO.Path.GetFileNameWithoutExtension(Address), request.Bytes!);
            return true;
        }
        catch (System.IO.InvalidDataException fault)
        {
            Fail(fault.Message);
            return false;
        }
    }

    private void Fail(string reason)
    {
        Stop();
        Failed?.Invoke(reason);
    }

    /// <summary>Plays the sound from where the film is; it may be shorter than the pictures.</summary>
    private void PlaySound()
    {
        if (SoundSource == null || film!.Sound == null || SoundSource!.IsPlaying || time >= film.Sound!.Length)
        {
            return;
        }
        SoundSource.Clip = film.Sound;
        if (!SoundSource.IsPaused)
        {
            SoundSource.Position = time;
        }
        SoundSource.Play();
    }

    private void ShowPicture()
    {
        if (reel!.Take(Math.Min(Frame, FrameCount - 1)) is { } picture)
        {
            screen!.Show(picture);
        }
        screen!.Fit();
    }
}
