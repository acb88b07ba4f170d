using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>A lesson on one feature. One of each runs at a time; the feature's screens lead it on and say where its hand points.</summary>
public abstract class FeatureTutorial<T> : PointerTutorial where T : FeatureTutorial<T>
{
    /// <summary>The lesson that runs; none when there is none.</summary>
    public static T? pInstance { get; private set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (pInstance == null)
        {
            pInstance = (T)this;
        }
        else
        {
            DeleteInstance();
        }
    }

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(pInstance, this))
        {
            pInstance = null;
        }
        base.OnDestroyed();
    }
}
