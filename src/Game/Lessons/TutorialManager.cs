namespace Brindlemoor.Tutorials;

/// <summary>Leads a new player through one feature, step by step.</summary>
public abstract class TutorialManager : VlxBehaviour
{
    /// <summary>The key under which the user's record remembers the tutorial.</summary>
    public string _TutIndexKeyName = "";

    /// <summary>What the pointing hand shows.</summary>
    public Veltrix.Ui.UIWidget? _Target;

    /// <summary>The name of the step that the player is at; none when the tutorial doesn't run.</summary>
    public virtual string? GetStepName() => null;

    public virtual void PlayTutorial()
    {
    }

    public virtual void PauseTutorial()
    {
    }

    public virtual void StartNextTutorial()
    {
    }
}

/// <summary>A tutorial of which one runs at a time.</summary>
public abstract class FeatureTutorial<T> : TutorialManager where T : FeatureTutorial<T>
{
    /// <summary>The tutorial that runs; none when there is none.</summary>
    public static T? pInstance { get; private set; }

    protected override void OnCreated() => pInstance = (T)this;

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(pInstance, this))
        {
            pInstance = null;
        }
    }
}

public class TrainingTutorialManager : FeatureTutorial<TrainingTutorialManager>
{
    /// <summary>The lesson, as long as the player is not through with it.</summary>
    public static TrainingTutorialManager? pOpen => pInstance == null || UserState.TutorialComplete(GameData.pInstance!._TrainingTutorialKey) ? null : pInstance;

    /// <summary>Lets the hand point at something, or at nothing, while the lesson lasts.</summary>
    public static void PointAt(Veltrix.Ui.UIWidget? widget)
    {
        TrainingTutorialManager? lesson = pOpen;
        if (lesson != null)
        {
            lesson._Target = widget;
        }
    }
}

public class LevelSelectTutorialManager : FeatureTutorial<LevelSelectTutorialManager>
{
}

public class SummonsTutorialManager : FeatureTutorial<SummonsTutorialManager>
{
}

public partial class AscendTutorialManager : FeatureTutorial<AscendTutorialManager>
{
    /// <summary>The lesson, as long as the player is not through with it.</summary>
    public static AscendTutorialManager? pOpen => pInstance == null || UserState.TutorialComplete(GameData.pInstance!._EvolveTutorialKey) ? null : pInstance;
}

public partial class PowerUpSelectionTutorialManager : FeatureTutorial<PowerUpSelectionTutorialManager>
{
}

/// <summary>Explains the power-ups in a battle.</summary>
public class PowerUpGamePlayTutorialManager : TutorialManager
{
}
