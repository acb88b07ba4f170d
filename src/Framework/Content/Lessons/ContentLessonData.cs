using Veltrix.Content.Util;

namespace Veltrix.Content;

/// <summary>The current lesson. A lesson menu can choose it before the content manager starts.</summary>
public static class ContentLessonData
{
    public static Table? pPacketTable { get; set; }

    public static Table? pLessonTable { get; set; }

    public static int pMinQuestionsPerRound { get; set; }

    public static string? pContentFile { get; set; }

    public static string? pContentTableName { get; set; }

    public static string pActivityName { get; set; } = "";

    public static string? pAssetBundleName { get; set; }

    public static string? pLessonType { get; set; }

    public static int pSubject { get; set; }

    public static int pPacket { get; set; }

    public static int pContentLevel { get; set; }

    public static int pGamePlayLevel { get; set; }

    public static bool pPromptOnce { get; set; }

    public static double pTargetMasteryPercentage { get; set; } = 70;

    /// <summary>Whether a lesson menu has chosen the files and numbers, so that the content manager's own settings are ignored.</summary>
    public static bool pSetByLessonMenu { get; set; }

    public static int pActivityID { get; set; }

    public static bool pPlayTutorial { get; set; }

    public static bool pIsExposure { get; set; }

    public static bool pPrevMastered { get; set; }

    /// <summary>Whether the last round mastered the lesson.</summary>
    public static bool pCurMastered { get; set; }

    public static string? pLessonDisplayName { get; set; }

    public static int pLessonID { get; set; }

    public static string? pLessonVOName { get; set; }

    public static string? pLessonIconName { get; set; }

    public static int pInStarterKit { get; set; }
}
