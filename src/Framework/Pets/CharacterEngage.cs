using Veltrix.Inputs;
using Veltrix.Sounds;

namespace Veltrix.Pet;

/// <summary>
/// A dialogue in which a character speaks while the player's avatar is hidden. It begins when its object becomes active: the
/// character receives the message "DoEngage" with this component, and calls <see cref="EndVO"/> at the end of its story. The player
/// can skip it.
/// </summary>
public class CharacterEngage : VlxBehaviour
{
    private const string VO_POOL = "VO_Pool";

    /// <summary>Name of the object with the character.</summary>
    public string _CharacterName = "PfEngagedCharacter";

    private Character? mCharacter;

    /// <summary>Whether the dialogue has begun and the avatar is hidden.</summary>
    private bool mCameraSwitched;

    /// <summary>Whether a tap has begun during the dialogue; releasing the tap that opened it doesn't end it.</summary>
    private bool mIsTapped;

    /// <summary>Ends the dialogue.</summary>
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
            VlxDebug.LogError($"Character {_CharacterName} not found.");
        }
    }

    /// <summary>Shows the avatar again, even if the player leaves the scene during the dialogue.</summary>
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
            // A character tapped just before the player left the scene doesn't start to speak.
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
