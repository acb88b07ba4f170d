namespace Veltrix.Core;

/// <summary>A manager that its scene places and that exists once; it is found, never made.</summary>
public abstract class Singleton<T> : VlxBehaviour where T : Singleton<T>
{
    public bool _PersistentOnSceneChange;

    private static T? mInstance;

    public static T? pInstance
    {
        get
        {
            if (mInstance == null)
            {
                mInstance = Finder.OfType<T>();
            }
            return mInstance;
        }
    }

    protected override void OnCreated() => SingleInstance.Keep(this, _PersistentOnSceneChange);

    protected override void OnStarted() => SingleInstance.RemoveIfSecond<T>(this);

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(mInstance, this))
        {
            mInstance = null;
        }
    }
}
