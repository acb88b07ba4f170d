/*
 * Keeps a running list of the calls a fighter makes to its view, one short word or number per
 * call, for tests that check the order of events in a fight.
 */
using System.Globalization;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;

namespace Game.Tests.Battles;

/// <summary>Records the calls that a fighter's view receives.</summary>
internal sealed class RecordingView : IFighterView
{
    public List<string> Calls { get; } = [];

    /// <summary>
    /// Optional; runs inside Died, so a test can act at the moment of death.
    /// </summary>
    public Action? AtDeath { get; init; }

    public void Dodged(Fighter attacker) => Calls.Add("dodged");

    public void TookCriticalHit(Fighter attacker) => Calls.Add("critical");

    public void Leeched(Fighter attacker) => Calls.Add("leeched");

    public void OnHit(Fighter attacker, bool isSpecial, bool isCritical) => Calls.Add("hit");

    /// <summary>
    /// Rounds to a whole number in the invariant culture, so the expected texts don't depend on the
    /// machine's language.
    /// </summary>
    public void StatChanged(StatType stat, float change, bool isDisplayed) => Calls.Add(change.ToString("0", CultureInfo.InvariantCulture));

    public void SpecialsChanged() => Calls.Add("specials");

    public void AttackFinished() => Calls.Add("struck");

    public void Died()
    {
        // Comes first, so calls caused by AtDeath are recorded behind it.
        Calls.Add("died");
        AtDeath?.Invoke();
    }

    public void Revived() => Calls.Add("revived");

    public void ModifierAttached(FighterModifier modifier) => Calls.Add("carries");
}
