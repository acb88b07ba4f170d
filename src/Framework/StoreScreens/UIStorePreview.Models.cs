using System.Globalization;

namespace Veltrix.Store;

public partial class UIStorePreview
{
    /// <summary>Shows a picture, given as "folder/bundle/asset", instead of a model.</summary>
    /// <param name="size">"width,height"; if it is empty, the viewer keeps its size.</param>
    internal void Show2D(string picture, string size)
    {
        SetVisible(_ChosenIcon, visible: false);
        if (_2DViewer == null || picture.Split('/').Length < 3)
        {
            return;
        }
        _2DViewer.Reset();
        if (size.Split(',') is [var width, var height, ..]
            && int.TryParse(width, NumberStyles.Integer, CultureInfo.InvariantCulture, out int x)
            && int.TryParse(height, NumberStyles.Integer, CultureInfo.InvariantCulture, out int y))
        {
            _2DViewer.pRectTransform.SizeDelta = new Vector2(x, y);
        }
        _2DViewer.pVisible = false;
        new BundleItemData(picture, null) { pWidget = _2DViewer }.LoadResource();
    }

    /// <summary>Scales a model to the display area and centres it on the marker. Only models with a collider can be measured.</summary>
    internal void FitToDisplayArea(SceneObject model)
    {
        SetVisible(_ChosenIcon, visible: false);
        Camera? camera = _Camera != null ? _Camera : Camera.Main;
        if (!_AllowScaling || camera == null || !model.TryGet(out Collider? collider))
        {
            return;
        }
        float size = collider.Bounds.Size.Length();
        if (size <= 0f)
        {
            return;
        }
        Vector3 marker = _3DMarker!.Position;
        Vector3 screenPosition = camera.WorldToScreen(marker);
        var halfHeight = new Vector3(0f, Math.Max(_ScreenDisplayArea.X, _ScreenDisplayArea.Y) / 2f, 0f);
        float targetSize = Vector3.Distance(camera.ScreenToWorld(screenPosition - halfHeight), camera.ScreenToWorld(screenPosition + halfHeight));
        model.Transform.LocalScale = Vector3.One * (targetSize / size);
        model.Transform.Position += marker - collider.Bounds.Center;
    }
}
