using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>A lesson on one feature. One of each runs at a time; the feature's screens lead it on and say where its hand points.</summary>
public abstract class FeatureTutorial<T> : Veltrix.Tutorials.TutorialManager where T : FeatureTutorial<T>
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

public class TrainingTutorialManager : FeatureTutorial<TrainingTutorialManager>
{
    /// <summary>The lesson, as long as the player is not through with it.</summary>
    public static TrainingTutorialManager? pOpen => pInstance == null || UserState.TutorialComplete(GameData.pInstance!._TrainingTutorialKey) ? null : pInstance;

    /// <summary>What the hand points at.</summary>
    public UIWidget? pPointerTarget { get; set; }

    /// <summary>Lets the hand point at something, or at nothing, while the lesson lasts.</summary>
    public static void PointAt(UIWidget? widget)
    {
        TrainingTutorialManager? lesson = pOpen;
        if (lesson != null)
        {
            lesson.pPointerTarget = widget;
        }
    }
}

public class LevelSelectTutorialManager : FeatureTutorial<LevelSelectTutorialManager>
{
    /// <summary>What the hand points at.</summary>
    public UIWidget? _Target;
}

public class SummonsTutorialManager : FeatureTutorial<SummonsTutorialManager>
{
    /// <summary>What the hand points at.</summary>
    public UIWidget? pTarget { get; set; }
}

public partial class AscendTutorialManager : FeatureTutorial<AscendTutorialManager>
{
    /// <summary>The lesson, as long as the player is not through with it.</summary>
    public static AscendTutorialManager? pOpen => pInstance == null || UserState.TutorialComplete(GameData.pInstance!._EvolveTutorialKey) ? null : pInstance;

    /// <summary>What the hand points at.</summary>
    public UIWidget? pTarget { get; set; }
}

public partial class PowerUpSelectionTutorialManager : FeatureTutorial<PowerUpSelectionTutorialManager>
{
    /// <summary>What the hand points at.</summary>
    public UIWidget? pTarget { get; set; }
}

/// <summary>Explains the power-ups in a battle.</summary>
public class PowerUpGamePlayTutorialManager : Veltrix.Tutorials.TutorialManager
{
    /// <summary>What the hand points at.</summary>
    public UIWidget? pTarget { get; set; }
}
