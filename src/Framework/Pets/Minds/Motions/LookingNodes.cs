using Veltrix.Inputs;
using Veltrix.Scenery;

namespace Veltrix.Pet;

/// <summary>Turns the parts of a creature that can look, such as its head, to something. It never ends by itself.</summary>
public abstract class AIBehavior_Looking : AIBehavior
{
    public float _LookAtSpeed = 4f;

    /// <summary>None until they were looked for; a creature may have no such parts.</summary>
    private ObjectLookAt[]? mLookAtModifiers;

    public override void OnStart(AIActor Actor)
    {
        mLookAtModifiers = Actor.GetAllBelow<ObjectLookAt>();
        base.OnStart(Actor);
    }

    public override void OnTerminate(AIActor Actor)
    {
        base.OnTerminate(Actor);
        LookAway();
        mLookAtModifiers = null;
    }

    protected void LookAway() => Release(mLookAtModifiers ?? []);

    protected void LookAt(AIActor actor, Vector3 place)
    {
        mLookAtModifiers ??= actor.GetAllBelow<ObjectLookAt>();
        Turn(mLookAtModifiers, place, _LookAtSpeed);
    }

    protected static void Turn(ObjectLookAt[] parts, Vector3 place, float speed)
    {
        foreach (ObjectLookAt part in parts)
        {
            part._LookAtSpeed = speed;
            part.LookAt(place);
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

    /// <summary>A routine that has an object look at a target for as long as it runs.</summary>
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

/// <summary>Looks at the pointer, unless it is switched off.</summary>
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
            LookAway();
        }
        else if (Actor.GetCamera() is var camera && camera != null)
        {
            LookAt(Actor, PointerBefore(Actor.transform, camera));
        }
        return SetState(AIBehaviorState.ACTIVE);
    }

    /// <summary>A routine that has an object look at the pointer for as long as it runs.</summary>
    public static IEnumerator LookAtMouse(Transform location, Camera camera, float speed)
    {
        ObjectLookAt[] parts = location.GetAllBelow<ObjectLookAt>();
        while (parts.Length > 0 && camera != null)
        {
            Turn(parts, PointerBefore(location, camera), speed);
            yield return null;
        }
    }

    public static void StopLookAt(SceneObject obj) => Release(obj.GetAllBelow<ObjectLookAt>());

    /// <summary>The place of the pointer in the world: between the camera and what looks, so that it looks out of the picture.</summary>
    private static Vector3 PointerBefore(Transform location, Camera camera)
    {
        Vector3 pointer = VlxInput.mousePosition;
        float distance = Math.Min(0.3f * Vector3.Distance(camera.Transform.Position, location.Position), 2f);
        return camera.ScreenToRay(new Vector2(pointer.X, pointer.Y)).At(distance);
    }
}
