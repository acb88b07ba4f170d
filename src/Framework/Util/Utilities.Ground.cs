using System.Globalization;

namespace Veltrix.Util;

public static partial class Utilities
{
    private const string GROUND_IGNORE_LAYERS = "GroundCheckIgnoreLayers";
    private const string LAYER_NAMES = "Layers";
    /// <summary>The height of a returned position if there is no ground.</summary>
    private const float NO_GROUND = -10000f;

    /// <summary>Mask of the layers that do not count as ground; null if the configuration lists none or has not been read yet.</summary>
    private static int? mRCL;
    private static Dictionary<string, int>? mLayers;

    /// <summary>
    /// Returns the number of a layer, or -1 if there is none. The layer is given as a number, or by a name that the game
    /// configuration lists as "Name:number".
    /// </summary>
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
                    EngineLog.Error($"GameConfig: {LAYER_NAMES} has the invalid entry \"{entry}\"; expected a name and a number from 0 to 31.");
                }
            }
        }
        return mLayers is not null && mLayers.TryGetValue(inName, out int layer) ? layer : ParseLayer(inName);
    }

    /// <summary>Returns a bit mask of the given layers; unknown ones are ignored.</summary>
    public static int GetLayerMask(params ReadOnlySpan<string> inNames)
    {
        int mask = 0;
        foreach (string name in inNames)
        {
            mask |= GetLayer(name) is var layer and >= 0 ? 1 << layer : 0;
        }
        return mask;
    }

    /// <summary>Returns a mask of the layers that count as ground: all except those that the game configuration lists, or no layers if it lists none.</summary>
    public static int GetGroundRayCheckLayers()
    {
        if (mRCL is null && GameConfig.GetKeyValues(GROUND_IGNORE_LAYERS) is { Count: > 0 } names)
        {
            foreach (string name in names)
            {
                if (GetLayer(name) < 0)
                {
                    EngineLog.Error($"GameConfig: {GROUND_IGNORE_LAYERS} has the unknown layer \"{name}\".");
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
    /// Finds a position on the ground next to an object. Where the ground is too high, tries the next direction around the object;
    /// where it is too low or missing, gives up. The next call continues from the last direction. If <paramref name="inHowOften"/>,
    /// the step in degrees, is 0, tries only one direction.
    /// </summary>
    public static bool FindPosNextToObject(
        out Vector3 outPos,
        SceneObject inDest,
        float inDist,
        float inHeight,
        ref float ioStartOffset,
        float inHowOften,
        float inMaxHeightDiff,
        float inDestOffset)
    {
        Vector3 position = inDest.Transform.Position;
        Vector3 direction = Vector3.Transform(inDest.Transform.Forward, CreateRotation(ioStartOffset));
        for (float angle = 0f; angle < 360f; angle += inHowOften > 0f ? inHowOften : 360f)
        {
            Vector3 rayStart = position + (direction * inDist) + new Vector3(0f, inDestOffset + inHeight, 0f);
            bool isHit = Runtime.Current.Colliders.CastDown(rayStart, out RayHit hit, layers: GetGroundRayCheckLayers());
            float height = hit.Point.Y - position.Y;
            if (isHit && height > inMaxHeightDiff)
            {
                direction = Vector3.Transform(direction, CreateRotation(inHowOften));
                continue;
            }
            bool isGround = isHit && hit.Point.Y > NO_GROUND && height >= -inMaxHeightDiff;
            outPos = isGround ? hit.Point : new Vector3(0f, NO_GROUND, 0f);
            ioStartOffset += angle;
            return isGround;
        }
        outPos = Vector3.Zero;
        return false;
    }

    private static Quaternion CreateRotation(float degrees) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(degrees));
}
