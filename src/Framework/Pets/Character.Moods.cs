using System.Linq;

namespace Veltrix.Pet;

public abstract partial class Character
{
    /// <summary>Moods of which the creature has only one at a time.</summary>
    private const Character_Mood EXCLUSIVE_MOODS = Character_Mood.firedup | Character_Mood.happy | Character_Mood.angry;

    private static readonly Character_Mood[] mNamedMoods =
        [Character_Mood.firedup, Character_Mood.happy, Character_Mood.angry, Character_Mood.hungry, Character_Mood.full, Character_Mood.tired];

    public virtual int GetMoodValue() => (int)mMood;

    public virtual bool HasMood(int mood, Character_Mood m) => (mood & (int)m) != 0;

    public virtual bool HasMood(Character_Mood m) => (mMood & m) != 0;

    /// <summary>Returns the names of the moods, for developers, each followed by a space.</summary>
    public virtual string GetMoodString(int mood) =>
        string.Concat(Array.FindAll(mNamedMoods, named => HasMood(mood, named)).Select(static named => named + " "));

    public virtual void SetMood(Character_Mood m, bool on)
    {
        if (!on)
        {
            mMood &= ~m;
            return;
        }
        if (m is Character_Mood.firedup or Character_Mood.happy or Character_Mood.angry)
        {
            mMood &= ~EXCLUSIVE_MOODS;
        }
        mMood |= m;
    }
}
