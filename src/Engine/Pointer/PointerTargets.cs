namespace Engine;

/// <summary>Looks through what the pointers keep.</summary>
internal static class PointerTargets
{
    /// <summary>Whether a list holds this very object, destroyed or not.</summary>
    public static bool HasSame(this List<SceneObject> list, SceneObject wanted)
    {
        foreach (SceneObject entry in list)
        {
            if (ReferenceEquals(entry, wanted))
            {
                return true;
            }
        }
        return false;
    }

    public static PointerCourse? Find(this List<PointerCourse> courses, int id)
    {
        foreach (PointerCourse course in courses)
        {
            if (course.Id == id)
            {
                return course;
            }
        }
        return null;
    }
}
