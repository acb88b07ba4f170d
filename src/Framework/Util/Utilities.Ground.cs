using System.Globalization;

namespace Veltrix.Util;

public static partial class Utilities
{
    private const string GROUND_IGNORE_LAYERS = "GroundCheckIgnoreLayers";
    private const string LAYER_NAMES = "Layers";
    private const float NO_GROUND = -10000f;

    private static int? mRCL;
    private static Dictionary<string, int>? mLayers;

    /// <summary>The number of a layer, given by the name that the game configuration has for it ("Name:number") or as a number; -1 when there is none.</summary>
    public static int GetLayer(string inName)
    {
        if (mLayers is null && GameConfig.GetKeyValues(LAYER_NAMES) is { Count: > 0 } entries)
        {
            mLayers = [];
            foreach (string entry in entries)
            {
                int colon = entry.LastIndexOf(':');
                if (colon > 0 && ParseLayer(entry[(colon + 1)..]) is var number and >= 0)
                {
                    mLayers[entry[..colon]] = number;
                }
                else
                {
                    EngineLog.Error($"{LAYER_NAMES} of the game configuration has \"{entry}\", which is no name with a number from 0 to 31.");
                }
            }
        }
        return mLayers is not null && mLayers.TryGetValue(inName, out int layer) ? layer : ParseLayer(inName);
    }

    /// <summary>A bit for each of some layers; unknown ones are left out.</summary>
    public static int GetLayerMask(params ReadOnlySpan<string> inNames)
    {
        int mask = 0;
        foreach (string name in inNames)
        {
            mask |= GetLayer(name) is var layer and >= 0 ? 1 << layer : 0;
        }
        return mask;
    }

    /// <summary>The layers that count as ground: all but those that the game configuration names, and none until it names some.</summary>
    public static int GetGroundRayCheckLayers()
    {
        if (mRCL is null && GameConfig.GetKeyValues(GROUND_IGNORE_LAYERS) is { Count: > 0 } names)
        {
            foreach (string name in names)
            {
                if (GetLayer(name) < 0)
                {
                    EngineLog.Error($"{GROUND_IGNORE_LAYERS} of the game configuration names \"{name}\", which is no layer.");
                }
            }
            mRCL = GetLayerMask([.. names]);
        }
        return ~(mRCL ?? -1);
    }

    private static int ParseLayer(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out int layer) && layer is >= 0 and < 32 ? layer : -1;

    public static Collider? GetGroundHeight(Vector3 sp, float dist, out float groundHeight, out Vector3 normal)
    {
        bool isHit = Runtime.Current.Colliders.CastDown(sp, out RayHit hit, dist, GetGroundRayCheckLayers());
        groundHeight = isHit ? hit.Point.Y : float.NegativeInfinity;
        normal = isHit ? hit.Normal : Vector3.Zero;
        return isHit ? hit.Collider : null;
    }

    public static Collider? GetGroundHeight(Vector3 sp, float dist, out float groundHeight) => GetGroundHeight(sp, dist, out groundHeight, out _);

    public static float GetGroundHeight(Vector3 sp, float dist)
    {
        GetGroundHeight(sp, dist, out float groundHeight);
        return groundHeight;
    }

    public static bool FindPosNextToObject(out Vector3 outPos, SceneObject inDest, float inDist)
    {
        float startOffset = 0f;
        return FindPosNextToObject(out outPos, inDest, inDist, 100f, ref startOffset, 45f, 10f, 0f);
    }

    /// <summary>
    /// Finds a place on the ground beside an object. It turns about the object while the ground there is too high; a
    /// further call goes on where the last one stopped. Without a step to turn by, it tries one place only.
    /// </summary>
    public static bool FindPosNextToObject(out Vector3 outPos, SceneObject inDest, float inDist, float inHeight, ref float ioStartOffset, float inHowOften, float inMaxHeightDiff, float inDestOffset)
    {
        Vector3 place = inDest.Transform.Position;
        Vector3 direction = Vector3.Transform(inDest.Transform.Forward, Turn(ioStartOffset));
        for (float turned = 0f; turned < 360f; turned += inHowOften > 0f ? inHowOften : 360f)
        {
            Vector3 above = place + (direction * inDist) + new Vector3(0f, inDestOffset + inHeight, 0f);
            bool isHit = Runtime.Current.Colliders.CastDown(above, out RayHit hit, layers: GetGroundRayCheckLayers());
            float height = hit.Point.Y - place.Y;
            if (isHit && height > inMaxHeightDiff)
            {
                direction = Vector3.Transform(direction, Turn(inHowOften));
                continue;
            }
            bool isGround = isHit && hit.Point.Y > NO_GROUND && height >= -inMaxHeightDiff;
            outPos = isGround ? hit.Point : new Vector3(0f, NO_GROUND, 0f);
            ioStartOffset += turned;
            return isGround;
        }
        outPos = Vector3.Zero;
        return false;
    }

    private static Quaternion Turn(float degrees) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(degrees));
}
