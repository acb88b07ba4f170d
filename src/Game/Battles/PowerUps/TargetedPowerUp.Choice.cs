/*
 * Manages whom a power-up affects. Begin drops any earlier choice, subscribes to clicks and
 * collects the valid targets by _TargetType; a click then passes through SelectTarget, which
 * stores the target and reports whether the power-up is ready. Subclasses read pTargets in Apply,
 * which must happen before End empties it.
 */
namespace Brindlemoor.Battles;

public abstract partial class TargetedPowerUp
{
    private readonly List<Character> mValidTargets = [];
    private Character? mTarget;

    protected bool pIsForAll => _TargetType is TargetType.FRIENDLY_AOE or TargetType.ENEMY_AOE;

    /// <summary>Characters that the power-up affects: all valid targets, or the chosen one.</summary>
    protected IReadOnlyList<Character> pTargets => pIsForAll ? mValidTargets : mTarget == null ? [] : [mTarget];

    private bool pIsForAllies => _TargetType is TargetType.FRIENDLY or TargetType.FRIENDLY_AOE;

    /// <summary>
    /// An area power-up is ready without a click once a valid target exists; a single one needs
    /// mTarget.
    /// </summary>
    public override bool Ready() => pTargets.Count > 0;

    protected override void Begin(bool isValid)
    {
        // Also removes the handlers of an earlier start, so that a restart doesn't subscribe them
        // twice.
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
        if (pIsForAllies)
        {
            // The flag that decides depends on the member's state: with only
            // _TargetsDeadCharacters set, as a revival would need, living members are left out.
            mValidTargets.AddRange(battle._UserCharacters.FindAll(member => member.pIsDead ? _TargetsDeadCharacters : _TargetsLivingCharacters));
        }
        else if (_TargetType != TargetType.SELF)
        {
            mValidTargets.AddRange(battle._EnemyCharacters);
        }
        // Subscribers receive the list itself, not a copy, so it becomes empty under them when End
        // runs.
        TargetsSet?.Invoke(mValidTargets);
    }

    /// <summary>Team members are chosen by their cards, enemies on the battlefield.</summary>
    private void ListenToClicks(bool isListening)
    {
        UiBattle? screen = BattleManager.pInstance == null ? null : BattleManager.pInstance._UiBattle;
        if (screen == null)
        {
            return;
        }
        // Removes both handlers whatever the target type; removing one that was not added does
        // nothing.
        if (!isListening)
        {
            screen.CharacterCardClicked -= OnCharacterCardClicked;
            screen.CharacterBattleClicked -= OnCharacterClicked;
        }
        else if (pIsForAllies)
        {
            screen.CharacterCardClicked += OnCharacterCardClicked;
        }
        else if (_TargetType != TargetType.SELF)
        {
            screen.CharacterBattleClicked += OnCharacterClicked;
        }
    }

    private void OnCharacterCardClicked(UiCharacterCard card) => SelectTarget(card.pCharacter);

    private void OnCharacterClicked(UiCharacterBattle figure) => SelectTarget(figure.pCharacter);

    /// <summary>Chooses a target. A character that is no valid target leaves the earlier choice unchanged.</summary>
    private void SelectTarget(Character? character)
    {
        if (character != null && mValidTargets.Contains(character))
        {
            mTarget = character;
        }
        // Raised after an invalid click too, with the earlier choice, or null if there was none.
        TargetSelected?.Invoke(mTarget);
        NotifyReadyChanged();
    }
}
