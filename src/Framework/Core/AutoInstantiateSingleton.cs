namespace Veltrix.Core;

/// <summary>A manager that exists once and creates its own scene object at the first access.</summary>
public abstract class AutoInstantiateSingleton<T> : Singleton<T> where T : AutoInstantiateSingleton<T>
{
    public static new T pInstance
    {
        get
        {
            T? found = Singleton<T>.pInstance;
            return found == null ? mInstance = new SceneObject(typeof(T).FullName!).Add<T>() : found;
        }
    }
}
