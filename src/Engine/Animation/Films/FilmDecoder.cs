using System.Threading;
using System.Threading.Tasks;

namespace Engine;

/// <summary>Decodes the pictures of a film in the background, each shortly before it is due.</summary>
internal sealed class FilmDecoder(Film film)
{
    private Decoding? latest;
    private int lastTakenFrame = -1;

    /// <summary>Whether the last decoded picture is damaged.</summary>
    public bool HasFailed => latest is { IsDone: true, Picture: null };

    /// <summary>Returns the picture of a frame once, when it is ready; otherwise null, also if it is damaged.</summary>
    public Picture? TakePicture(int frame)
    {
        if (frame < lastTakenFrame)
        {
            // The film has jumped back.
            lastTakenFrame = -1;
        }
        if (frame == lastTakenFrame || latest is { IsDone: false })
        {
            return null;
        }
        Picture? picture = null;
        // On a slow machine pictures are late, and an older one is better than none.
        if (latest is not null && latest.Frame > lastTakenFrame && latest.Frame <= frame)
        {
            picture = latest.Picture;
            lastTakenFrame = latest.Frame;
        }
        latest = new Decoding(film, lastTakenFrame == frame ? Math.Min(frame + 1, film.FrameCount - 1) : frame);
        return picture;
    }

    private sealed class Decoding
    {
        private bool isDone;

        public Decoding(Film film, int frame)
        {
            Frame = frame;
            Runtime.Current.PendingWork.Track(Task.Run(() =>
            {
                Picture = film.Decode(frame);
                Volatile.Write(ref isDone, true);
            }));
        }

        public int Frame { get; }

        public Picture? Picture { get; private set; }

        public bool IsDone => Volatile.Read(ref isDone);
    }
}
