namespace Veltrix.Avatars;

/// <content>How parts come on figures, and off.</content>
public partial class AvatarData
{
    /// <summary>Notes something about a part that the figure has, in place of what was noted under the same key.</summary>
    public static void SetAttribute(InstanceInfo inInstance, string inType, AvatarPartAttribute? attribute)
    {
        if (attribute is null || !inInstance.pIsReady || inInstance.FindPart(inType) is not { } part)
        {
            return;
        }
        if (Array.Find(part.Attributes ?? [], noted => noted.Key == attribute.Key) is { } old)
        {
            old.Value = attribute.Value;
        }
        else
        {
            part.Attributes = [.. part.Attributes ?? [], attribute];
        }
    }

    /// <summary>Takes a part off a figure; the record keeps it.</summary>
    public static void RemoveCurrentPart(InstanceInfo instanceInfo, string pname, int idx = 0)
    {
        SceneObject? part = instanceInfo.mAvatar == null ? null : GetPartObject(instanceInfo.mAvatar.Transform, pname, idx);
        if (part != null)
        {
            part.Transform.SetParent(null);
            Destroy(part);
        }
    }

    /// <summary>Puts on a part as the record has it.</summary>
    public static void RestoreCurrentPart(InstanceInfo instanceInfo, string inType)
    {
    }

    public partial class InstanceInfo
    {
        /// <summary>Puts on the figure all that the record has.</summary>
        public void UpdateAvatar()
        {
        }
    }
}
