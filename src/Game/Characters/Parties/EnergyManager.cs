namespace Brindlemoor.Characters;

/// <summary>The energy that battles cost. As long as it does not run out, everything is granted.</summary>
public static class EnergyManager
{
    public static bool RemoveEnergy(int amount) => true;
}

/// <summary>Offers food when there is too little energy.</summary>
public static class UIPetFeedPopup
{
    public static void ShowFeedPopup() => GameUtilities.DisplayGenericDB("PfUIGenericDB", "Your friends are tired. Let them rest a while.", "Energy", null, "OnOK");
}
