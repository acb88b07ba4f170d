namespace Veltrix.Avatars;

/// <content>Walks to a place that was clicked, and what the figure holds.</content>
public partial class AvatarController
{
    /// <summary>What the figure carries; none for nothing.</summary>
    public SceneObject? pCarriedObject { get; private set; }

    public void MouseUpdate()
    {
    }

    public void MoveTo(Vector3 targetPos)
    {
    }

    /// <summary>The message that something was clicked that the figure shall go to.</summary>
    public void OnClick(SceneObject go)
    {
    }

    public bool FindPath(Vector3 start, Vector3 end) => true;

    public void OnRotate(float inDir)
    {
    }

    public bool UsingProp(string name) => false;

    public void UseProp(string name)
    {
    }

    public void UseProp(PropStates prop)
    {
    }

    public void StopUseProp()
    {
    }

    public void OnCannedAnimEnd(string name)
    {
    }

    public void CarryObject(SceneObject? collectObject, bool duplicateItem)
    {
    }

    /// <summary>Drops what the figure carries, or destroys it.</summary>
    public void RemoveCarriedObject(bool forceDestroy) => pPlayerCarrying = false;

    public void StopDrag(bool bMMO) => pPlayerDragging = false;
}
