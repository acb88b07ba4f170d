namespace Game.Tests.Content;

/// <summary>Checks that all sprites of an emitter are in one texture, since its particles are drawn together.</summary>
public sealed class ParticleCheck : IContentCheck
{
    public IEnumerable<string> Check(EngineObject asset) =>
        from emitter in asset is SceneObject root ? root.GetAllBelow<ParticleEmitter>(includeInactive: true) : []
        where emitter.Sprites.Select(static sprite => sprite.Texture).Distinct().Count() > 1
        let places = emitter.Sprites.Select(static sprite => $"{sprite.Name} in {sprite.Texture.Name}")
        select $"the sprites of {emitter} lie in several sheets: {string.Join(", ", places)}.";
}
