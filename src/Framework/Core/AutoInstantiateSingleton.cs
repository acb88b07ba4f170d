namespace Veltrix.Core;

/// <summary>A manager that exists once and makes its own scene object when first asked for.</summary>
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
