namespace Veltrix.Core;

/// <summary>A manager that its scene places and that exists once; it is found, never made.</summary>
public abstract class Singleton<T> : VlxBehaviour where T : Singleton<T>
{
    public bool _PersistentOnSceneChange;

    private protected static T? mInstance;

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

    protected override void OnCreated()
    {
        if (_PersistentOnSceneChange)
        {
            Runtime.Current.Scenes.Keep(Owner);
        }
    }

    /// <summary>Removes a manager that starts while another is there. Copies that were removed before no longer count, so one always stays.</summary>
    protected override void OnStarted()
    {
        if (Finder.AllOfType<T>().Length > 1)
        {
            EngineLog.Info(Owner.Name + " has been destroyed because another object already has the same component.", this);
            Destroy(Owner);
        }
    }

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(mInstance, this))
        {
            mInstance = null;
        }
    }
}
