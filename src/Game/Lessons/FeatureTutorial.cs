using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>A lesson on one feature. One of each runs at a time; the feature's screens lead it on and say where its hand points.</summary>
public abstract class FeatureTutorial<T> : PointerTutorial where T : FeatureTutorial<T>
{
    /// <summary>The lesson that runs; none when there is none.</summary>
    public static T? pInstance { get; private set; }

    /// <summary>Goes on if the player has done what a step asks; the hand may then point at the next thing.</summary>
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
