
namespace Brindlemoor.GameFlow;

/// <summary>Lets a developer choose the servers before the game starts. It hides itself until other code shows it.</summary>
public class UiEnvironment : Component
{
    private const string BUILD_SERVER_TYPE = "BuildServerType";

    private static readonly (string Name, string ServerType)[] Environments = [("dev", "D"), ("qa", "Q"), ("staging", "S"), ("live", "")];

    public DropDownControl _DropDown;

    private string mBuildServerType = "";
    private string mPrevBuildType = "";

    public void SetServerType()
    {
        int index = Array.FindIndex(Environments, entry => entry.Name == mBuildServerType);
        if (index >= 0)
        {
            ProductConfig.pServerType = Environments[index].ServerType;
        }
    }

    public int GetDropDownValue()
    {
        int index = Array.FindIndex(Environments, entry => entry.Name == mBuildServerType);
        return index < 0 ? 1 : index;
    }

    public void DropdownValueChanged(int change)
    {
        if (change >= 0 && change < Environments.Length)
        {
            mBuildServerType = Environments[change].Name;
        }
        SetServerType();
        Runtime.Current.Store.SetText(BUILD_SERVER_TYPE, mBuildServerType);
    }

    /// <summary>Continues the start. If the servers have changed, the cached bundles are deleted, because they came from the old ones.</summary>
    public void OnClickOk()
    {
        ProductStartup.pState = ProductStartup.State.UNINITIALIZED;
        if (mBuildServerType != mPrevBuildType)
        {
            Runtime.Current.BundleCache.Clear();
        }
        Owner.IsActive = false;
    }

    protected override void OnCreated()
    {
        ProductConfig.pServerType = "";
        Owner.IsActive = false;
    }

    protected override void OnStarted()
    {
        mBuildServerType = mPrevBuildType = Runtime.Current.Store.GetText(BUILD_SERVER_TYPE, "qa");
        Runtime.Current.Store.SetText(BUILD_SERVER_TYPE, mBuildServerType);
        SetServerType();
        _DropDown.SetWithoutEvent(GetDropDownValue());
    }
}
