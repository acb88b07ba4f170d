namespace Veltrix.Pet;

// What everybody asks about the player's present pet, whether there is a sanctuary or not.
public partial class SanctuaryManager : VlxBehaviour
{
    private const int NO_TYPE = -1;

    private static RaisedPetData? mCurPetData;

    private static bool mIsReady;

    /// <summary>The manager that lives; it outlasts its scene.</summary>
    public static SanctuaryManager? pInstance { get; private set; }

    /// <summary>Where there is no sanctuary, nobody has to wait for it.</summary>
    public static bool pIsReady => mIsReady || pInstance == null;

    /// <summary>The record of the present pet.</summary>
    public static RaisedPetData? pCurPetData
    {
        get => mCurPetData;
        set => mCurPetData = value;
    }

    /// <summary>The present pet in the scene.</summary>
    public static SanctuaryPet? pCurPetInstance { get; set; }

    /// <summary>The pet whose place a temporary one has taken.</summary>
    public static SanctuaryPet? pPrevPetInstance { get; set; }

    /// <summary>The kind of the present pet, whose records are loaded; -1 for none yet.</summary>
    public static int pCurrentPetType { get; set; } = NO_TYPE;

    /// <summary>The object in the scene at which the pet begins; empty for the manager's own.</summary>
    public static string pPetStartMarkerName { get; set; } = "";

    /// <summary>It has to be looked whether the pet can grow.</summary>
    public static bool pCheckPetAge { get; set; }

    /// <summary>Lets the pet grow with the next look at it.</summary>
    public static bool pCheatGrowth { get; set; }

    public static bool pRequestSkillSync { get; set; }

    /// <summary>The scene is open; see <see cref="SanctuaryLevelReady"/>.</summary>
    public static bool pLevelReady { get; set; }

    /// <summary>The next free place for a portrait.</summary>
    public static int pNextRaisedPetIndex { get; set; }

    /// <summary>The scene for which the manager works.</summary>
    public static string pLevelName { get; set; } = "";

    /// <summary>The shop has dressed the present pet.</summary>
    public static bool pPendingMMOPetCheck { get; set; }

    /// <summary>The player rides.</summary>
    public static bool pMountedState { get; set; }

    public static void SetAndSaveCurrentType(int typeID) => pCurrentPetType = typeID;

    public static bool IsActivePetDataReady() => pCurrentPetType >= 0 && RaisedPetData.IsActivePetDataReady(pCurrentPetType);

    /// <summary>Removes the sanctuary and forgets the player's pet.</summary>
    public static void Reset()
    {
        if (pCurPetInstance != null && pCurPetInstance.mNPC && AvAvatar.pObject != null)
        {
            // With the end of the ride the player's own pet is the present one again.
            pCurPetInstance.OnFlyDismount(AvAvatar.pObject, false);
        }
        RemovePet();
        if (pInstance != null)
        {
            Destroy(pInstance.Owner);
        }
        pInstance = null;
        ForgetPet();
        pPrevPetInstance = null;
        mUnselectedPet = null;
        mAchievementInfoReady = false;
        mLowStatWarningShown = false;
        pRequestSkillSync = false;
        pPendingMMOPetCheck = false;
        pMountedState = false;
        mIsReady = false;
    }

    /// <summary>What goes with the live manager.</summary>
    private static void ForgetPet()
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

/// <summary>Stands on the list of objects that a scene tells when it has opened.</summary>
public class SanctuaryLevelReady : Component
{
    public void OnLevelReady() => SanctuaryManager.pLevelReady = true;
}
