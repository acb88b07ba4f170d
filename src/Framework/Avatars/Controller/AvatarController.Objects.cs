using Veltrix.Sounds;

namespace Veltrix.Avatars;

// Objects that the figure uses, carries and drags.
public partial class AvatarController
{
    [RunTime]
    public CarriedObject? mCarriedObject;

    [RunTime]
    public SceneObject? mDragObject;

    /// <summary>Where the figure holds the dragged object.</summary>
    [RunTime]
    public Transform? mHandleMarker;

    private PropStates? mCurrentUsedProp;

    /// <summary>The object that the figure carries, or null.</summary>
    public SceneObject? pCarriedObject => mCarriedObject?._CarriedObject;

    private bool pIsDragging => pPlayerDragging && mDragObject != null;

    public bool UsingProp(string name) => mCurrentUsedProp?._Name == name;

    /// <summary>Uses one of the figure's props instead of the current one.</summary>
    public void UseProp(string name)
    {
        if (pProperties == null || name.Length == 0)
        {
            return;
        }
        StopUseProp();
        if (pProperties._PropStates.Find(prop => prop._Name == name) is { } found)
        {
            UseProp(found);
        }
    }

    public void UseProp(PropStates prop)
    {
        StopUseProp();
        mCurrentUsedProp = prop;
        foreach (EquipObject equipObject in prop._Objects)
        {
            SceneObject? attachedObject = Utilities.AttachObject(Owner, equipObject._Object, equipObject._Bone, equipObject._Offset, equipObject._Rotation);
            if (attachedObject != null)
            {
                Utilities.SetLayerRecursively(attachedObject, Owner.Layer);
            }
        }
        ICannedAnimator? animator = GetBelow<ICannedAnimator>();
        if (prop._AnimState.Length > 0 && !IsNullOrDestroyed(animator))
        {
            animator.PlayCannedAnim(prop._AnimState, prop._QuitOnPlayerMove, prop._QuitOnAnimEnd, prop._FreezePlayer);
        }
        if (prop._SoundClip != null)
        {
            SoundChannel.Play(prop._SoundClip, "SFX_Pool", inForce: true);
        }
    }

    public void StopUseProp()
    {
        if (mCurrentUsedProp is not { } prop)
        {
            return;
        }
        mCurrentUsedProp = null;
        foreach (EquipObject equipObject in prop._Objects)
        {
            if (equipObject._Object != null)
            {
                Utilities.DetachObject(Owner, equipObject._Object.Name);
            }
        }
        ICannedAnimator? animator = GetBelow<ICannedAnimator>();
        if (prop._AnimState.Length > 0 && !IsNullOrDestroyed(animator))
        {
            animator.EndCannedAnim(false);
        }
    }

    /// <summary>Called when an animation has ended: puts away the prop that it belongs to.</summary>
    public void OnCannedAnimEnd(string name)
    {
        if (mCurrentUsedProp?._AnimState == name)
        {
            StopUseProp();
        }
    }

    /// <summary>Drops the carried object. The new object is ignored.</summary>
    public void CarryObject(SceneObject? collectObject, bool duplicateItem)
    {
        mCarriedObject?.Delete(false);
        mCarriedObject = null;
    }

    /// <summary>Drops the carried object, or destroys it.</summary>
    public void RemoveCarriedObject(bool forceDestroy)
    {
        pPlayerCarrying = false;
        if (mCarriedObject is not { } carried)
        {
            return;
        }
        mCarriedObject = null;
        carried.Delete(forceDestroy);
        SceneObject? top = AvatarData.GetPartObject(transform, AvatarData.pPartSettings.AVATAR_PART_TOP, 0);
        if (top != null && top.Get<ICannedAnimator>() is Component topAnimator)
        {
            topAnimator.Enabled = true;
        }
    }

    public void StopDrag(bool bMMO)
    {
        mDragObject = null;
        pPlayerDragging = false;
    }

    /// <summary>Returns the angle in degrees between the figure's direction and the dragged object; below 0 if the object is on its right.</summary>
    private float GetDragAngle()
    {
        Vector3 offset = mDragObject!.Transform.Position - transform.Position;
        Vector3 cross = Vector3.Cross(offset, transform.Forward);
        float angle = float.RadiansToDegrees(MathF.Atan2(cross.Length(), Vector3.Dot(offset, transform.Forward)));
        return cross.Y > 0f ? angle : -angle;
    }

    /// <summary>Turns the figure, but not away from the dragged object.</summary>
    private void TurnWhileDragging()
    {
        if (MathF.Abs(pRotation + GetDragAngle()) < _ObjectDragAngleLimit)
        {
            Rotate(pRotation);
        }
    }

    /// <summary>Moves the figure, and pulls it to the handle of the dragged object.</summary>
    private Sides MoveWhileDragging(Vector3 offset)
    {
        if (mHandleMarker != null)
        {
            Vector3 end = transform.Position + offset;
            Vector3 toHandle = (mHandleMarker.Position with { Y = transform.Position.Y }) - end;
            float length = toHandle.Length();
            offset += length > _ObjectDragSnapPosLimit ? toHandle * (_ObjectDragSnapPosLimit / length) : toHandle;
        }
        Sides sides = pController.Move(offset);
        float angle = GetDragAngle();
        float excess = MathF.Abs(angle) - _ObjectDragAngleLimit;
        if (excess > 0f)
        {
            Rotate(angle > 0f ? -excess : excess);
        }
        return sides;
    }

    /// <summary>An object that a figure carries: the original, or a copy.</summary>
    public class CarriedObject(SceneObject carried, bool duplicate)
    {
        public SceneObject? _CarriedObject = duplicate ? Instantiate(carried) : carried;
        public bool _IsDuplicated = duplicate;

        /// <summary>Drops the object; a copy is destroyed.</summary>
        public void Delete(bool forceDestroy)
        {
            if (_CarriedObject != null && !_IsDuplicated && !forceDestroy)
            {
                _CarriedObject.Send("DropObject");
            }
            else
            {
                Destroy(_CarriedObject);
            }
            _CarriedObject = null;
        }
    }
}
