/*
 * Chooses the default figure settings by gender; the two wrappers store nothing and read
 * AvatarSettings.pInstance on each access to pSettings.
 */
namespace Veltrix.Avatars;

/// <summary>The default look of a gender.</summary>
public interface AvatarIDefault
{
    AvatarSettings.DefaultSettings pSettings { get; }
}

public class AvatarFemaleDefault : AvatarIDefault
{
    public AvatarSettings.DefaultSettings pSettings => AvatarSettings.pInstance._FemaleSettings;
}

public class AvatarMaleDefault : AvatarIDefault
{
    public AvatarSettings.DefaultSettings pSettings => AvatarSettings.pInstance._MaleSettings;
}

public static class AvatarDefault
{
    public const Gender DEFAULT_GENDER = Gender.Female;

    /// <summary>
    /// Only Female is tested, so all other values of Gender get the male settings.
    /// </summary>
    public static AvatarIDefault GetDefaultParts(Gender gender = DEFAULT_GENDER) =>
        gender == Gender.Female ? new AvatarFemaleDefault() : new AvatarMaleDefault();
}
