using Veltrix.Sounds;

namespace Veltrix.Avatars;

// What the figure uses, carries and drags.
public partial class AvatarController
{
    [RunTime]
    public CarriedObject? mCarriedObject;

    [RunTime]
    public SceneObject? mDragObject;

    /// <summary>Where the figure holds what it drags.</summary>
    [RunTime]
    public Transform? mHandleMarker;

    private PropStates? mCurrentUsedProp;

    /// <summary>What the figure carries; none for nothing.</summary>
    public SceneObject? pCarriedObject => mCarriedObject?._CarriedObject;

    private bool pIsDragging => pPlayerDragging && mDragObject != null;

    public bool UsingProp(string name) => mCurrentUsedProp?._Name == name;

    /// <summary>Uses one of the figure's things in place of the present one.</summary>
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
        foreach (EquipObject thing in prop._Objects)
        {
            SceneObject? held = Utilities.AttachObject(Owner, thing._Object, thing._Bone, thing._Offset, thing._Rotation);
            if (held != null)
            {
                Utilities.SetLayerRecursively(held, Owner.Layer);
            }
        }
        ICannedAnimator? body = GetBelow<ICannedAnimator>();
        if (prop._AnimState.Length > 0 && !IsGone(body))
        {
            body.PlayCannedAnim(prop._AnimState, prop._QuitOnPlayerMove, prop._QuitOnAnimEnd, prop._FreezePlayer);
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
        foreach (EquipObject thing in prop._Objects)
        {
            if (thing._Object != null)
            {
                Utilities.DetachObject(Owner, thing._Object.Name);
            }
        }
        ICannedAnimator? body = GetBelow<ICannedAnimator>();
        if (prop._AnimState.Length > 0 && !IsGone(body))
        {
            body.EndCannedAnim(false);
        }
    }

    /// <summary>The figure is done with what it played.</summary>
    public void OnCannedAnimEnd(string name)
    {
        if (mCurrentUsedProp?._AnimState == name)
        {
            StopUseProp();
        }
    }

    /// <summary>Drops what the figure carries; it takes up nothing by itself.</summary>
    public void CarryObject(SceneObject? collectObject, bool duplicateItem)
    {
        mCarriedObject?.Delete(false);
        mCarriedObject = null;
    }

    /// <summary>Drops what the figure carries, or destroys it.</summary>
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
        if (top != null && top.Get<ICannedAnimator>() is Component arms)
        {
            arms.Enabled = true;
        }
    }

    public void StopDrag(bool bMMO)
    {
        mDragObject = null;
        pPlayerDragging = false;
    }

    /// <summary>The angle between the figure and what it drags, below 0 where that is on its right.</summary>
    private float AngleToDragged()
    {
        Vector3 way = mDragObject!.Transform.Position - transform.Position;
        Vector3 aside = Vector3.Cross(way, transform.Forward);
        float angle = float.RadiansToDegrees(MathF.Atan2(aside.Length(), Vector3.Dot(way, transform.Forward)));
        return aside.Y > 0f ? angle : -angle;
    }

    /// <summary>Who drags something can't turn away from it.</summary>
    private void TurnDragging()
    {
        if (MathF.Abs(pRotation + AngleToDragged()) < _ObjectDragAngleLimit)
        {
            Rotate(pRotation);
        }
    }

    /// <summary>Moves the figure, and draws it to the handle of what it drags.</summary>
    private Sides MoveDragging(Vector3 way)
    {
        if (mHandleMarker != null)
        {
            Vector3 end = transform.Position + way;
            Vector3 rest = (mHandleMarker.Position with { Y = transform.Position.Y }) - end;
            float length = rest.Length();
            way += length > _ObjectDragSnapPosLimit ? rest * (_ObjectDragSnapPosLimit / length) : rest;
        }
        Sides sides = pController.Move(way);
        float angle = AngleToDragged();
        float excess = MathF.Abs(angle) - _ObjectDragAngleLimit;
        if (excess > 0f)
        {
            Rotate(angle > 0f ? -excess : excess);
        }
        return sides;
    }

    /// <summary>What a figure carries: the thing itself or a copy of it.</summary>
    public class CarriedObject(SceneObject carried, bool duplicate)
    {
        public SceneObject? _CarriedObject = duplicate ? Instantiate(carried) : carried;
        public bool _IsDuplicated = duplicate;

        /// <summary>Lets go of a thing; copies are destroyed.</summary>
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
