using Veltrix.Sounds;

namespace Game.Tests.Content;

/// <summary>Checks that every sound belongs to a channel: without one, the player can't turn it off.</summary>
public sealed class SoundCheck : IContentCheck
{
    public IEnumerable<string> Check(EngineObject asset) =>
        from source in asset is SceneObject root ? root.GetAllBelow<AudioSource>(includeInactive: true) : []
        where source.Get<SoundChannel>() == null
        select $"{source} ignores the player's switches: give its object a SoundChannel with a pool of PfGameSettings.";
}
