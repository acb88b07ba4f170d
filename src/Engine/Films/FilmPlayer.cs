namespace Engine;

/// <summary>
/// Plays a film from the content, a file or a URL. It is shown behind the canvases that cover the screen and in front of everything
/// that cameras show; its sound is played by an <see cref="AudioSource"/>. A film keeps playing while the game's time is stopped.
/// </summary>
public sealed class FilmPlayer : AnimatedComponent
{
    /// <summary>Seconds without any progress after which a film's download fails.</summary>
    private const float DownloadTimeoutSeconds = 30f;

    private NetRequest? request;
    private float stalledSeconds;
    private float lastProgress;
    private Film? film;
    private FilmDecoder? decoder;
    private FilmScreen? screen;
    private float time;
    private bool isPreparing;

    public FilmPlayer() => UsesUnscaledTime = true;

    /// <summary>Raised when the film is ready to play.</summary>
    public event Action? Prepared;

    /// <summary>Raised when the film has reached its end, by playing or by a jump there. To play it again, prepare it again.</summary>
    public event Action? Ended;

    /// <summary>Raised with the reason when the film can't be loaded or read.</summary>
    public event Action<string>? Failed;

    /// <summary>The film to play if <see cref="Address"/> is empty.</summary>
    [Authored]
    public Film? Film { get; set; }

    /// <summary>The URL or file path to load the film from.</summary>
    [Authored]
    public string Address { get; set; } = "";

    /// <summary>Plays the film's sound; if null, the film is silent.</summary>
    [Authored]
    public AudioSource? SoundSource { get; set; }

    public bool IsPrepared { get; private set; }

    public bool IsPlaying { get; private set; }

    /// <summary>The film's number of frames; 0 until it is prepared.</summary>
    public int FrameCount => IsPrepared ? film!.FrameCount : 0;

    /// <summary>Index of the current frame of the film. Set it to <see cref="FrameCount"/> to jump to the end.</summary>
    public int Frame
    {
        get => IsPrepared ? (int)Math.Min((time * film!.FrameRate) + 0.001f, FrameCount) : 0;
        set => Time = IsPrepared ? value / film!.FrameRate : 0f;
    }

    /// <summary>Playback position in seconds.</summary>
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

    /// <summary>Loads the film and its first frame, then raises <see cref="Prepared"/> or <see cref="Failed"/>.</summary>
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

    /// <summary>Starts a prepared film, or continues it after a pause.</summary>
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

    /// <summary>Stops and unloads the film, or cancels its preparation.</summary>
    public void Stop()
    {
        if (film != null && SoundSource != null && SoundSource!.Clip == film.Sound)
        {
            SoundSource.Stop();
        }
        request?.Dispose();
        screen?.Dispose();
        // A downloaded film belongs to this player; others are shared assets.
        if (request is not null)
        {
            Destroy(film);
        }
        (request, film, decoder, screen) = (null, null, null, null);
        (time, stalledSeconds, lastProgress) = (0f, 0f, 0f);
        (isPreparing, IsPrepared, IsPlaying) = (false, false, false);
    }

    internal override void Advance(float seconds)
    {
        if (isPreparing)
        {
            ContinuePreparing(seconds);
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

    private protected override void End() => Stop();

    private void ContinuePreparing(float seconds)
    {
        if (request is not null && film == null && !TryFinishDownload(seconds))
        {
            return;
        }
        if (film == null)
        {
            Fail("there is no film to play");
            return;
        }
        decoder ??= new FilmDecoder(film);
        if (decoder.HasFailed)
        {
            Fail($"the first picture of \"{film.Name}\" can't be read");
        }
        else if (decoder.TakePicture(0) is { } first)
        {
            screen = new FilmScreen();
            screen.Show(first);
            (isPreparing, IsPrepared) = (false, true);
            Prepared?.Invoke();
        }
    }

    /// <summary>
    /// Returns true once the film's file has been downloaded and read. The film fails if that isn't possible, or if the download has
    /// made no progress for too long.
    /// </summary>
    private bool TryFinishDownload(float seconds)
    {
        stalledSeconds = request!.DownloadProgress > lastProgress ? 0f : stalledSeconds + seconds;
        lastProgress = request.DownloadProgress;
        if (!request.IsDone)
        {
            if (stalledSeconds > DownloadTimeoutSeconds)
            {
                Fail($"{request.Url} does not respond");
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

    /// <summary>Plays the sound from the film's position, unless the sound is shorter than that.</summary>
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
        if (decoder!.TakePicture(Math.Min(Frame, FrameCount - 1)) is { } picture)
        {
            screen!.Show(picture);
        }
        screen!.Fit();
    }
}
