using Veltrix.Pet;
using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>A creature that tells its story when it is tapped for the first time. After that, a tap lets the player ride it.</summary>
[Requires(typeof(MountableNPCPet))]
[Requires(typeof(Veltrix.Scenery.ObjectClickable))]
public class StrangeCreature : Veltrix.Pet.Character
{
    /// <summary>The dialogue in which the creature tells its story.</summary>
    public CharacterEngage _Story;

    /// <summary>The screen that shows the creature's words.</summary>
    public SceneObject _Screen;

    public LocaleString _Text = new();
    public float _Seconds = 20f;

    private bool mHasTalked;
    private SceneObject? mScreen;

    /// <summary>Called by a message when the dialogue starts. Ends it after <see cref="_Seconds"/>.</summary>
    public void DoEngage(CharacterEngage story)
    {
        mHasTalked = true;
        mScreen = Instantiate(_Screen);
        mScreen.GetBelow<UIWidget>()!.pText = _Text.GetLocalizedString();
        PlayAnim("Nod", -1, 1f, 0);
        CallLater(nameof(EndStory), _Seconds);
    }

    public void EndStory() => _Story.EndVO();

    /// <summary>Called by a message when the creature was tapped.</summary>
    public void OnClick(SceneObject clicked)
    {
        if (mHasTalked)
        {
            Get<MountableNPCPet>()!.StartMount();
        }
    }

    public override void SetState(Character_State state)
    {
        base.SetState(state);
        CancelCalls(nameof(EndStory));
        Destroy(mScreen);
        if (mHasTalked)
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
        // Creatures get the object that a tap activates from the sanctuary's manager.
        if (SanctuaryManager.pInstance is var sanctuary && sanctuary != null && sanctuary._NpcPetClickActivateObject == null)
        {
            sanctuary._NpcPetClickActivateObject = _Story.Owner;
        }
    }
}
