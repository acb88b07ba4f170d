namespace Engine;

/// <summary>All enabled cameras.</summary>
internal sealed class CameraSet
{
    private readonly List<Camera> cameras = [];

    /// <summary>The cameras in drawing order.</summary>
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

    /// <summary>The first perspective camera that draws to the screen. Its position is that of the player's eyes and ears in the world.</summary>
    public Camera? MainPerspective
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

    /// <summary>Insertion sort: there are few cameras, and it keeps the order of equal ones.</summary>
    private void Sort()
    {
        for (int i = 1; i < cameras.Count; i++)
        {
            Camera camera = cameras[i];
            int index = i;
            for (; index > 0 && cameras[index - 1].Depth > camera.Depth; index--)
            {
                cameras[index] = cameras[index - 1];
            }
            cameras[index] = camera;
        }
    }
}
