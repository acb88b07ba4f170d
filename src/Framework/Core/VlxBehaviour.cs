namespace Veltrix.Core;

/// <summary>
/// Base of the framework's scene components. Caches the other components of its object, so that they can be read every frame; a
/// destroyed one is looked up again.
/// </summary>
public abstract class VlxBehaviour : Component
{
    private Body? mCachedRigidBody;
    private Collider? mCachedCollider;
    private WorldRenderer? mCachedRenderer;
    private Camera? mCachedCamera;
    private Light? mCachedLight;
    private AudioSource? mCachedAudio;
    private ClipPlayer? mCachedAnimation;
    private ParticleEmitter? mCachedParticleSystem;

    public Transform transform => Transform;

    public SceneObject gameObject => Owner;

    public Body? rigidbody => GetCached(ref mCachedRigidBody);

    public Collider? collider
    {
        get => GetCached(ref mCachedCollider);
        set => mCachedCollider = value;
    }

    public WorldRenderer? renderer => GetCached(ref mCachedRenderer);

    public Camera? camera => GetCached(ref mCachedCamera);

    public Light? light => GetCached(ref mCachedLight);

    public AudioSource? audio => GetCached(ref mCachedAudio);

    public ClipPlayer? animation => GetCached(ref mCachedAnimation);

    public ParticleEmitter? particleSystem => GetCached(ref mCachedParticleSystem);

    private T? GetCached<T>(ref T? cache) where T : Component
    {
        if (cache == null)
        {
            cache = Get<T>();
        }
        return cache;
    }
}
