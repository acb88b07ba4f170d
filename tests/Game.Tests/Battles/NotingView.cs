/*
 * Turns the calls a fighter makes to its view into short notes in one list, so a test can compare
 * both what happened and in which order.
 */
using System.Globalization;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;

namespace Game.Tests.Battles;

/// <summary>Records the calls that a fighter's view receives.</summary>
internal sealed class NotingView : IFighterView
{
    public List<string> Notes { get; } = [];

    /// <summary>
    /// Lets a test run code of its own in the middle of a death.
    /// </summary>
    public Action? AtDeath { get; init; }

    public void Dodged(Fighter attacker) => Notes.Add("dodged");

    public void TookCriticalHit(Fighter attacker) => Notes.Add("critical");

    public void Leeched(Fighter attacker) => Notes.Add("leeched");

    public void WasHit(Fighter attacker, bool isSpecial, bool isCritical) => Notes.Add("hit");

    /// <summary>
    /// Writes the change as a whole number: -10 becomes "-10", while a gain has no plus sign.
    /// </summary>
    public void StatChanged(StatType stat, float change, bool isDisplayed) => Notes.Add(change.ToString("0", CultureInfo.InvariantCulture));

    public void SpecialsChanged() => Notes.Add("specials");

    public void AttackFinished() => Notes.Add("struck");

    public void Died()
    {
        // Noted before the callback, so whatever the callback causes is listed after "died".
        Notes.Add("died");
        AtDeath?.Invoke();
    }

    public void Revived() => Notes.Add("revived");

    public void ModifierAttached(FighterModifier modifier) => Notes.Add("carries");
}
