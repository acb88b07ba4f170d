using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>A land on the map: its picture, its name, and a star for each difficulty that the player has finished.</summary>
public class UILandBanner : UIButton
{
    /// <summary>Path of the picture in its bundle.</summary>
    public string _LandImagePath = "";

    /// <summary>Shows the picture. It is a separate widget, because a widget becomes interactive when its picture has loaded.</summary>
    public UIWidget _Picture;

    /// <summary>Shown on a locked land, with the land's number.</summary>
    public UIWidget _Lock;

    /// <summary>Shown if the land doesn't exist yet.</summary>
    public SceneObject? _ComingSoonObject;

    /// <summary>The filled star of each difficulty; <see cref="_EmptyStars"/> has the empty ones in the same order.</summary>
    public SceneObject[] _Stars = [];
    public SceneObject[] _EmptyStars = [];

    private BundleItemData? mImage;

    public override void Initialize(UI? parentUI, UIWidget? parentWidget)
    {
        base.Initialize(parentUI, parentWidget);
        for (int i = 0; i < _Stars.Length; i++)
        {
            ShowStar(i, isFilled: false);
        }
    }

    public void SetLand(int landIndex, string landName, bool isLocked, bool isNotAvailable)
    {
        string number = (landIndex + 1).ToString(CultureInfo.InvariantCulture);
        if (landName.Length > 0)
        {
            pText = number + ". " + landName;
        }
        _Lock.pText = number;
        _Lock.pVisible = isLocked;
        pState = isLocked ? WidgetState.NOT_INTERACTIVE : WidgetState.INTERACTIVE;
        if (_ComingSoonObject != null)
        {
            _ComingSoonObject.IsActive = isNotAvailable;
        }
    }

    public void SetStars(int count)
    {
        for (int i = 0; i < Math.Min(count, _Stars.Length); i++)
        {
            ShowStar(i, isFilled: true);
        }
    }

    /// <summary>Loads or unloads the picture. If the last load failed, it is repeated.</summary>
    public void LoadImage(bool load)
    {
        bool hasFailed = mImage is { pIsEnded: true, pIsReady: false };
        if (mImage is not null && (!load || hasFailed))
        {
            mImage.pWidget = null;
            mImage = null;
            if (_Picture != null)
            {
                _Picture.pVisible = false;
                _Picture.pTexture = null;
            }
            ResourceManager.Unload(_LandImagePath);
        }
        if (load && mImage is null)
        {
            mImage = ItemManager.CreateBundleItemData(_LandImagePath, _Picture, showLoadingItem: false);
        }
    }

    private void ShowStar(int index, bool isFilled)
    {
        _Stars[index].IsActive = isFilled;
        _EmptyStars[index].IsActive = !isFilled;
    }
}
