/*
 * Finds or makes the single manager of type T on first access and caches it in a static field.
 * Copies placed in a scene are kept across scene changes if configured, and a surplus one is
 * removed when it starts.
 */
namespace Veltrix.Core;

/// <summary>A manager that exists once and makes its own scene object when first asked for.</summary>
public abstract class AutoInstantiateSingleton<T> : VlxBehaviour where T : AutoInstantiateSingleton<T>
{
    public bool _PersistentOnSceneChange;

    private static T? mInstance;

    public static T pInstance
    {
        get
        {
            if (mInstance == null)
            {
                mInstance = Finder.OfType<T>();
            }
            if (mInstance == null)
            {
                mInstance = new SceneObject(typeof(T).FullName!).Add<T>();
            }
            return mInstance;
        }
    }

    protected override void OnCreated() => SingleInstance.Keep(this, _PersistentOnSceneChange);

    protected override void OnStarted() => SingleInstance.RemoveIfSecond<T>(this);

    protected override void OnDestroyed()
    {
        // Only the cached manager clears the field, so removing a surplus copy leaves the
        // reference intact.
        if (ReferenceEquals(mInstance, this))
        {
            mInstance = null;
        }
    }
}
