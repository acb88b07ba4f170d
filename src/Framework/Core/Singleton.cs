namespace Veltrix.Core;

/// <summary>A manager that exists once. A scene has to contain it; it is looked up, never created.</summary>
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
            Runtime.Current.Scenes.KeepOnSceneChange(Owner);
        }
    }

    /// <summary>Destroys this manager if another one exists. Those destroyed before don't count, so one always remains.</summary>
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
