using System.Xml.Serialization;

namespace Veltrix.Product;

/// <summary>The current version of every product.</summary>
public class ProductVersion
{
    [XmlElement("Product")]
    public ProductInfo[]? Products;

    public string GetProductVersion() => Array.Find(Products ?? [], product => product.ProductID == ProductConfig.pProductID)?.Version ?? "";
}

public class ProductInfo
{
    public int ProductID = -1;
    public string Version = "";
}

/// <summary>Whether the game has to be updated, according to the list of versions.</summary>
public enum VersionStatus
{
    [XmlEnum("0")]
    UnknownVersion,

    [XmlEnum("1")]
    MustUpgrade,

    [XmlEnum("2")]
    UpgradeRecommended,

    [XmlEnum("3")]
    NoUpgradeRequired,
}
