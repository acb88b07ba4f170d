namespace Veltrix.Store;

/// <summary>What stores say. The texts of the configuration that was loaded last are in use.</summary>
public class StoreText
{
    private static StoreText? mStoreText;

    public List<LocaleText> _Texts = [];

    /// <summary>Why an item is locked, by the kind of points that it needs.</summary>
    public List<PointTypeLockText> _PointTypeLockText = [];

    public StoreText() => mStoreText = this;

    public static string? GetTextByID(string ID) => mStoreText?._Texts.Find(text => text._ID == ID)?._Message.GetLocalizedString();

    /// <summary>Empty when there is none.</summary>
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
