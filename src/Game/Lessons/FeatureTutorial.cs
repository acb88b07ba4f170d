using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>
/// A tutorial on one feature, with at most one instance of each type. The feature's screens advance it and set the widget that its
/// hand points at.
/// </summary>
public abstract class FeatureTutorial<T> : PointerTutorial where T : FeatureTutorial<T>
{
    /// <summary>The running tutorial of this type, or null.</summary>
    public static T? pInstance { get; private set; }

    /// <summary>Starts the next step if <paramref name="step"/> is the current one. A target that is not null becomes the hand's new target.</summary>
    public static void Advance(string step, UIWidget? target = null)
    {
        if (pInstance != null && pInstance.GetStepName() == step)
        {
            pInstance.pTarget = target != null ? target : pInstance.pTarget;
            pInstance.StartNextTutorial();
        }
    }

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
