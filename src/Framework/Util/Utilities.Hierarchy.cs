/*
 * Walks the tree of scene objects recursively to find parts by name, switch children on or off,
 * set layers, and attach or remove parts. The name searches test an object before its children and
 * finish one child's whole branch before the next, so the first match in that order wins.
 * AttachObject finds its bone with the exact-name search, while DetachObject collects its victims
 * with the partial-name search. Names are compared case-sensitively.
 */
namespace Veltrix.Util;

public static partial class Utilities
{
    /// <summary>
    /// Finds a transform by name, including that of the object itself. Inactive children are searched only if <paramref
    /// name="inactive"/> is set.
    /// </summary>
    public static Transform? FindChildTransform(SceneObject? obj, string tname, bool inactive = false)
    {
        if (obj == null || obj.Name == tname)
        {
            return obj == null ? null : obj.Transform;
        }
        foreach (Transform child in obj.Transform)
        {
            // An inactive child hides its whole branch: an active part below it is not found
            // either unless inactive is set. The start object is tested whatever its own state.
            Transform? found = inactive || child.Owner.IsActive ? FindChildTransform(child.Owner, tname, inactive) : null;
            if (found != null)
            {
                return found;
            }
        }
        return null;
    }

    /// <summary>
    /// Matches a part of the name and, unlike FindChildTransform, also enters inactive children.
    /// </summary>
    public static Transform? FindChildTransformContaining(SceneObject obj, string tname)
    {
        if (obj.Name.Contains(tname, StringComparison.Ordinal))
        {
            return obj.Transform;
        }
        foreach (Transform child in obj.Transform)
        {
            Transform? found = FindChildTransformContaining(child.Owner, tname);
            if (found != null)
            {
                return found;
            }
        }
        return null;
    }

    /// <summary>
    /// Adds to the caller's list without clearing it. A match does not end the descent, so a
    /// matching parent and its matching child are both listed, parent first.
    /// </summary>
    public static void FindChildTransformsContaining(SceneObject obj, string tname, ref List<Transform> outList)
    {
        if (obj.Name.Contains(tname, StringComparison.Ordinal))
        {
            outList.Add(obj.Transform);
        }
        foreach (Transform child in obj.Transform)
        {
            FindChildTransformsContaining(child.Owner, tname, ref outList);
        }
    }

    /// <summary>
    /// Returns direct children only, in a new list, so a caller can move or destroy them while
    /// looping over it.
    /// </summary>
    public static List<SceneObject> GetChildObjectList(SceneObject obj)
    {
        List<SceneObject> children = [];
        foreach (Transform child in obj.Transform)
        {
            children.Add(child.Owner);
        }
        return children;
    }

    /// <summary>Returns the nearest component of a type above an object; the object itself is not searched.</summary>
    public static Component? GetComponentInParent(Type inType, SceneObject? inObject)
    {
        if (inObject == null)
        {
            EngineLog.Error(" Object referance is not set for type : " + inType.FullName);
            return null;
        }
        for (Transform? ancestor = inObject.Transform.Parent; ancestor != null; ancestor = ancestor.Parent)
        {
            // Also accepts derived types and implementations of an interface, since the test is on
            // the instance.
            Component? found = Array.Find(ancestor.Owner.GetAll<Component>(), inType.IsInstanceOfType);
            if (found != null)
            {
                return found;
            }
        }
        return null;
    }

    /// <summary>
    /// Leaves the object itself unchanged; without recursive, deeper descendants keep their own
    /// flag.
    /// </summary>
    public static void SetChildrenActive(SceneObject obj, bool active, bool recursive = false)
    {
        foreach (Transform child in obj.Transform)
        {
            child.Owner.IsActive = active;
            if (recursive)
            {
                SetChildrenActive(child.Owner, active, true);
            }
        }
    }

    public static void SetLayerRecursively(SceneObject obj, int newLayer)
    {
        obj.Layer = newLayer;
        foreach (Transform child in obj.Transform)
        {
            SetLayerRecursively(child.Owner, newLayer);
        }
    }

    /// <summary>Creates an instance of a prefab and attaches it to a named part of an object.</summary>
    public static SceneObject? AttachObject(SceneObject parentObj, SceneObject? objRef, string attachBone, Vector3 offset, Vector3 rotation)
    {
        if (objRef == null || string.IsNullOrEmpty(attachBone))
        {
            return null;
        }
        SceneObject instance = Instantiate(objRef);
        // Searches active children only. If the bone is missing, the new instance is still
        // returned, but without parent, offset or rotation from here.
        Transform? bone = FindChildTransform(parentObj, attachBone);
        if (bone != null)
        {
            // The parent is set first because the offset and rotation are relative to the bone.
            instance.Transform.SetParent(bone);
            instance.Transform.LocalPosition = offset;
            instance.Transform.LocalEulerAngles = rotation;
        }
        return instance;
    }

    public static void DetachObject(SceneObject parentObj, string name)
    {
        // Collects first and destroys afterwards, so the tree is not changed while it is walked.
        // The name "Sword" also removes "SwordGlow", and parentObj itself if its name matches.
        List<Transform> found = [];
        FindChildTransformsContaining(parentObj, name, ref found);
        found.ForEach(part => Destroy(part.Owner));
    }
}
