namespace Brindlemoor.Battles;

public partial class Character
{
    private const string ATTACK = "tAttack";
    private const string FALL = "bDie";

    private GraphPlayer? mAnimator;

    /// <summary>True from the start of an attack until its hit lands.</summary>
    public bool pAttackAnim { get; private set; }

    /// <summary>Carries out the attack that was prepared: with the hit of its motion, or at once where there is none to wait for.</summary>
    public void BeginAttack(bool playAnimation)
    {
        if (playAnimation && HasMotion(ATTACK) && mAnimator!.IsActiveAndEnabled)
        {
            pAttackAnim = true;
            mAnimator.SetTrigger(ATTACK);
        }
        else
        {
            FireAttack();
        }
    }

    /// <summary>The moment of the hit; the attack's motion calls it, even when the player has left the battle meanwhile.</summary>
    public void FireAttack()
    {
        pAttackAnim = false;
        if (BattleManager.pInstance != null)
        {
            pFighter.Strike();
        }
    }

    private bool HasMotion(string parameter) => mAnimator != null && mAnimator.HasParameter(parameter);

    private void ShowFallen(bool isFallen)
    {
        if (HasMotion(FALL))
        {
            mAnimator!.SetBool(FALL, isFallen);
        }
    }
}
