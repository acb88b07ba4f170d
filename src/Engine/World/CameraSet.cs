namespace Engine;

/// <summary>All cameras that are at work.</summary>
internal sealed class CameraSet
{
    private readonly List<Camera> cameras = [];

    /// <summary>The cameras in the order of drawing.</summary>
    public IReadOnlyList<Camera> Sorted
    {
        get
        {
            Sort();
            return cameras;
        }
    }

    /// <summary>The first camera that draws to the screen.</summary>
    public Camera? Main
    {
        get
        {
            Sort();
            foreach (Camera camera in cameras)
            {
                if (camera.IsActiveAndEnabled && camera.Target == null)
                {
                    return camera;
                }
            }
            return null;
        }
    }

    /// <summary>The camera that sees the world as somebody does who stands in it: the first one with perspective that draws to the screen.</summary>
    public Camera? Onlooker
    {
        get
        {
            Sort();
            foreach (Camera camera in cameras)
            {
                if (camera is { IsActiveAndEnabled: true, IsOrthographic: false } && camera.Target == null)
                {
                    return camera;
                }
            }
            return null;
        }
    }

    public void Add(Camera camera) => cameras.Add(camera);

    public void Remove(Camera camera) => cameras.Remove(camera);

    /// <summary>There are few cameras, and sorting by insertion keeps the order of equals.</summary>
    private void Sort()
    {
        for (int i = 1; i < cameras.Count; i++)
        {
            Camera camera = cameras[i];
            int place = i;
            for (; place > 0 && cameras[place - 1].Depth > camera.Depth; place--)
            {
                cameras[place] = cameras[place - 1];
            }
            cameras[place] = camera;
        }
    }
}
