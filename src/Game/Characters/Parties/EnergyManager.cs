namespace Brindlemoor.Characters;

/// <summary>The energy that battles cost. As long as it does not run out, everything is granted.</summary>
public static class EnergyManager
{
    public static bool RemoveEnergy(int amount) => true;
}
