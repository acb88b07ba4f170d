namespace Veltrix.Product;

/// <summary>The server environments.</summary>
public enum Environment
{
    DEV,
    QA,
    STAGING,
    LIVE,
    ALL,
    UNKNOWN,
}
