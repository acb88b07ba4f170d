namespace Veltrix.Store;

/// <summary>Texts for store screens. The static methods use the instance that was created last.</summary>
public class StoreText
{
    private static StoreText? mStoreText;

    public List<LocaleText> _Texts = [];

    /// <summary>Texts that say why an item is locked, by the type of points that it needs.</summary>
    public List<PointTypeLockText> _PointTypeLockText = [];

    public StoreText() => mStoreText = this;

    public static string? GetTextByID(string ID) => mStoreText?._Texts.Find(text => text._ID == ID)?._Message.GetLocalizedString();

    /// <summary>Returns an empty string if there is no text for the type.</summary>
    public static string GetTextFromPointType(int pointType) =>
        mStoreText?._PointTypeLockText.Find(text => text._PointTypeID == pointType)?._LockText.GetLocalizedString() ?? "";

    public class LocaleText
    {
        public string _ID = "";
        public LocaleString _Message = new();
    }

    public class PointTypeLockText
    {
        public int _PointTypeID;
        public LocaleString _LockText = new();
    }
}
