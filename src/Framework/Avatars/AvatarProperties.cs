namespace Veltrix.Avatars;

/// <summary>What stands for a player who has not told something of themselves.</summary>
public class AvatarProperties : Component
{
    public string _DefaultGenderURL = "";
    public string _DefaultCountryURL = "";
}
