using System.Globalization;

namespace Veltrix.Store;

public partial class UIStorePreview
{
    /// <summary>Shows a picture "folder/bundle/asset" in place of a model.</summary>
    /// <param name="size">"width,height"; without it, the viewer keeps its size.</param>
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

    /// <summary>Makes a model as large as the panel wants it, with its middle on the marker. Only models with a collider can be measured.</summary>
    internal void Fit(SceneObject model)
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
        Vector3 place = camera.WorldToScreen(marker);
        var half = new Vector3(0f, Math.Max(_ScreenDisplayArea.X, _ScreenDisplayArea.Y) / 2f, 0f);
        float wanted = Vector3.Distance(camera.ScreenToWorld(place - half), camera.ScreenToWorld(place + half));
        model.Transform.LocalScale = Vector3.One * (wanted / size);
        model.Transform.Position += marker - collider.Bounds.Center;
    }
}
