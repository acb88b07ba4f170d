namespace Brindlemoor.Battles;

public abstract partial class TargetedPowerUp
{
    private readonly List<Character> mValidTargets = [];
    private Character? mTarget;

    protected bool pIsForAll => _TargetType is TargetType.FRIENDLY_AOE or TargetType.ENEMY_AOE;

    /// <summary>Whom the power-up reaches: all valid targets, or the chosen one.</summary>
    protected IReadOnlyList<Character> pTargets => pIsForAll ? mValidTargets : mTarget == null ? [] : [mTarget];

    private bool pIsForFriends => _TargetType is TargetType.FRIENDLY or TargetType.FRIENDLY_AOE;

    public override bool Ready() => pTargets.Count > 0;

    protected override void Begin(bool isValid)
    {
        End();
        if (isValid)
        {
            ListenToClicks(true);
            SetTargets();
        }
    }

    protected override void End()
    {
        mTarget = null;
        mValidTargets.Clear();
        ListenToClicks(false);
    }

    private void SetTargets()
    {
        BattleManager battle = BattleManager.pInstance!;
        if (pIsForFriends)
        {
            mValidTargets.AddRange(battle._UserCharacters.FindAll(member => member.pIsDead ? _TargetsDeadCharacters : _TargetsLivingCharacters));
        }
        else if (_TargetType != TargetType.SELF)
        {
            mValidTargets.AddRange(battle._EnemyCharacters);
        }
        TargetsSet?.Invoke(mValidTargets);
    }

    /// <summary>Friends are chosen by their cards, enemies on the field.</summary>
    private void ListenToClicks(bool on)
    {
        UiBattle? screen = BattleManager.pInstance == null ? null : BattleManager.pInstance._UiBattle;
        if (screen == null)
        {
            return;
        }
        if (!on)
        {
            screen.CharacterCardClicked -= OnCharacterCardClicked;
            screen.CharacterBattleClicked -= OnCharacterClicked;
        }
        else if (pIsForFriends)
        {
            screen.CharacterCardClicked += OnCharacterCardClicked;
        }
        else if (_TargetType != TargetType.SELF)
        {
            screen.CharacterBattleClicked += OnCharacterClicked;
        }
    }

    private void OnCharacterCardClicked(UiCharacterCard card) => Choose(card.pCharacter);

    private void OnCharacterClicked(UiCharacterBattle figure) => Choose(figure.pCharacter);

    /// <summary>Who is no valid target leaves the earlier choice as it was.</summary>
    private void Choose(Character? character)
    {
        if (character != null && mValidTargets.Contains(character))
        {
            mTarget = character;
        }
        TargetSelected?.Invoke(mTarget);
        ShowReady();
    }
}
