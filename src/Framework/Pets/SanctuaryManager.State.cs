namespace Veltrix.Pet;

// State of the player's current pet, which can be read whether or not the scene has a sanctuary.
public partial class SanctuaryManager : VlxBehaviour
{
    private const int NO_TYPE = -1;

    private static RaisedPetData? mCurPetData;

    private static bool mIsReady;

    /// <summary>The active manager, which stays when the scene changes.</summary>
    public static SanctuaryManager? pInstance { get; private set; }

    /// <summary>Also true if there is no sanctuary, so that callers don't wait for it.</summary>
    public static bool pIsReady => mIsReady || pInstance == null;

    /// <summary>Record of the current pet.</summary>
    public static RaisedPetData? pCurPetData
    {
        get => mCurPetData;
        set => mCurPetData = value;
    }

    /// <summary>The current pet in the scene.</summary>
    public static SanctuaryPet? pCurPetInstance { get; set; }

    /// <summary>The pet that a temporary one has replaced.</summary>
    public static SanctuaryPet? pPrevPetInstance { get; set; }

    /// <summary>Type of the current pet, whose records are loaded; -1 if there is none yet.</summary>
    public static int pCurrentPetType { get; set; } = NO_TYPE;

    /// <summary>Name of the object at which the pet starts; empty for the manager's own marker.</summary>
    public static string pPetStartMarkerName { get; set; } = "";

    /// <summary>Whether to check if the pet can grow.</summary>
    public static bool pCheckPetAge { get; set; }

    /// <summary>Makes the pet grow at the next check, even if it lacks the skills.</summary>
    public static bool pCheatGrowth { get; set; }

    public static bool pRequestSkillSync { get; set; }

    /// <summary>Whether the scene has opened; see <see cref="SanctuaryLevelReady"/>.</summary>
    public static bool pLevelReady { get; set; }

    /// <summary>The next free number for a portrait.</summary>
    public static int pNextRaisedPetIndex { get; set; }

    /// <summary>Name of the scene for which the manager works.</summary>
    public static string pLevelName { get; set; } = "";

    /// <summary>Whether the shop has changed what the current pet wears.</summary>
    public static bool pPendingMMOPetCheck { get; set; }

    /// <summary>Whether the player is riding.</summary>
    public static bool pMountedState { get; set; }

    /// <summary>Sets the type; nothing is saved.</summary>
    public static void SetAndSaveCurrentType(int typeID) => pCurrentPetType = typeID;

    public static bool IsActivePetDataReady() => pCurrentPetType >= 0 && RaisedPetData.IsActivePetDataReady(pCurrentPetType);

    /// <summary>Removes the sanctuary and clears the data of the player's pet.</summary>
    public static void Reset()
    {
        if (pCurPetInstance != null && pCurPetInstance.mNPC && AvAvatar.pObject != null)
        {
            // Ending the ride makes the player's own pet the current one again.
            pCurPetInstance.OnFlyDismount(AvAvatar.pObject, false);
        }
        RemovePet();
        if (pInstance != null)
        {
            Destroy(pInstance.Owner);
        }
        pInstance = null;
        ClearPetData();
        pPrevPetInstance = null;
        mUnselectedPet = null;
        mAchievementInfoReady = false;
        mLowStatWarningShown = false;
        pRequestSkillSync = false;
        pPendingMMOPetCheck = false;
        pMountedState = false;
        mIsReady = false;
    }

    /// <summary>Clears the values that belong to the active manager.</summary>
    private static void ClearPetData()
    {
        mCurPetData = null;
        pCurPetInstance = null;
        pCurrentPetType = NO_TYPE;
        pPetStartMarkerName = "";
        pCheckPetAge = false;
        pCheatGrowth = false;
        pLevelReady = false;
        pNextRaisedPetIndex = 0;
        pLevelName = "";
    }
}

/// <summary>Tells the manager that the scene has opened. Must be in the list of objects that the scene notifies when it opens.</summary>
public class SanctuaryLevelReady : Component
{
    public void OnLevelReady() => SanctuaryManager.pLevelReady = true;
}
