using Veltrix.Inputs;
using Veltrix.Sounds;

namespace Veltrix.Pet;

/// <summary>
/// A scene in which a character speaks, while the player's figure is away. It begins when its object becomes active. The character
/// is told "DoEngage" with this component, and calls <see cref="EndVO"/> at the end of its story; the player can end it before.
/// </summary>
public class CharacterEngage : VlxBehaviour
{
    private const string VO_POOL = "VO_Pool";

    /// <summary>The object with the character.</summary>
    public string _CharacterName = "PfEngagedCharacter";

    private Character? mCharacter;

    /// <summary>The scene has begun.</summary>
    private bool mCameraSwitched;

    /// <summary>A tap has begun during the scene: the one that opened it doesn't end it.</summary>
    private bool mIsTapped;

    /// <summary>Ends the scene.</summary>
    public void EndVO()
    {
        if (!mCameraSwitched)
        {
            return;
        }
        gameObject.IsActive = false;
        if (mCharacter != null)
        {
            mCharacter.SetState(Character_State.idle);
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        SceneObject? owner = Finder.ByName(_CharacterName);
        mCharacter = owner == null ? null : owner.Get<Character>();
        if (mCharacter == null)
        {
            VlxDebug.LogError($"There is no character {_CharacterName} to speak.");
        }
    }

    /// <summary>The figure comes back also when the scene is left meanwhile.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (mCameraSwitched)
        {
            mCameraSwitched = mIsTapped = false;
            AvAvatar.SetActive(true);
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!mCameraSwitched && ResourceManager.pLevelLoading)
        {
            // Whoever was tapped right before the player left says nothing any more.
            return;
        }
        if (!mCameraSwitched)
        {
            mCameraSwitched = true;
            AvAvatar.SetActive(false);
            if (mCharacter != null)
            {
                mCharacter.Send("DoEngage", this);
            }
        }
        mIsTapped |= VlxInput.GetMouseButtonDown(0);
        if (VlxInput.GetKeyUp(KeyCode.Space) || (mIsTapped && VlxInput.GetMouseButtonUp(0)))
        {
            SoundChannel.StopPool(VO_POOL);
            EndVO();
        }
    }
}
