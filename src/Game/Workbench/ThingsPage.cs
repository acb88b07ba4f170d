using Veltrix.FirstUse;
using Veltrix.Scenery;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Objects in the world that react to the pointer, and a guide who explains each of them once.</summary>
public class ThingsPage : UI
{
    public SceneObject _World;

    /// <summary>Prefab of the guide, with the steps for new players.</summary>
    public SceneObject _Guide;

    public UIWidget _Report;
    public UIButton _BtnHop;
    public UIButton _BtnGuide;

    private const string HOP = "WorkbenchPetHop";

    private ObjectLookAt mOwl;
    private AnimController mPet;
    private SFXMapper mVoice;

    public void Say(string text) => _Report.pText = text;

    protected override void OnStarted()
    {
        base.OnStarted();
        SceneObject world = Instantiate(_World);
        mOwl = world.GetBelow<ObjectLookAt>()!;
        mPet = world.GetBelow<AnimController>()!;
        mPet._MessageObject = Owner;
        mVoice = world.GetBelow<SFXMapper>()!;
        Array.ForEach(world.GetAllBelow<ObjectClickable>(), thing => thing._MessageObject = Owner);
        Say("What will you touch first?");
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The guide isn't destroyed with the scene.
        if (FUEManager.pInstance != null)
        {
            Destroy(FUEManager.pInstance.Owner);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnHop)
        {
            mPet.OnPlayAnimOnce(HOP);
        }
        else if (widget == _BtnGuide)
        {
            StartRoutine(BeginGuide());
        }
    }

    private void OnHoverEnter(SceneObject thing) => mOwl.LookAt(thing.Get<Collider>()!.Bounds.Center);

    private void OnHoverExit() => mOwl.DisableLookAt(Inmediate: false);

    /// <summary>Called by a message from each object that is clicked.</summary>
    private void OnClick(SceneObject thing)
    {
        Say(thing.Name switch
        {
            "Bell" => "Ding, dong!",
            "Lantern" => "There is light.",
            "Mushroom" => "The mushroom does what it likes.",
            _ => "The pet purrs.",
        });
        if (thing == mPet.Owner)
        {
            mVoice.PlayAnimSFX("Purr", looping: false);
        }
        Report(thing.Name);
    }

    /// <summary>Called by the pet's animation when it lands after a hop.</summary>
    private void OnLanded()
    {
        Say("What a hop!");
        mVoice.PlayAnimSFX("Sing", looping: false);
        Report("Pet");
    }

    /// <summary>Completes the guide's current step if that asked for this action.</summary>
    private static void Report(string action)
    {
        if (FUEManager.pInstance != null && FUEManager.pReady && FUEManager.pInstance.pCurrentSubStep._Id == action)
        {
            FUEManager.OnStepComplete();
        }
    }

    private IEnumerator BeginGuide()
    {
        _BtnGuide.pState = WidgetState.DISABLED;
        Say("The guide is on her way...");
        yield return WorkbenchGuest.LogIn();
        if (WorkbenchGuest.pIsReady)
        {
            UserState.Init();
            yield return Wait.While(static () => !UserState.pIsReady && !UserState.pHasFailed);
        }
        if (!UserState.pIsReady)
        {
            Say("The guide has lost her way. Ask again later.");
            _BtnGuide.pState = WidgetState.INTERACTIVE;
            yield break;
        }
        Instantiate(_Guide).Get<FUEManager>()!.pOnFUEComplete = () =>
        {
            Say("You know your way around here.");
            _BtnGuide.pState = WidgetState.INTERACTIVE;
        };
    }
}

/// <summary>Shows the texts of the guide's steps on the page.</summary>
public class ThingsGuide : Component
{
    private void Say(string text)
    {
        ThingsPage? page = Finder.OfType<ThingsPage>();
        if (page != null)
        {
            page.Say(text);
        }
    }
}
