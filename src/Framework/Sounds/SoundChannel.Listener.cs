/*
 * After the normal frame update, a channel can move to the listener and set its volume by
 * distance. Following comes first, so the distance is then measured from the new position. Without
 * a listener, position and volume stay as they are.
 */
namespace Veltrix.Sounds;

public partial class SoundChannel
{
    private static SoundListener? mListener;

    /// <summary>The active listener of the scene, shared by all channels.</summary>
    public static SoundListener? pListener
    {
        get
        {
            if (mListener == null || !mListener.IsActiveAndEnabled)
            {
                // Searches the scene again only when the cached listener is gone or inactive.
                mListener = Array.Find(Finder.AllOfType<SoundListener>(), listener => listener.Enabled);
            }
            return mListener;
        }
        set => mListener = value;
    }

    protected override void OnLateFrame()
    {
        if (!_FollowListener && !_UseRolloffDistance)
        {
            return;
        }
        SoundListener? listener = pListener;
        if (listener == null)
        {
            return;
        }
        Vector3 listenerPosition = listener.Transform.Position;
        if (_FollowListener)
        {
            Transform.Position = listenerPosition;
        }
        if (_UseRolloffDistance)
        {
            float distance = Vector3.Distance(Transform.Position, listenerPosition);
            // Begin 10, end 30 and distance 20 give 0.5, halfway between both volumes. Equal
            // limits never reach the division.
            float rolloff = distance <= _RolloffBegin ? 0f : distance >= _RolloffEnd ? 1f : (distance - _RolloffBegin) / (_RolloffEnd - _RolloffBegin);
            pVolume = _RolloffMaxVolume + ((_RolloffMinVolume - _RolloffMaxVolume) * rolloff);
        }
    }
}
