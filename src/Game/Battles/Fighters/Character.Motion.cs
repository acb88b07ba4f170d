namespace Brindlemoor.Battles;

public partial class Character
{
    private const string ATTACK = "tAttack";
    private const string DIE = "bDie";

    private GraphPlayer? mAnimator;

    /// <summary>Whether an attack has started but not hit yet.</summary>
    public bool pAttackAnim { get; private set; }

    /// <summary>Starts the prepared attack. It hits at the right moment of its animation, or at once without one.</summary>
    public void BeginAttack(bool playAnimation)
    {
        if (playAnimation && HasAnimationParameter(ATTACK) && mAnimator!.IsActiveAndEnabled)
        {
            pAttackAnim = true;
            mAnimator.SetTrigger(ATTACK);
        }
        else
        {
            FireAttack();
        }
    }

    /// <summary>Applies the hit. Called when the figure's attack animation hits, even if the player has left the battle meanwhile.</summary>
    public void FireAttack()
    {
        pAttackAnim = false;
        if (BattleManager.pInstance != null)
        {
            pFighter.Strike();
        }
    }

    private bool HasAnimationParameter(string parameter) => mAnimator != null && mAnimator.HasParameter(parameter);

    private void ShowDead(bool isFallen)
    {
        if (HasAnimationParameter(DIE))
        {
            mAnimator!.SetBool(DIE, isFallen);
        }
    }
}
