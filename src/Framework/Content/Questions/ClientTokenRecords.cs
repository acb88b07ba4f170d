namespace Veltrix.Web;

/// <summary>Requests a token for the service of the question games, at <see cref="ContentService.AUTH_TOKEN"/>.</summary>
public class ApplicationClient
{
    public User? User;
    public string? Locale;
    public string? ProductId;
    public List<CustomParam>? CustomParams;
}

public class User
{
    public string? Id;
    public string? Name;
    public string? Email;
}

public class CustomParam(string? key, string? value)
{
    public string? Key = key;
    public string? Value = value;
}

public class UserToken
{
    public string? token;
}
