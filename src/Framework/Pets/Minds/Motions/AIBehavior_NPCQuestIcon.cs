/*
 * OnStart saves the icon object's texture and active flag before changing them, and OnTerminate
 * puts both back. mQuestIcon is set only between these two calls and so tells whether there is
 * something to restore. Without a "QuestIcon" child the node still runs but shows nothing.
 */
namespace Veltrix.Pet;

/// <summary>Shows an icon on the creature's child object "QuestIcon" for as long as the node runs.</summary>
public class AIBehavior_NPCQuestIcon : AIBehavior
{
    private const string MAIN_TEXTURE = "_MainTex";

    public Texture? _Icon;

    private SceneObject? mQuestIcon;
    private Texture? mPreviousIcon;
    private bool mActiveBefore;

    public override void OnStart(AIActor Actor)
    {
        Transform? icon = Actor.transform.Find("QuestIcon");
        // A second start without a termination must not save again, or the node's own icon would
        // replace the remembered texture.
        if (icon != null && mQuestIcon == null)
        {
            mQuestIcon = icon.Owner;
            mActiveBefore = mQuestIcon.IsActive;
            mPreviousIcon = ChangeTexture(_Icon);
            mQuestIcon.IsActive = true;
        }
        base.OnStart(Actor);
    }

    public override AIBehaviorState Think(AIActor Actor) => SetState(AIBehaviorState.ACTIVE);

    public override void OnTerminate(AIActor Actor)
    {
        if (mQuestIcon != null)
        {
            ChangeTexture(mPreviousIcon);
            mQuestIcon.IsActive = mActiveBefore;
            mQuestIcon = null;
        }
        base.OnTerminate(Actor);
    }

    /// <summary>Returns the previous texture, or null if the material's default texture was shown.</summary>
    private Texture? ChangeTexture(Texture? texture)
    {
        // Needs mQuestIcon to be set, so OnStart assigns it before this call and OnTerminate
        // clears it afterwards.
        if (!mQuestIcon!.TryGet(out SurfaceRenderer? renderer) || renderer.Materials.Count == 0)
        {
            return null;
        }
        MaterialValue textureValue = renderer.OwnMaterial(0).GetOrAddValue(MAIN_TEXTURE);
        (Texture? previousTexture, textureValue.Texture) = (textureValue.Texture, texture);
        return previousTexture;
    }
}
