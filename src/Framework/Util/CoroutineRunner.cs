namespace Veltrix.Util;

/// <summary>Runs routines of code that has no component of its own; outlives scenes.</summary>
public class CoroutineRunner : Component
{
    private static CoroutineRunner? mInstance;

    public static CoroutineRunner pInstance => Init();

    public static CoroutineRunner Init()
    {
        if (mInstance == null)
        {
            var owner = new SceneObject(nameof(CoroutineRunner));
            Runtime.Current.Scenes.KeepOnSceneChange(owner);
            mInstance = owner.Add<CoroutineRunner>();
        }
        return mInstance;
    }

    public static Routine RunCoroutine(IEnumerator inCorutine) => Init().StartRoutine(inCorutine);
}
