namespace Veltrix.Product;

/// <summary>The name of the project, and the product for which this build was made.</summary>
public class ProjectConfig : DesignAsset
{
    public string _ProjectName = "";
    public List<string> _ProductNames = [];
    public int _SelectedProductIndex;

    private static ProjectConfig? mInstance;

    public static ProjectConfig? pInstance
    {
        get
        {
            if (mInstance == null)
            {
                mInstance = Runtime.Current.Assets.LoadBuiltIn<ProjectConfig>("ProjectConfig");
            }
            return mInstance;
        }
    }

    public string pSelectedProductName => _ProductNames[_SelectedProductIndex];
}
