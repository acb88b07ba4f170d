using Veltrix.Inputs;
using Veltrix.Scenery;

namespace Veltrix.Pet;

/// <summary>Base class of nodes that turn the looking parts of a creature, such as its head, towards something. They never complete.</summary>
public abstract class AIBehavior_Looking : AIBehavior
{
    public float _LookAtSpeed = 4f;

    /// <summary>Null until the first search; empty if the creature has no such parts.</summary>
    private ObjectLookAt[]? mLookAtModifiers;

    public override void OnStart(AIActor Actor)
    {
        mLookAtModifiers = Actor.GetAllBelow<ObjectLookAt>();
        base.OnStart(Actor);
    }

    public override void OnTerminate(AIActor Actor)
    {
        base.OnTerminate(Actor);
        StopLooking();
        mLookAtModifiers = null;
    }

    protected void StopLooking() => Release(mLookAtModifiers ?? []);

    protected void LookAt(AIActor actor, Vector3 position)
    {
        mLookAtModifiers ??= actor.GetAllBelow<ObjectLookAt>();
        Turn(mLookAtModifiers, position, _LookAtSpeed);
    }

    protected static void Turn(ObjectLookAt[] parts, Vector3 position, float speed)
    {
        foreach (ObjectLookAt part in parts)
        {
            part._LookAtSpeed = speed;
            part.LookAt(position);
        }
    }

    protected static void Release(ObjectLookAt[] parts)
    {
        foreach (ObjectLookAt part in parts)
        {
            part.DisableLookAt(false);
        }
    }
}

public class AIBehavior_LookAt : AIBehavior_Looking
{
    public AITarget _Target = new();

    public override AIBehaviorState Think(AIActor Actor)
    {
        _Target.Actor = Actor;
        LookAt(Actor, _Target.GetLocation());
        return SetState(AIBehaviorState.ACTIVE);
    }

    /// <summary>Routine that makes an object look at a target for as long as it runs.</summary>
    public static IEnumerator LookAt(SceneObject obj, AITarget target, float speed)
    {
        ObjectLookAt[] parts = obj.GetAllBelow<ObjectLookAt>();
        while (parts.Length > 0)
        {
            Turn(parts, target.GetLocation(), speed);
            yield return null;
        }
    }
}

/// <summary>Looks at the mouse pointer while it is enabled.</summary>
public class AIBehavior_LookAtMouse : AIBehavior_Looking
{
    public override void OnStart(AIActor Actor)
    {
        base.OnStart(Actor);
        Enabled = true;
    }

    public override AIBehaviorState Think(AIActor Actor)
    {
        if (!Enabled)
        {
            StopLooking();
        }
        else if (Actor.GetCamera() is var camera && camera != null)
        {
            LookAt(Actor, GetPointUnderPointer(Actor.transform, camera));
        }
        return SetState(AIBehaviorState.ACTIVE);
    }

    /// <summary>Routine that makes an object look at the mouse pointer for as long as it runs.</summary>
    public static IEnumerator LookAtMouse(Transform location, Camera camera, float speed)
    {
        ObjectLookAt[] parts = location.GetAllBelow<ObjectLookAt>();
        while (parts.Length > 0 && camera != null)
        {
            Turn(parts, GetPointUnderPointer(location, camera), speed);
            yield return null;
        }
    }

    public static void StopLookAt(SceneObject obj) => Release(obj.GetAllBelow<ObjectLookAt>());

    /// <summary>Returns a point under the mouse pointer between the camera and the creature, so that the creature looks out of the screen.</summary>
    private static Vector3 GetPointUnderPointer(Transform location, Camera camera)
    {
        Vector3 pointer = VlxInput.mousePosition;
        float distance = Math.Min(0.3f * Vector3.Distance(camera.Transform.Position, location.Position), 2f);
        return camera.ScreenToRay(new Vector2(pointer.X, pointer.Y)).At(distance);
    }
}
