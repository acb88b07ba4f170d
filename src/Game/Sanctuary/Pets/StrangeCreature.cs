using Veltrix.Pet;
using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>A creature that tells its story to whoever taps it. From then on a tap lets the player ride on it.</summary>
[Requires(typeof(MountableNPCPet))]
[Requires(typeof(Veltrix.Scenery.ObjectClickable))]
public class StrangeCreature : Veltrix.Pet.Character
{
    /// <summary>The scene in which it speaks.</summary>
    public CharacterEngage _Story;

    /// <summary>Where its words are read.</summary>
    public SceneObject _Screen;

    public LocaleString _Text = new();
    public float _Seconds = 20f;

    private bool mIsKnown;
    private SceneObject? mScreen;

    /// <summary>The message of its scene, which it ends when all is said.</summary>
    public void DoEngage(CharacterEngage story)
    {
        mIsKnown = true;
        mScreen = Instantiate(_Screen);
        mScreen.GetBelow<UIWidget>()!.pText = _Text.GetLocalizedString();
        PlayAnim("Nod", -1, 1f, 0);
        CallLater(nameof(EndStory), _Seconds);
    }

    public void EndStory() => _Story.EndVO();

    /// <summary>The message that it was tapped.</summary>
    public void OnClick(SceneObject clicked)
    {
        if (mIsKnown)
        {
            Get<MountableNPCPet>()!.StartMount();
        }
    }

    public override void SetState(Character_State state)
    {
        base.SetState(state);
        CancelCalls(nameof(EndStory));
        Destroy(mScreen);
        if (mIsKnown)
        {
            Get<Veltrix.Scenery.ObjectClickable>()!._ActivateObject = null;
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        Initialize(null);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // The sanctuary's manager tells all creatures what a tap on them begins.
        if (SanctuaryManager.pInstance is var sanctuary && sanctuary != null && sanctuary._NpcPetClickActivateObject == null)
        {
            sanctuary._NpcPetClickActivateObject = _Story.Owner;
        }
    }
}
